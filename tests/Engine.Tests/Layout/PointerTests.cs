namespace Engine.Tests.Layout;

public sealed class PointerTests : IDisposable
{
    readonly Screenful _screen = new();
    readonly List<string> _events = [];

    public void Dispose() => _screen.Dispose();

    class Button(List<string> events) : Component, IPointerDown, IPointerClick, IPointerHover
    {
        public void OnPointerDown(PointerPress press) => events.Add($"{Node.Name} down");
        public void OnPointerUp(PointerPress press) => events.Add($"{Node.Name} up");
        public void OnPointerClick(PointerPress press) => events.Add($"{Node.Name} click");
        public void OnPointerEnter() => events.Add($"{Node.Name} enter");
        public void OnPointerExit() => events.Add($"{Node.Name} exit");
        protected override void OnDestroy() => events.Add($"{Node.Name} gone");
    }

    class Tray(List<string> events) : Component, IDrag, IDrop
    {
        public Node? PassTo;

        public void OnBeginDrag(PointerPress press)
        {
            events.Add($"{Node.Name} begin");
            if (PassTo is not null) press.Dragged = PassTo;
        }

        public void OnDrag(PointerPress press) => events.Add($"{Node.Name} drag {press.Delta.X}");
        public void OnEndDrag(PointerPress press) => events.Add($"{Node.Name} end");
        public void OnDrop(PointerPress press) => events.Add($"{Node.Name} drop");
    }

    class Later(Action action) : Component
    {
        protected override void OnUpdate()
        {
            Destroy();
            action();
        }
    }

    string Do(string steps)
    {
        _screen.Do(steps);
        var told = string.Join(", ", _events);
        _events.Clear();
        return told;
    }

    [Theory]
    [InlineData("down 50 50; up 50 50", "a enter, a down, a up, a click")]
    [InlineData("move 50 50; down 50 50; move 500 50; move 50 50; up 50 50", "a enter, a down, a exit, a enter, a up, a click")]
    [InlineData("down 50 50; up 500 500", "a enter, a down, a exit, a up")]
    [InlineData("down 50 50; up -300 5000", "a enter, a down, a exit, a up")]          // outside the window
    [InlineData("down 50 50; lose; move 50 50", "a enter, a down, a exit, a up, a enter")]
    [InlineData("down 500 500; up 50 50", "a enter")]
    public void A_click_begins_and_ends_on_the_button(string steps, string told)
    {
        _screen.Place("a", 0, 0, 100, 100).Add(new Button(_events));
        Assert.Equal(told, Do(steps));
    }

    [Theory]
    [InlineData("down 50 50; move 60 50; up 60 50", "a enter, a down, a up, a click")]
    [InlineData("down 50 50; move 90 50; move 700 50; up 700 50",
    "a enter, a down, a up, list begin, list drag 40, a exit, list drag 610, other drop, list end")]
    [InlineData("down 50 50; move 90 50; lose", "a enter, a down, a up, list begin, list drag 40, a exit, list end")]
    [InlineData("down 300 300; move 350 300; up 50 50", "list begin, list drag 50, a enter, list drag -300, list drop, list end")]
    public void A_drag_in_a_list_takes_the_touch_from_its_button(string steps, string told)
    {
        var list = _screen.Place("list", 0, 0, 400, 400);
        list.Add(new Tray(_events));
        _screen.Place("a", 0, 0, 100, 100, list).Add(new Button(_events));
        _screen.Place("other", 600, 0, 400, 400).Add(new Tray(_events));
        Assert.Equal(told, Do(steps));
    }

    [Fact]
    public void A_drag_can_be_handed_to_another_node()
    {
        var list = _screen.Place("list", 0, 0, 400, 400);
        list.Add(new Tray(_events));
        var row = _screen.Place("row", 0, 0, 100, 100, list);
        row.Add(new Tray(_events) { PassTo = list });
        Assert.Equal("row begin, row end, list begin, list drag 40, list drag 10, list drop, list end",
            Do("down 50 50; move 90 50; move 100 50; up 100 50"));
    }

    [Theory]
    [InlineData("destroyed", "a exit, a up, a gone")]
    [InlineData("switched off", "a exit, a up")]
    [InlineData("parked", "a exit, a up")]
    [InlineData("disabled", "a exit, a up")]
    public void A_pressed_node_that_disappears_is_released_in_the_same_frame(string how, string told)
    {
        var node = _screen.Place("a", 0, 0, 100, 100);
        node.Add(new Button(_events));
        var drawer = new Node(_screen.World) { Active = false };
        Do("down 50 50");
        node.Parent!.Add(new Later(() =>
        {
            if (how == "destroyed") node.Destroy();
            else if (how == "switched off") node.Active = false;
            else if (how == "parked") node.SetParent(drawer);
            else node.Require<Button>().Enabled = false;
        }));
        Assert.Equal(told, Do("move 50 50"));
        Assert.Equal("", Do("up 50 50"));
    }

