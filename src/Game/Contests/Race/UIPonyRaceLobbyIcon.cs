namespace Fernwick;

public sealed class UIPonyRaceLobbyIcon : AUIContestIcon
{
    protected override bool IsOpen(ServerUserInfo player) => MainAssetCommon.GetPonyRaceStage(player) != PonyRaceStage.Closed;

    /// A race that has begun has all the time that it needs.
    protected override long GetEndTicks(ServerUserInfo player)
    {
        if (MainAssetCommon.GetPonyRaceStage(player) != PonyRaceStage.Open) return 0;
        ServerUserData.AsyncMultiPlayData.GetPonyRaceContentsCycleTime(MultiPlayManager.SyncedNow, out _, out var end);
        return MultiPlayManager.ToGameTicks(end.Ticks);
    }

    protected override float GetProgress(ServerUserInfo player) =>
        MainAssetCommon.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? Math.Clamp((float)player.multiPlayInfo.GetPonyRaceTotalClearCount() / ConstDataManager.I.Data.ponyRaceObjectiveCount, 0, 1) : -1;

    protected override int GetAlertCount(ServerUserInfo player) =>
        MainAssetCommon.GetPonyRaceStage(player) is PonyRaceStage.Open or PonyRaceStage.Over ? 1 : 0;

    protected override int GetRank(ServerUserInfo player) =>
        MainAssetCommon.GetPonyRaceStage(player) == PonyRaceStage.Running && player.multiPlayInfo.IsPonyRaceClearFirstLevel()
            ? player.multiPlayInfo.CalculatePonyRaceRanking() : 0;

    public override void OnBtn() => World.Root.Find<UINewLobbyPonyRace>()?.OnBtn();
}
