using Fernwick;

namespace Game.Tests;

public class BoosterHintTests
{
    /// A party blower would hit the most there.
    [Fact]
    public void Shortly_before_the_end_a_booster_draws_attention_that_the_player_has()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(21);
        var boosters = visitor.Level.BoosterManager;
        foreach (var booster in boosters.BoosterInfos) booster.count = 0;
        boosters.SetBoosterCount(BoosterIDs.BOWLING, 3);
        visitor.Level.GoalManager.SetMoveCount(3);
        visitor.Wait(2.5f);
        Assert.Equal([BoosterIDs.BOWLING], Glowing());
        boosters.SetBoosterCount(BoosterIDs.BOWLING, 0);
        visitor.Wait(1.5f);
        Assert.Empty(Glowing());
        Assert.Empty(visitor.Errors);

        IEnumerable<int> Glowing() => visitor.World.Root.FindAll<UIInGameBoosterButton>()
            .Where(static button => button.Node.Child("glow")!.IsActive).Select(static button => button.Data.ID);
    }
}
