namespace Engine;

/// <summary>A stored node tree: read once from an XML file of content/, then copied as often as needed. Shared by all worlds and threads.</summary>
public sealed class Template
{
    readonly Resources _resources;
    readonly Lock _reading = new();
    volatile TemplatePlan? _plan;
    volatile Node? _model;

    internal Template(Resources resources, string path) => (_resources, Path) = (resources, path);

    public string Path { get; }

    /// <summary>Returns the template with this path. If it is missing or broken, its copies show a mark, and the log names file and line.</summary>
    public static Template Get(string path) => Resources.Current.TemplateOf(path);

    /// <summary>Makes a copy below the parent, or below the world's root if that is null.
    /// `OnCreate` and `OnEnable` have run when this returns.</summary>
    public Node Instantiate(World world, Node? parent = null)
    {
        var plan = Plan;
        var copy = plan.Rent();
        var node = plan.Build(world, parent, 0, copy);
        TemplatePlan.Return(copy);
        node.Wake();
        return node;
    }

    /// <summary>Loads all that a copy needs, so that the first one takes no longer than others. Safe from any thread.</summary>
    public void Prepare() => Plan.TryOut();

    /// <summary>True if the root of the template has a component of this kind.</summary>
    public bool Is<T>() where T : Component =>
        Plan.Components[..Plan.Nodes[0].EndComponent].Exists(static part => part.Type.Type.IsAssignableTo(typeof(T)));

    /// <summary>The template as a tree outside of any game, in which no hooks have run. Only to be read: never change it.</summary>
    public Node Model => _model ??= Plan.BuildAside();

    /// <summary>Returns the template's first component of this kind, with its fields set, or null. Only to be read: never change it.</summary>
    public T? Read<T>() where T : class => Model.Find<T>();

    internal object? Read(Type type) => Model.FindAll<Component>().Find(type.IsInstanceOfType);

    internal TemplatePlan Plan
    {
        get
        {
            if (_plan is { } known) return known;
            lock (_reading) return _plan ??= ReadPlan();
        }
    }

    internal void Forget()
    {
        _plan = null;
        _model = null;
    }

    TemplatePlan ReadPlan()
    {
        var reader = new TemplateReader(_resources, this);
        var read = reader.ReadTemplate(Path, _resources.Find(Path, ".xml"));
        foreach (var fault in reader.Faults) Log.Error("Template", fault.ToString());
        return read;
    }
}
