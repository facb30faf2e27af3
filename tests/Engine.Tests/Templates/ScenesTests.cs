namespace Engine.Tests;

public class ScenesTests
{
    [Fact]
    public void A_new_scene_replaces_all_nodes_that_are_not_kept()
    {
        using var authored = new Authored(("Scenes/First.xml", "<Node name='First' />"), ("Scenes/Menu.xml", "<Node name='Menu' />"),
            ("Scenes/Board.xml", "<Node name='Board' />"));
        var world = authored.World;
        world.Scenes.Load("First");
        Expect("");
        world.Step(0.1f);
        Expect("First");

        _ = new Node(world, "piece");
        world.Scenes.Keep(new Node(world, "global", new Node(world, "folder")));
        world.Scenes.Load("Menu");
        world.Scenes.Add("Board");
        Expect("First piece folder global");
        world.Step(0.1f);
        Expect("global Menu Board");

        world.Scenes.LoadFirst();
        world.Step(0.1f);
        Expect("global First");

        void Expect(string nodes) => Assert.Equal(nodes, string.Join(' ', world.Root.Children.ToArray().Select(n => n.Name)));
    }
}
