namespace Fernwick;

/// Before a round of the arena.
public sealed class UIAllStarArenaPrePlay : UIPrePlay
{
    static AllStarArenaPlayData Run => Global.Player!.AllStarArenaPlayData!;

    public override PopupID PopupID => PopupID.AllStarArenaPrePlay;
    protected override string Title => AllStarArenaStandings.DescribeFinal(Global.Player!) ?? StringDataManager.I.GetString("common.title_round", Run.currRound);

    protected override void CallStartInGame(InGameStartInfo startInfo, Action<ProtocolErrorCode> onFail)
    {
        LevelStarts.SetRound(startInfo, Run);
        base.CallStartInGame(startInfo, onFail);
    }
}
