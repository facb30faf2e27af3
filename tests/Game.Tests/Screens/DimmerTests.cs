using Fernwick;

namespace Game.Tests;

public class DimmerTests
{
    /// <summary>`steps`: "+A" holds, "-A" releases, "." is a frame. `expected`: whether the dimmer is up after each step.</summary>
    [Theory]
    [InlineData("+A -A . . .", "yes yes yes no no")]
    [InlineData("+A +A -A . . . -A . .", "yes yes yes yes yes yes yes yes no")]
    [InlineData("+A -A . +B -B . .", "yes yes yes yes yes yes no")]
    [InlineData("+A -A +B . . . -B . .", "yes yes yes yes yes yes yes yes no")]
    public void A_dimmer_stays_up_for_two_frames_after_the_last_release(string steps, string expected)
    {
        using var stage = new Stage();
        foreach (Func<string, IDisposable> hold in new[] { TopDimmer.I.Hold, ProgressDimmer.I.Hold })
        {
            var states = new List<string>();
            var holds = new Stack<IDisposable>();
            foreach (var step in steps.Split(' '))
            {
                if (step == ".") stage.World.Step(0.1f);
                else if (step[0] == '+') holds.Push(hold(step[1..]));
                else holds.Pop().Dispose();
                var isSeen = stage.World.Pointer.Find(new(540, 960)) is not null;
                Assert.Equal(isSeen, UIManager.IsDimmerEnabled());
                states.Add(isSeen ? "yes" : "no");
            }
            Assert.Equal(expected, string.Join(' ', states));
        }
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Holds_that_were_put_aside_return_in_their_order_except_ended_ones()
    {
        using var stage = new Stage();
        IDisposable a = TopDimmer.I.Hold("A"), b = TopDimmer.I.Hold("B"), c = TopDimmer.I.Hold("C");
        TopDimmer.I.StashCurrentIDList();
        Assert.True(TopDimmer.I.IsEnabled());
        stage.Wait(0.1f);
        Assert.False(TopDimmer.I.IsEnabled());
        b.Dispose();
        TopDimmer.I.RestoreStashedIDList();
        Assert.EndsWith(": A, C", TopDimmer.I.GetDimmerListFormattedString());
        a.Dispose();
        c.Dispose();
        Assert.Equal(0, TopDimmer.I.GetDimmerCount());
    }

    [Fact]
    public void A_hold_ends_once_even_while_it_is_interrupted()
    {
        using var stage = new Stage();
        IDisposable first = TopDimmer.I.Hold("A"), second = TopDimmer.I.Hold("A");
        first.Dispose();
        first.Dispose();
        Assert.Equal(1, TopDimmer.I.GetDimmerCount());
        var interruption = TopDimmer.I.Interrupt("A")!;
        Assert.Null(TopDimmer.I.Interrupt("A"));
        second.Dispose();
        interruption.Dispose();
        stage.Wait(0.1f);
        Assert.False(UIManager.IsDimmerEnabled());
    }
}
