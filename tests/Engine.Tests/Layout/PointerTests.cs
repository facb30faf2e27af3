namespace Engine.Tests.Layout;

public class PointerTests : IDisposable
{
    readonly World world = new(1);
    readonly Node root;
    readonly List<string> events = [];

    public PointerTests()
    {
        world.Screen.Size = new(1080, 1920);
        new Node(world, "camera").Add<Camera>();
        root = new Node(world, "ui");
        root.Add<Canvas>();
    }

    public void Dispose() => world.Dispose();

    /// A rectangle by its lower left corner on the screen.
    Node Place(Node parent, string name, float x, float y, float width, float height)
    {
        var node = new Node(world, name, parent);
        var rect = node.AddRect();
        rect.Pivot = default;
        rect.SizeDelta = new(width, height);
        node.WorldPosition = new(x, y);
        node.Add<Image>();
        return node;
    }

    class Button(List<string> events) : Component, IPointerDown, IPointerClick, IPointerHover
    {
        public void OnPointerDown(PointerPress press) => events.Add($"{Node.Name} down");
        public void OnPointerUp(PointerPress press) => events.Add($"{Node.Name} up");
        public void OnPointerClick(PointerPress press) => events.Add($"{Node.Name} click");
        public void OnPointerEnter() => events.Add($"{Node.Name} enter");
        public void OnPointerExit() => events.Add($"{Node.Name} exit");
    }

    class Tray(List<string> events) : Component, IDrag, IDrop
    {
        public void OnBeginDrag(PointerPress press) => events.Add($"{Node.Name} begin");
        public void OnDrag(PointerPress press) => events.Add($"{Node.Name} drag");
        public void OnEndDrag(PointerPress press) => events.Add($"{Node.Name} end");
        public void OnDrop(PointerPress press) => events.Add($"{Node.Name} drop");
    }

    string Do(params string[] steps)
    {
        foreach (var step in steps)
        {
            var words = step.Split(' ');
            var at = new Vector2(float.Parse(words[1]), float.Parse(words[2]));
            if (words[0] == "down") world.Input.PressPointer(at);
            else if (words[0] == "up") world.Input.ReleasePointer(at);
            else world.Input.MovePointer(at);
            world.Step(0.016f);
        }
        var told = string.Join(", ", events);
        events.Clear();
        return told;
    }

    [Theory]
    [InlineData("down 50 50; up 50 50", "a enter, a down, a up, a click")]
    [InlineData("down 50 50; up 500 500", "a enter, a down, a exit, a up")]
    [InlineData("down 50 50; move 52 50; up 52 50", "a enter, a down, a up, a click")]
    [InlineData("down 500 500; up 50 50", "a enter")]
    public void A_click_begins_and_ends_on_the_button(string steps, string told)
    {
        Place(root, "a", 0, 0, 100, 100).Add(new Button(events));
        Assert.Equal(told, Do(steps.Split("; ")));
    }

    [Fact]
    public void A_drag_in_a_list_takes_the_touch_from_its_button()
    {
        var list = Place(root, "list", 0, 0, 400, 400);
        list.Add(new Tray(events));
        Place(list, "a", 0, 0, 100, 100).Add(new Button(events));
        var other = Place(root, "other", 600, 0, 400, 400);
        other.Add(new Tray(events));
        Assert.Equal("a enter, a down, a up, list begin, list drag, a exit, list drag, other drop, list end",
            Do("down 50 50", "move 90 50", "move 700 50", "up 700 50"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_was_pressed_is_let_go_when_it_leaves(bool destroy)
    {
        var node = Place(root, "a", 0, 0, 100, 100);
        node.Add(new Button(events));
        Do("down 50 50");
        if (destroy) node.Destroy();
        else node.Active = false;
        Assert.Equal("a exit, a up", Do("move 51 50", "up 51 50"));
    }

    [Fact]
    public void The_foremost_that_blocks_is_touched()
    {
        Place(root, "behind", 0, 0, 100, 100).Add(new Button(events));
        var cover = Place(root, "cover", 0, 0, 100, 100);
        var group = cover.Add<Group>();
        Assert.Equal("", Do("down 50 50", "up 50 50"));
        group.BlocksPointer = false;
        Assert.Equal("behind enter, behind down, behind up, behind click", Do("down 50 50", "up 50 50"));
        cover.Destroy();
        root.Add<Group>().Interactable = false;
        Assert.Equal("behind exit", Do("down 50 50", "up 50 50"));
        Assert.True(world.Pointer.IsOverUI);
    }

    [Fact]
    public void What_a_mask_hides_is_not_touched()
    {
        var window = Place(root, "window", 0, 0, 100, 100);
        window.Add<Mask>();
        Place(window, "row", 0, 50, 100, 200).Add(new Button(events));
        Assert.Equal("row enter, row down, row up, row click", Do("down 50 80", "up 50 80"));
        Assert.Equal("row exit", Do("down 50 150", "up 50 150"));
    }

    [Fact]
    public void A_scrolled_list_swings_on_and_comes_to_rest_within_its_ends()
    {
        var view = Place(root, "view", 0, 0, 400, 400);
        var content = Place(view, "content", 0, -600, 400, 1000);
        var scroll = view.Add(new ScrollView { Content = content });
        Assert.Equal(1, scroll.NormalizedPosition.Y, 3);

        Do("down 100 100", "move 100 160", "move 100 220", "move 100 280", "up 100 280");
        var released = scroll.NormalizedPosition.Y;
        Assert.InRange(released, 0.5f, 0.95f);
        for (var i = 0; i < 600; i++) world.Step(0.016f);
        Assert.InRange(scroll.NormalizedPosition.Y, 0, released - 0.05f);
        Assert.Equal(default, scroll.Velocity);

        Do("down 100 300", "move 100 200", "move 100 0", "move 100 -700", "up 100 -700");
        for (var i = 0; i < 200; i++) world.Step(0.016f);
        Assert.Equal(1, scroll.NormalizedPosition.Y, 3);

        Do("move 100 100");
        world.Input.TurnWheel(-1);
        world.Step(0.016f);
        Assert.Equal(0.8f, scroll.NormalizedPosition.Y, 3);
    }
}
