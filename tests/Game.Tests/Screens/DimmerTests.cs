using Fernwick;

namespace Game.Tests;

public class DimmerTests
{
    /// "+A" holds, "-A" releases, "." is a frame. After each step: is it up?
    [Theory]
    [InlineData("+A -A . . .", "yes yes yes no no")]
    [InlineData("+A +A -A . . . -A . .", "yes yes yes yes yes yes yes yes no")]
    [InlineData("+A -A . +B -B . .", "yes yes yes yes yes yes no")]
    [InlineData("+A -A +B . . . -B . .", "yes yes yes yes yes yes yes yes no")]
    public void A_dimmer_stays_up_for_two_frames_after_the_last_release(string steps, string expected)
    {
        using var stage = new Stage();
        foreach (var isProgress in new[] { false, true })
        {
            var states = new List<string>();
            foreach (var step in steps.Split(' '))
            {
                if (step == ".") stage.World.Step(0.1f);
                else if (step[0] == '+' && isProgress) ProgressDimmer.I.Enable(step[1..]);
                else if (step[0] == '+') TopDimmer.I.Enable(step[1..]);
                else if (isProgress) ProgressDimmer.I.Disable(step[1..]);
                else TopDimmer.I.Disable(step[1..]);
                var isSeen = stage.World.Pointer.Find(new(540, 960)) is not null;
                Assert.Equal(isSeen, UIManager.IsDimmerEnabled());
                states.Add(isSeen ? "yes" : "no");
            }
            Assert.Equal(expected, string.Join(' ', states));
        }
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Releasing_what_is_not_held_frees_nobody_else()
    {
        using var stage = new Stage();
        TopDimmer.I.Enable("A");
        TopDimmer.I.Disable("B");
        Assert.Equal(["Failed to disable dimmer. callID : B"], stage.Errors);
        Assert.True(TopDimmer.I.Contains("A"));
    }

    [Fact]
    public void Holds_can_be_put_aside_and_taken_back()
    {
        using var stage = new Stage();
        TopDimmer.I.Enable("A");
        TopDimmer.I.Enable("B");
        TopDimmer.I.StashCurrentIDList();
        stage.Wait(0.1f);
        Assert.False(TopDimmer.I.IsEnabled());
        TopDimmer.I.RestoreStashedIDList();
        Assert.Equal("TopDimmerCallIDList : A, B", TopDimmer.I.GetDimmerListFormattedString());
    }
}
