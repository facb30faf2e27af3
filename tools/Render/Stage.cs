using System.Xml.Linq;
using Fernwick;

namespace Render;

/// <summary>Draws one template, in a world of its own.</summary>
sealed class Stage(string template)
{
    const float Frame = 1 / 60f;

    readonly XElement _preview = new("Node", new XAttribute("template", template));

    /// <summary>Theme of the season in which the template is drawn.</summary>
    public int Theme { get; set; } = ThemeResManager.ThemeIDDefault;

    Vector2 Size { get; set; }
    float Time { get; set; }
    int Pictures { get; set; }

    /// <summary>Sets a field of the template, as the attribute of an inserted template does. `node.field` sets a field of a node inside.</summary>
    public void Set(string name, string value)
    {
        var dot = name.LastIndexOf('.');
        if (dot < 0) _preview.SetAttributeValue(name, value);
        else _preview.Add(new XElement("Node", new XAttribute("name", name[..dot]), new XAttribute(name[(dot + 1)..], value)));
    }

    public byte[] Draw(Vector2 size, float time, int pictures)
    {
        (Size, Time, Pictures) = (size, time, pictures);
        var folder = Directory.CreateTempSubdirectory("render").FullName;
        _preview.Save(Path.Combine(folder, "preview.xml"));
        try
        {
            return Draw(folder);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    byte[] Draw(string folder)
    {
        using var strip = new Strip(Size, Pictures);
        // The first run only measures the room that moving parts need.
        Box? room = null;
        Play(folder, null, node => room = node.Rect is null ? BoundsOf(node, room) : null);
        Play(folder, room, node => strip.Add(node.World));
        return strip.ToPng();
    }

    /// <summary>Runs the template from its start, and calls `photograph` at the time of each picture.</summary>
    void Play(string folder, Box? room, Action<Node> photograph)
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        StringDataManager.Init(StringDataManager.DefaultLanguageID);
        world.Resources = ThemeResManager.ResourcesOf(Theme).With(folder);
        world.Screen.Size = Size;
        var node = Put(world, room);
        var time = 0f;
        for (var picture = 0; picture < Pictures; picture++)
        {
            var due = Pictures == 1 ? Time : Time * picture / (Pictures - 1);
            do
            {
                world.Step(Frame);
                time += Frame;
            }
            while (time < due);
            photograph(node);
        }
    }

    /// <summary>Creates the template, and a camera or canvas that shows it. Scenes have their own cameras, screens get a canvas, and a camera shows
    /// anything else as large as possible.</summary>
    Node Put(World world, Box? room)
    {
        var source = Template.Get("preview");
        var isScreen = source.Model.Rect is not null;
        var canvas = isScreen ? new Node(world, "Canvas") : null;
        canvas?.Add<Canvas>();
        var node = source.Instantiate(world, canvas);
        if (node.Find<Camera>() is not null) return node;

        var view = room ?? new(0, 0, 1, 1);
        view = view.Expand(Math.Max(view.Width, view.Height) / 20);
        var camera = new Node(world, "Camera") { Position = view.Center };
        camera.Add(new Camera { Size = isScreen ? 0 : Math.Max(view.Height, view.Width * Size.Y / Size.X) / 2 });
        return node;
    }

    /// <summary>Returns the bounds of everything that is drawn, together with `bounds`.</summary>
    static Box? BoundsOf(Node node, Box? bounds)
    {
        foreach (var drawable in node.FindAll<Drawable>(false))
            if (drawable.WorldBounds is { Width: > 0 } box) bounds = bounds?.Union(box) ?? box;
        return bounds;
    }
}