    [Fact]
    public void All_components_of_a_node_get_pointer_events_even_if_one_fails()
    {
        var node = _screen.Place("a", 0, 0, 100, 100);
        node.Add(new Failing());
        node.Add(new Button(_events));
        Assert.Equal("a enter, a down, a up, a click", Do("down 50 50; up 50 50"));
    }

    class Failing : Component, IPointerDown
    {
        public void OnPointerDown(PointerPress press) => throw new InvalidOperationException("on purpose");
        public void OnPointerUp(PointerPress press) => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void Groups_let_the_pointer_through_or_keep_their_content_from_answering()
    {
        var list = _screen.Place("list", 0, 0, 400, 400);
        list.Add(new Tray(_events));
        _screen.Place("behind", 0, 0, 100, 100, list).Add(new Button(_events));
        var cover = _screen.Place("cover", 0, 0, 100, 100, list);
        var group = cover.Add<Group>();
        Assert.Equal("", Do("down 50 50; up 50 50"));
        group.BlocksPointer = false;
        Assert.Equal("behind enter, behind down, behind up, behind click", Do("down 50 50; up 50 50"));

        cover.Destroy();
        list.Children[0].Add<Group>().Interactable = false;
        Assert.Equal("behind exit, list begin, list drag 50, list drop, list end", Do("down 50 50; move 100 50; up 100 50"));
        Assert.True(_screen.World.Pointer.IsOverUI);
    }

    [Fact]
    public void Nodes_hidden_by_a_mask_are_not_touched()
    {
        var window = _screen.Place("window", 0, 0, 100, 100);
        window.Add<Mask>();
        _screen.Place("row", 0, 50, 100, 200, window).Add(new Button(_events));
        Assert.Equal("row enter, row down, row up, row click", Do("down 50 80; up 50 80"));
        Assert.Equal("row exit", Do("down 50 150; up 50 150"));
    }

    [Fact]
    public void Nodes_scaled_to_zero_are_not_touched()
    {
        var node = _screen.Place("a", 0, 0, 100, 100);
        node.Add(new Button(_events));
        node.Scale = default;
        Assert.Equal("", Do("down 500 500; up 500 500"));

        var curtain = _screen.Place("curtain", 0, 0, 1000, 1000);
        curtain.Require<Image>().TakesPointer = false;
        curtain.Add<Curtain>();
        var hole = _screen.Place("hole", 0, 0, 100, 100, curtain);
        hole.Add<Hole>();
        hole.Scale = default;
        Assert.Equal("curtain", _screen.World.Pointer.Find(new(500))?.Node.Name);
    }

    [Fact]
    public void A_sprite_can_be_clicked_unless_something_covers_it()
    {
        new Node(_screen.World, "board").Add(new Camera { Size = 5, Order = -1 });
        var piece = new Node(_screen.World, "piece") { Position = new(1, 1) };
        piece.Add(new Sprite { Picture = Picture.Get("pieces/red"), PixelsPerUnit = 128, TakesPointer = true });
        piece.Add(new Button(_events));
        Assert.Equal("piece enter, piece down, piece up, piece click", Do("down 732 1152; up 732 1152"));
        _screen.Place("cover", 700, 1100, 100, 100);
        Assert.Equal("piece exit", Do("down 732 1152; up 732 1152"));
    }

    [Fact]
    public void The_pointer_can_search_a_single_canvas()
    {
        var bubble = _screen.Place("bubble", 0, 0, 300, 300);
        var canvas = bubble.Add<Canvas>();
        _screen.Place("icon", 0, 0, 100, 100, bubble).Tag = "Modeless";
        _screen.Place("cover", 0, 0, 1000, 1000);
        var pointer = _screen.World.Pointer;
        Assert.Equal("cover", pointer.Find(new(50))?.Node.Name);
        Assert.Equal("Modeless", pointer.Find(new(50), canvas)?.Node.Tag);
        Assert.Equal("bubble", pointer.Find(new(200), canvas)?.Node.Name);
        Assert.Null(pointer.Find(new(500), canvas));
    }

    [Fact]
    public void A_frame_at_rest_allocates_nothing()
    {
        var list = _screen.Place("list", 0, 0, 400, 400);
        list.Add(new ScrollView { Content = _screen.Place("content", 0, 0, 400, 1000, list) });
        for (var i = 0; i < 10; i++) _screen.Place("a", 0, i * 50, 100, 50, list.Children[0]).Add(new Button(_events));
        Do("down 50 50; up 50 50");
        for (var i = 0; i < 100; i++) _screen.World.Step(0.016f);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) _screen.World.Step(0.016f);
        }));
    }
}
