using Fernwick;

namespace Game.Tests;

public sealed class SmallWidgetTests : IDisposable
{
    readonly World _world = new();
    readonly Node _node;

    public SmallWidgetTests() => _node = new(_world, "node");
    public void Dispose() => _world.Dispose();

    void Wait(float seconds)
    {
        for (var i = 0; i < seconds * 20; i++) _world.Step(0.05f);
    }

    [Fact]
    public void Tweens_of_a_node_play_in_order_and_only_the_latest_start_counts()
    {
        _node.Add(new TweenAnimation { Property = MotionProperty.Parse("X"), To = 10, Duration = 0.5f });
        _node.Add(new TweenAnimation { Property = MotionProperty.Rotation, To = 90, Duration = 0.5f });
        var (sequence, heard) = (_node.Add<TweenSequence>(), "");
        sequence.Play(() => heard += "first");
        sequence.Play(() => heard += "second");
        Wait(0.6f);
        Assert.Equal(10, _node.Position.X);
        Assert.InRange(_node.Rotation, 1, 89);
        Wait(0.6f);
        Assert.Equal((90, "second"), (_node.Rotation, heard));
    }

    /// <summary>The animation takes half a second, and the pause after it one second.</summary>
    [Theory]
    [InlineData(0.3f, 0)]
    [InlineData(0.9f, 1.2f)]    // one more round follows the pause
    public void A_stopped_loop_hides_its_node(float stoppedAfter, float hiddenAfter)
    {
        _node.Add(new TweenAnimation { Property = MotionProperty.Parse("X"), To = 10, Duration = 0.5f });
        var loop = _node.Add<TweenLoop>();
        Wait(stoppedAfter);
        loop.Stop();
        Wait(hiddenAfter - 0.2f);
        Assert.Equal(hiddenAfter > 0, _node.IsActive);
        Wait(0.4f);
        Assert.False(_node.IsActive);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(0, true)]
    public void A_flip_book_ends_on_its_last_page_after_the_given_rounds(int rounds, bool isRunning)
    {
        Picture[] pages = [Picture.Get("pieces/red"), Picture.Get("pieces/blue")];
        var image = _node.Add<Image>();
        var book = _node.Add<UIImageAnimation>();
        book.Run(new UIImageAnimation.AnimData { Frames = [.. pages] }, rounds);
        Wait(0.2f);
        Assert.Same(pages[0], image.Picture);
        Wait(2.6f);
        Assert.Equal(isRunning, book.IsRunning);
        Assert.Same(pages[1], image.Picture);
    }

    [Fact]
    public void Points_of_a_path_are_given_as_fractions_of_the_way()
    {
        var (highest, hasArrived) = (0f, false);
        _node.Position = new(100, 100);
        _node.MoveByPath([new(0.5f, -1)], new(200, 0), 1, () => hasArrived = true);
        for (var i = 0; i < 25; i++)
        {
            _world.Step(0.05f);
            highest = Math.Max(highest, _node.Position.Y);
        }
        Assert.InRange(highest, 190, 215);
        Assert.Equal((new Vector2(200, 0), true), (_node.Position, hasArrived));
    }
}
