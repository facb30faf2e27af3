/*
 * Parks unused objects beneath one inactive node and keeps them in a stack for each ID, so that a
 * later request can reuse them. Take pops from the stack or falls back to Create; Return parks an
 * item and lists it in _handedBack, and CheckTemp later moves that list onto the stacks.
 * ProcessInitPool fills a stack ahead of need, and Clear empties them. The derived pools supply
 * Create, NodeOf and IdOf, and differ mainly in what happens when an ID has no resource.
 */
namespace Fernwick;

/// Objects of one kind by their ID, kept for reuse. What is handed back in a frame can be taken again from the next frame on.
public abstract class ElementPool<T>(World world, string parkingName) where T : class
{
    sealed class ObjPoolInfo
    {
        public readonly Stack<T> Deposited = [];
        public bool DontClear;
    }

    readonly Dictionary<int, ObjPoolInfo> _objPool = [];
    /// <summary>
    /// Kept apart from the stacks, so that Take cannot give out an item in the same frame in which
    /// it was returned.
    /// </summary>
    readonly List<T> _handedBack = [];

    /// Inactive: what hangs below it is neither seen nor stepped.
    readonly Node _disabledNode = Park(world, parkingName);

    static Node Park(World world, string name)
    {
        var node = new Node(world, name) { Active = false };
        world.Scenes.Keep(node);
        return node;
    }

    protected World World => world;

    /// None when there is no such thing.
    protected abstract T? Create(int id);
    protected abstract Node NodeOf(T item);
    protected abstract int IdOf(T item);

    ObjPoolInfo GetObjPoolInfo(int id)
    {
        if (!_objPool.TryGetValue(id, out var info)) _objPool[id] = info = new();
        return info;
    }

    /// <summary>
    /// A popped item still hangs below the parking node: the caller has to give it another parent,
    /// or it stays inactive and its next Return is refused.
    /// </summary>
    protected T? Take(int id) => GetObjPoolInfo(id).Deposited.TryPop(out var item) ? item : Create(id);

    protected void Return(T item)
    {
        // The parent is the mark of a parked item. Without this test one item could land on a
        // stack twice and be given to two takers.
        if (NodeOf(item).Parent == _disabledNode)
        {
            Log.Error("Pool", $"{NodeOf(item).Name} was handed back twice.");
            return;
        }
        _handedBack.Add(item);
        NodeOf(item).SetParent(_disabledNode);
    }

    public bool IsDisabledTransform(Node node) => node == _disabledNode;

    /// Late in each frame.
    public void CheckTemp()
    {
        // The ID is read here and not in Return, so it must not change while an item waits.
        foreach (var item in _handedBack) GetObjPoolInfo(IdOf(item)).Deposited.Push(item);
        _handedBack.Clear();
    }

    /// Creates so many in advance, a few each frame.
    public IEnumerator<Wait> ProcessInitPool(int id, int count, bool dontClear)
    {
        const int MostInAFrame = 5;
        var info = GetObjPoolInfo(id);
        // Once set, the mark stays: a later call with false does not lift it.
        info.DontClear |= dontClear;
        for (var i = 1; i <= count; i++)
        {
            // The wait comes before items 5, 10 and so on: a count of 12 makes 4, then 5, then 3.
            if (i % MostInAFrame == 0) yield return Wait.NextFrame;
            // An ID that yields nothing ends the whole run.
            if (Create(id) is not { } item) break;
            NodeOf(item).SetParent(_disabledNode);
            info.Deposited.Push(item);
        }
    }

    public void Clear(bool exceptDontClear)
    {
        // Brings in what was handed back since the last CheckTemp, which would otherwise escape
        // the clearing.
        CheckTemp();
        foreach (var info in _objPool.Values)
        {
            if (exceptDontClear && info.DontClear) continue;
            foreach (var item in info.Deposited) NodeOf(item).Destroy();
            info.Deposited.Clear();
        }
    }

    /// <summary>
    /// Counts what Take could pop now; items in use or still in _handedBack are left out.
    /// </summary>
    public int GetObjCount()
    {
        var count = 0;
        foreach (var info in _objPool.Values) count += info.Deposited.Count;
        return count;
    }
}

public sealed class ElementObjManager(World world) : ElementPool<AElement>(world, "Disabled(Element)")
{
    /// <summary>
    /// Create throws here instead of giving null, so the result is never null.
    /// </summary>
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

public sealed class ElementViewObjManager(World world) : ElementPool<AElementView>(world, "Disabled(ElementView)")
{
    public AElementView? InstantiateElementView(int id) => Take(id);
    public void DestroyElementView(AElementView view) => Return(view);

    protected override AElementView? Create(int id)
    {
        var path = $"ElementView/view_{id}";
        if (World.Resources.Exists(path)) return Template.Get(path).Instantiate(World).Get<AElementView>();
        Log.Error("Board", $"Not found ElementView resource. ID : {id}");
        return null;
    }

    protected override Node NodeOf(AElementView item) => item.Node;
    protected override int IdOf(AElementView item) => item.ID;
}

/// What is seen when an element dies; optional for each ID.
public sealed class ElementDieEffectObjManager(World world) : ElementPool<Node>(world, "Disabled(ElementDie)")
{
    public Node? InstantiateElementDieEffect(int id) => Take(id);
    public void DestroyElementDieEffect(Node effect) => Return(effect);

    protected override Node? Create(int id)
    {
        var path = $"Effect/ElementDie/die_{id}";
        if (!World.Resources.Exists(path)) return null;
        var effect = Template.Get(path).Instantiate(World);
        // The name carries the ID, which IdOf parses back: a renamed effect could not be sorted
        // into its stack.
        effect.Name = id.ToString();
        if (effect.Get<Passing>() is { } passing) passing.HandBack = DestroyElementDieEffect;
        return effect;
    }

    protected override Node NodeOf(Node item) => item;
    protected override int IdOf(Node item) => int.Parse(item.Name);
}
