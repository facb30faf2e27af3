using System.Text;

/// <summary>Time to make copies of templates, beside the same nodes made by hand.</summary>
static class TemplateRows
{
    public static void Run(Bench bench)
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        var screen = new StringBuilder("""<Node rect="stretch">""");
        for (var i = 1; i < 200; i++)
            screen.Append($"""<Node name="n{i}" rect="top 0 {-i} 100 40"><Text value="Hello" size="40" align="Left" /></Node>""");
        File.WriteAllText(Path.Combine(folder, "screen.xml"), screen.Append("</Node>").ToString());
        File.WriteAllText(Path.Combine(folder, "piece.xml"), """
            <Node>
              <Node name="view"><Sprite sortingLayer="BE" sortingOrder="2" /></Node>
              <Node name="shine"><Sprite sortingLayer="BE" sortingOrder="3" color="FFFFFF80" /></Node>
              <Node name="shadow" position="0 -4"><Sprite sortingLayer="BE" /></Node>
              <Node name="effects" />
            </Node>
            """);

        using var world = new World(1) { Resources = Resources.In(folder) };
        Template all = Template.Get("screen"), piece = Template.Get("piece");
        bench.Beside("template: a screen of 200 nodes", 2, () => Vanish(all.Instantiate(world)), () => Vanish(BuildScreen(world)));
        bench.Beside("template: a board piece of 5 nodes", 2, () => Vanish(piece.Instantiate(world)), () => Vanish(BuildPiece(world)));
        Directory.Delete(folder, true);
    }

    static void Vanish(Node node)
    {
        node.Destroy();
        node.World.EndDestroyed();
    }

    static Node BuildScreen(World world)
    {
        var root = new Node(world, "screen");
        root.AddRect().AnchorMax = Vector2.One;
        for (var i = 1; i < 200; i++)
        {
            var node = new Node(world, "n", root);
            var rect = node.AddRect();
            rect.SizeDelta = new(100, 40);
            rect.AnchoredPosition = new(0, -i);
            node.Add(new Text { Value = "Hello", Size = 40, Align = TextAlign.Left });
        }
        return root;
    }

    static Node BuildPiece(World world)
    {
        var root = new Node(world, "piece");
        new Node(world, "view", root).Add(new Sprite { SortingLayer = 5, SortingOrder = 2 });
        new Node(world, "shine", root).Add(new Sprite { SortingLayer = 5, SortingOrder = 3, Alpha = 0.5f });
        new Node(world, "shadow", root) { Position = new(0, -4) }.Add(new Sprite { SortingLayer = 5 });
        _ = new Node(world, "effects", root);
        return root;
    }
}
