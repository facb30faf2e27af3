namespace Engine.Tests.Layout;

/// <summary>Tests a list of 1000 units in a view of 400, scrolled to its top.</summary>
public sealed class ScrollTests : IDisposable
{
    readonly Screenful _screen = new();
    readonly Node _view, _content;
    readonly ScrollView _scroll;

    public ScrollTests()
    {
        _view = _screen.Place("view", 0, 0, 400, 400);
        _content = _screen.Place("content", 0, -600, 400, 1000, _view);
        _scroll = _view.Add(new ScrollView { Content = _content });
    }

    public void Dispose() => _screen.Dispose();

    float Position => _scroll.NormalizedPosition.Y;

    [Fact]
    public void A_list_follows_the_finger_swings_on_and_comes_to_rest()
    {
        _screen.Do("down 100 100; move 100 130; move 100 160; move 100 190; up 100 190");
        Assert.InRange(Position, 0.8f, 0.86f);
        Assert.InRange(_scroll.Velocity.Y, 1000, 2000);
        _screen.Do("wait 300");
        Assert.InRange(Position, 0, 0.4f);
        Assert.Equal(default, _scroll.Velocity);

        // Holding still before the release keeps the list where it is.
        _scroll.NormalizedPosition = new(0, 0.5f);
        _screen.Do("down 100 100; move 100 130; move 100 160; wait 30; up 100 160");
        Assert.Equal(default, _scroll.Velocity);
    }

    [Fact]
    public void Beyond_its_end_a_list_follows_less_and_less_and_returns()
    {
        _screen.Do("down 100 390; move 100 290");
        var first = (Position - 1) * 600;
        _screen.Do("move 100 190");
        var second = (Position - 1) * 600 - first;
        Assert.InRange(first, 30, 60);
        Assert.InRange(second, 20, first - 5);
        _screen.Do("move 100 390");
        Assert.Equal(1, Position, 3);
        _screen.Do("move 100 190; up 100 190; wait 100");
        Assert.Equal(1, Position, 6);
    }

    [Theory]
    [InlineData(0.004f)]
    [InlineData(0.05f)]
    public void A_list_swings_on_equally_far_at_any_frame_rate(float frame)
    {
        _scroll.Velocity = new(0, 400);
        for (var time = 0f; time < 0.999f; time += frame) _screen.World.Step(frame);
        Assert.Equal(1 - 200 * (1 - MathF.Exp(-2)) / 600, Position, 2);
    }

    [Fact]
    public void A_touch_stops_a_moving_list_even_on_a_button()
    {
        _screen.Place("row", 0, -600, 400, 1000, _content).Add(new Row());
        _scroll.Velocity = new(0, 1000);
        _screen.Do("wait 5");
        Assert.False(_scroll.IsHeld);
        _screen.Do("down 100 100");
        var held = Position;
        _screen.Do("wait 10");
        Assert.True(_scroll.IsHeld);
        Assert.Equal(held, Position);
        Assert.Equal(default, _scroll.Velocity);
    }

    class Row : Component, IPointerDown
    {
        public void OnPointerDown(PointerPress press) { }
        public void OnPointerUp(PointerPress press) { }
    }

    [Theory]
    [InlineData("down 100 100; move 130 110; move 230 210", 0, 130)]          // sideways: scrolls the shelf
    [InlineData("down 100 100; move 110 130; move 210 230", 130, 0)]          // upwards: scrolls the list
    public void A_drag_goes_to_the_list_that_scrolls_that_way(string steps, float up, float sideways)
    {
        var shelf = _screen.Place("shelf", 0, 0, 400, 400);
        var books = _screen.Place("books", -500, 0, 1000, 400, shelf);
        _view.SetParent(books, true);
        shelf.Add(new ScrollView { Content = books, Horizontal = true, Vertical = false });
        _screen.Do(steps);
        Assert.Equal(up, (1 - Position) * 600, 2);
        Assert.Equal(-500 + sideways, books.WorldPosition.X, 2);
    }

    [Fact]
    public void The_wheel_scrolls_a_list_as_far_as_its_ends()
    {
        _screen.Do("move 100 100; turn -1; wait 60");
        Assert.Equal(1 - 160f / 600, Position, 2);
        _screen.Do("turn -1; turn -1; wait 60");
        Assert.Equal(1 - 480f / 600, Position, 2);
        _screen.Do("turn -3; wait 60");
        Assert.Equal(0, Position, 2);
    }

    [Fact]
    public void Code_can_scroll_a_list_until_it_is_touched()
    {
        _scroll.ScrollTo(new(0, 0.5f), 0.16f, static part => part);
        _screen.Do("wait 5");
        Assert.Equal(0.75f, Position, 1);
        _screen.Do("wait 8");
        Assert.Equal(0.5f, Position, 5);
        _scroll.ScrollTo(new(0, 0), 10);
        _screen.Do("wait 5; down 100 100; wait 20");
        Assert.InRange(Position, 0.4f, 0.5f);
        _scroll.NormalizedPosition = new(0, 7);
        Assert.Equal(1, Position);
    }

    [Fact]
    public void A_list_that_fits_its_view_stays_at_its_start_and_reports_a_change_of_size()
    {
        var told = 0;
        _scroll.Moved += _ => told++;
        _content.Rect!.Size = new(400, 100);
        _screen.Do("wait 3");
        Assert.Equal(1, told);
        Assert.Equal((new Vector2(0, 1), 400), (_scroll.NormalizedPosition, _content.Rect.WorldBox.Top));
        _view.Rect!.Size = new(400, 500);
        _screen.Do("wait 3");
        Assert.Equal((2, 500), (told, _content.Rect.WorldBox.Top));
    }

    [Fact]
    public void The_start_of_a_list_stays_where_it_is_when_the_content_grows()
    {
        _content.Add(new ColumnLayout { FitsHeight = true });
        var row = _screen.Place("row", 0, 0, 400, 700, _content);
        _screen.Do("wait 2");
        Assert.Equal((700, 400), (_content.Rect!.Size.Y, _content.Rect.WorldBox.Top));
        _scroll.NormalizedPosition = new(0, 0.5f);
        row.Rect!.Size = new(400, 900);
        _screen.Do("wait 2");
        Assert.Equal((900, 550), (_content.Rect.Size.Y, _content.Rect.WorldBox.Top));
    }

    [Fact]
    public void A_scroll_bar_shows_the_visible_part_and_moves_it()
    {
        var bar = _screen.Place("bar", 500, 0, 20, 400);
        var handle = _screen.Place("handle", 500, 0, 20, 20, bar);
        bar.Add(new ScrollBar { View = _scroll, Handle = handle });
        Assert.Equal((240, 400), Ends());
        _screen.Do("down 510 300; move 510 240; up 510 240");
        Assert.Equal((180, 340), Ends());
        Assert.Equal(0.75f, Position, 4);
        _screen.Do("down 510 20; up 510 20");
        Assert.Equal(0, Position, 4);
        _content.Rect!.Size = new(400, 100);
        _screen.Do("wait 1");
        Assert.False(handle.IsActive);

        (float, float) Ends() => (MathF.Round(handle.Rect!.WorldBox.Y, 2), MathF.Round(handle.Rect.WorldBox.Top, 2));
    }
}
