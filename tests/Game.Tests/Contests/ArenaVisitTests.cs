using Fernwick;

namespace Game.Tests;

/// The arena as a player meets it: one a week, with five rounds.
public class ArenaVisitTests
{
    static ServerUserData.AllStarArenaData Arena => Visitor.Player.multiPlayInfo.allStarInfo;
    static AllStarArenaStage Stage => MainAssetCommon.GetAllStarArenaStage(Visitor.Player);

    static void Play(ContestVisitor visitor, ResultID result)
    {
        visitor.Meet(PopupID.AllStarArenaLeaderBoard);
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.Level.Result(result, result == ResultID.Clear ? InGameFailType.None : InGameFailType.NormalFail);
        visitor.Until(() => visitor.Level.State == InGameState.End);
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
    }

    [Fact]
    public void Two_arenas_open_are_played_and_paid_in_the_fair()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        for (var arena = 0; arena < 2; arena++)
        {
            visitor.Open("arena", PopupID.AllStarArenaStart);
            Assert.Equal(AllStarArenaStage.Locked, Stage);
            visitor.Tap("ok");
            visitor.WinLevels(2);
            visitor.Meet(PopupID.AllStarArenaStart);
            visitor.Tap("join");
            if (arena == 0) visitor.GiveName("Clover");
            visitor.TakeReward();
            visitor.Meet(PopupID.AllStarArenaLeaderBoard);
            Assert.InRange(Arena.competitorList.Count, 9, 13);

            // A lost try makes the round worth less.
            Play(visitor, ResultID.Fail);
            for (var round = 0; round < 5; round++) Play(visitor, ResultID.Clear);
            visitor.Meet(PopupID.AllStarArenaLeaderBoard);
            Assert.Equal(3 + 4 * 5, Arena.currentTrophy);
            Assert.NotNull(visitor.Find("allClear"));
            visitor.Tap("close");

            visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
            visitor.ComeIn();
            visitor.Meet(PopupID.AllStarArenaLeaderBoard);
            var inventory = Visitor.Player.GetCoin() + Visitor.Player.GetEnergy();
            visitor.Tap("claim");
            visitor.TakeReward();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.True(Visitor.Player.GetCoin() + Visitor.Player.GetEnergy() > inventory);
            Assert.Equal((AllStarArenaSequence.None, 0, 23), (Arena.sequence, Arena.currentTrophy, Arena.prevTrophy));
        }
        Assert.Empty(visitor.Errors);
    }
}
