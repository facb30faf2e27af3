using System.Numerics;

namespace Engine;

/// A stored node tree: read once from an XML file of content/, then copied as often as needed. Shared by all worlds and threads.
public sealed class Template
{
    readonly Resources resources;
    readonly Lock reading = new();
    volatile TemplatePlan? plan;
    volatile Node? model;

    internal Template(Resources resources, string path) => (this.resources, Path) = (resources, path);

    public string Path { get; }

    /// A missing or broken template is a visible mark and one line in the log that names file and line.
    public static Template Get(string path) => Resources.Current.TemplateOf(path);

    /// A copy below the parent (the world's root if none). All create and enable hooks have run when this returns.
    public Node Instantiate(World world, Node? parent = null)
    {
        var plan = Plan;
        var copy = plan.Rent();
        var node = plan.Build(world, parent, 0, copy);
        TemplatePlan.Return(copy);
        node.Wake();
        return node;
    }

    /// Makes the first copy as fast as any other. May be called from any thread.
    public void Prepare() => Plan.TryOut();

    /// Whether its root has such a component.
    public bool Is<T>() where T : Component =>
        Plan.Components[..Plan.Nodes[0].EndComponent].Exists(static part => part.Type.Type.IsAssignableTo(typeof(T)));

    /// The template as a tree that lives in no game: no hooks ran. For questions only; never change it.
    public Node Model => model ??= Plan.BuildAside();

    /// The template's first component of this kind, with its fields set. For questions only; never change it.
    public T? Read<T>() where T : class => Model.Find<T>();

    /// What its rectangles, or its drawables where it has none, cover in the root's own units.
    public Box Bounds => Cover(Model, Matrix3x2.Identity, null) ?? default;

    static Box? Cover(Node node, Matrix3x2 toRoot, Box? covered)
    {
        if ((node.Rect?.Box ?? node.Get<Drawable>()?.Bounds)?.Transform(toRoot) is { } own) covered = covered?.Union(own) ?? own;
        foreach (var child in node.Children) if (child.Active) covered = Cover(child, child.LocalMatrix * toRoot, covered);
        return covered;
    }

    internal object? Read(Type type) => Model.FindAll<Component>().Find(type.IsInstanceOfType);

    internal TemplatePlan Plan
    {
        get
        {
            if (plan is { } known) return known;
            lock (reading) return plan ??= ReadPlan();
        }
    }

    internal void Forget()
    {
        plan = null;
        model = null;
    }

    TemplatePlan ReadPlan()
    {
        var reader = new TemplateReader(resources, this);
        var read = reader.ReadTemplate(Path, resources.Find(Path, ".xml"));
        foreach (var fault in reader.Faults) Log.Error("Template", fault.ToString());
        return read;
    }
}
