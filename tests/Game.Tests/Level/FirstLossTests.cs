using Fernwick;

namespace Game.Tests;

public sealed class FirstLossTests
{
    /// The first levels follow one another.
    [Theory]
    [InlineData(false, "lose.to_fair")]
    [InlineData(true, "lose.leave")]
    public void Only_who_has_been_at_the_fair_is_led_back_to_it(bool hasSeenFair, string words)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        if (hasSeenFair)
        {
            visitor.GoTo(3);
            visitor.StartLevel();
        }
        visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        Assert.Equal(words, visitor.Find("leave")!.Find<Text>()!.Key);
    }
}
