using Fernwick;

namespace Game.Tests;

public sealed class FirstLossTests
{
    /// <summary>The first levels follow each other without the fair between them.</summary>
    [Theory]
    [InlineData(false, "lose.to_fair")]
    [InlineData(true, "lose.leave")]
    public void After_a_loss_the_button_to_the_fair_has_other_words_for_players_who_have_not_seen_it(bool hasSeenFair, string words)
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
