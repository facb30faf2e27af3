namespace Fernwick;

/// The arena's sign, in the fair and inside the arena.
public sealed class UIAllStarArenaIcon : AUIContestIcon
{
    static AllStarArenaStage StageOf(ServerUserInfo player) => MainAssetCommon.GetAllStarArenaStage(player);

    protected override bool IsOpen(ServerUserInfo player) => StageOf(player) is not (AllStarArenaStage.Closed or AllStarArenaStage.Lapsed);

    protected override long GetEndTicks(ServerUserInfo player) =>
        StageOf(player) == AllStarArenaStage.Over ? 0 : MainAssetCommon.GetAllStarArenaEndGameTicks(player);

    protected override int GetAlertCount(ServerUserInfo player) => StageOf(player) is AllStarArenaStage.Open or AllStarArenaStage.Over ? 1 : 0;

    protected override int GetRank(ServerUserInfo player)
    {
        var hasTrophies = player.multiPlayInfo.allStarInfo.currentTrophy > 0;
        return hasTrophies && StageOf(player) == AllStarArenaStage.Running ? player.CalculateAllStarArenaRanking() : 0;
    }

    public override void OnBtn() => World.Root.Find<UINewLobbyAllStarArena>()?.OnBtn();
}
