namespace Fernwick;

public sealed class UIAllStarArenaIcon : AUILobbyIcon
{
    Node _networkDisabledIcon = null!;

    protected override bool IsOpen(ServerUserInfo player) => MainAssetCommon.GetAllStarArenaStage(player) is not (AllStarArenaStage.Closed or AllStarArenaStage.Lapsed);
    protected override long GetEndTicks(ServerUserInfo player) => MainAssetCommon.GetAllStarArenaStage(player) == AllStarArenaStage.Over ? 0 : MainAssetCommon.GetAllStarArenaEndGameTicks(player);
    protected override int GetAlertCount(ServerUserInfo player) => MainAssetCommon.GetAllStarArenaStage(player) is AllStarArenaStage.Open or AllStarArenaStage.Over ? 1 : 0;

    protected override int GetRank(ServerUserInfo player) =>
        MainAssetCommon.GetAllStarArenaStage(player) == AllStarArenaStage.Running && player.multiPlayInfo.allStarInfo.currentTrophy > 0 ? player.CalculateAllStarArenaRanking() : 0;

    public override void SetInfo(ServerUserInfo player)
    {
        base.SetInfo(player);
        _networkDisabledIcon.Active = MultiPlayManager.IsOffline;
    }

    public override void OnBtn() => World.Root.Find<UINewLobbyAllStarArena>()?.OnBtn();
}
