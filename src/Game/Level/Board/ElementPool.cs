namespace Fernwick;

/// <summary>Pooled objects, by their ID or path. A returned object can be used again from the next frame on.</summary>
public abstract class ElementPool<TKey, T>(World world, string parkingName) where TKey : notnull where T : class
{
    sealed class ObjPoolInfo
    {
        public readonly Stack<T> Deposited = [];

        /// <summary>True if there is no template for this ID.</summary>
        public bool IsMissing;
    }

    readonly Dictionary<TKey, ObjPoolInfo> _objPool = [];
    readonly List<T> _handedBack = [];

    /// <summary>Parent of the pooled objects. This node is inactive, so that pooled objects are neither drawn nor updated.</summary>
    readonly Node _disabledNode = new(world, parkingName) { Active = false };

    protected World World => world;

    /// <summary>True for automatic players at full speed: returned objects are only switched off, and keep their parent node.</summary>
    public bool StaysInPlace { get; set; }

    /// <summary>Creates an object. Returns null if there is no template for this ID.</summary>
    protected abstract T? Create(TKey id);
    protected abstract Node NodeOf(T item);
    protected abstract TKey IdOf(T item);

    ObjPoolInfo GetObjPoolInfo(TKey id)
    {
        if (!_objPool.TryGetValue(id, out var info)) _objPool[id] = info = new();
        return info;
    }

    protected T? Take(TKey id)
    {
        var info = GetObjPoolInfo(id);
        while (info.Deposited.TryPop(out var spare))
        {
            if (!NodeOf(spare).Exists()) continue;
            NodeOf(spare).Active = true;
            return spare;
        }
        if (info.IsMissing) return null;
        var item = Create(id);
        info.IsMissing = item is null;
        return item;
    }

    protected void Return(T item)
    {
        if (_handedBack.Contains(item) || NodeOf(item).Parent == _disabledNode)
        {
            Log.Error("Pool", $"{NodeOf(item).Name} was handed back twice.");
            return;
        }
        _handedBack.Add(item);
        if (StaysInPlace) NodeOf(item).Active = false;
        else NodeOf(item).SetParent(_disabledNode);
    }

    /// <summary>Called at the end of each frame: makes the returned objects available again.</summary>
    public void CheckTemp()
    {
        foreach (var item in _handedBack) GetObjPoolInfo(IdOf(item)).Deposited.Push(item);
        _handedBack.Clear();
    }

    /// <summary>Creates objects until `count` of them are ready, a few in each frame.</summary>
    public IEnumerator<Wait> ProcessInitPool(TKey id, int count)
    {
        const int MostInAFrame = 5;
        var info = GetObjPoolInfo(id);
        for (var i = 1; info.Deposited.Count < count; i++)
        {
            if (i % MostInAFrame == 0) yield return Wait.NextFrame;
            if (Create(id) is not { } item) break;
            NodeOf(item).SetParent(_disabledNode);
            info.Deposited.Push(item);
        }
    }

    public int GetObjCount()
    {
        var count = 0;
        foreach (var info in _objPool.Values) count += info.Deposited.Count;
        return count;
    }
}

public sealed class ElementObjManager(World world) : ElementPool<int, AElement>(world, "Disabled(Element)")
{
    public AElement InstantiateElement(int id) => Take(id)!;
    public void DestroyElement(AElement element) => Return(element);

    protected override AElement Create(int id)
    {
        var node = ElementResManager.GetTemplate(id).Instantiate(World);
        return node.Get<AElement>() ?? throw new InvalidOperationException($"There is no element {id}.");
    }

    protected override Node NodeOf(AElement item) => item.Node;
    protected override int IdOf(AElement item) => item.ID;
}

public sealed class ElementViewObjManager(World world) : ElementPool<int, ElementView>(world, "Disabled(ElementView)")
{
    /// <summary>Returns a view from the pool or a new one; null if there is no view with this ID.</summary>
    public ElementView? InstantiateElementView(int id)
    {
        var view = Take(id);
        view?.Init(id, this);
        return view;
    }

    public void DestroyElementView(ElementView view) => Return(view);

    protected override ElementView? Create(int id)
    {
        var path = $"ElementView/view_{id}";
        if (World.Resources.Exists(path)) return Template.Get(path).Instantiate(World).Get<ElementView>();
        Log.Error("Board", $"Not found ElementView resource. ID : {id}");
        return null;
    }

    protected override Node NodeOf(ElementView item) => item.Node;
    protected override int IdOf(ElementView item) => item.ID;
}

public abstract class EffectPool<TKey>(World world, string parkingName) : ElementPool<TKey, Node>(world, parkingName) where TKey : notnull
{
    /// <summary>Creates an effect. Returns null if there is no such effect.
    /// Effects with a `Passing` component return to the pool by themselves.</summary>
    protected Node? Create(string path, string name)
    {
        if (!World.Resources.Exists(path)) return null;
        var effect = Template.Get(path).Instantiate(World);
        effect.Name = name;
        if (effect.Get<Passing>() is { } passing) passing.HandBack = Return;
        return effect;
    }

    protected override Node NodeOf(Node item) => item;
}

/// <summary>Effects of dying elements, by the elements' IDs. Some IDs have none.</summary>
public sealed class ElementDieEffectObjManager(World world) : EffectPool<int>(world, "Disabled(ElementDie)")
{
    public Node? InstantiateElementDieEffect(int id) => Take(id);
    public void DestroyElementDieEffect(Node effect) => Return(effect);

    protected override Node? Create(int id) => Create($"Effect/ElementDie/die_{id}", id.ToString());
    protected override int IdOf(Node item) => int.Parse(item.Name);
}

/// <summary>All other effects on the board, by their paths.</summary>
public sealed class EffectObjManager(World world) : EffectPool<string>(world, "Disabled(Effect)")
{
    public Node? InstantiateEffect(string path) => Take(path);
    public void DestroyEffect(Node effect) => Return(effect);

    protected override Node? Create(string path) => Create(path, path);
    protected override string IdOf(Node item) => item.Name;
}
