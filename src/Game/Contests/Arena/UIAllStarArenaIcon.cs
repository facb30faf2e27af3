namespace Fernwick;

/// <summary>The arena's icon, in the fair and inside the arena.</summary>
public sealed class UIAllStarArenaIcon : AUIContestIcon
{
    /// <summary>A golden figure for players who have won an arena.</summary>
    Node? _winner = null;

    static AllStarArenaStage StageOf(PlayerView player) => AllStarArenaStandings.GetAllStarArenaStage(player);

    protected override bool IsOpen(PlayerView player) => StageOf(player) is not (AllStarArenaStage.Closed or AllStarArenaStage.Lapsed);

    protected override long GetEndTicks(PlayerView player) =>
        StageOf(player) == AllStarArenaStage.Over ? 0 : AllStarArenaStandings.GetAllStarArenaEndGameTicks(player);

    protected override bool Invites(PlayerView player) => StageOf(player) is AllStarArenaStage.Open or AllStarArenaStage.Over;

    protected override int GetRank(PlayerView player)
    {
        var hasTrophies = player.Contests.allStarData.currentTrophy > 0;
        return hasTrophies && AllStarArenaProgress.IsKnown(player) ? player.CalculateAllStarArenaRanking() : 0;
    }

    protected override string GetCaption(PlayerView player) =>
        StageOf(player) == AllStarArenaStage.Over ? StringDataManager.I.GetString("common.time_finished") : "";

    /// <summary>Returns which part of the required levels is won, or -1 if the arena is not locked.</summary>
    protected override float GetProgress(PlayerView player)
    {
        if (StageOf(player) != AllStarArenaStage.Locked) return -1;
        player.GetAllStarArenaRequireLevel(out var missing, out var all);
        return (float)(all - missing) / all;
    }

    protected override Picture? GetPrize(PlayerView player) => StageOf(player) == AllStarArenaStage.Over
        ? AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!.Prize : null;

    public override bool HasLevels(PlayerView player) =>
        StageOf(player) is AllStarArenaStage.Open or AllStarArenaStage.Running && player.AllStarArenaPlayData is { } run && !run.IsFinished();

    /// <summary>True if the player has closed the invitation without entering: other contents then come first.</summary>
    protected override bool IsPutOff(PlayerView player) => StageOf(player) == AllStarArenaStage.Open && !AllStarArenaStep.IsNews;

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        _winner?.Active = player.Contests.allStarData.arenaWinCount > 0 && GetPrize(player) is null;
    }

    public override void OnBtn() => World.Root.Find<AllStarArenaStep>()?.OnBtn();

    /// <summary>Opens the popup before the next round, or the arena if there is something to see first.</summary>
    protected override void OnWayToLevel()
    {
        if (StageOf(Global.Player!) == AllStarArenaStage.Running && HasLevels(Global.Player!)) PrePlay.ShowAllStarArenaPrePlay();
        else OnBtn();
    }

    public override bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) =>
        autoPlayData.playAllStarArena && player.AllStarArenaPlayData?.IsFinished() is false
        && AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Locked;
}
