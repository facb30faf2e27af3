namespace Fernwick;

/// Before a round of the arena.
public sealed class UIAllStarArenaPrePlay : UIPrePlay
{
    /// Whom to beat in the last one.
    Text _finalText = null!;

    static AllStarArenaPlayData Run => Global.Player!.AllStarArenaPlayData!;

    public override PopupID PopupID => PopupID.AllStarArenaPrePlay;
    protected override string Title => StringDataManager.I.GetString("common.title_round", Run.currRound);

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _finalText.Value = AllStarArenaStandings.DescribeFinal(Global.Player!) ?? "";
    }

    protected override void NoteCard(bool isOfUse)
    {
        base.NoteCard(isOfUse);
        Global.ChangeNotes(notes => notes.arenaCardPassedDay = isOfUse ? 0 : Calendar.Today);
    }

    protected override void CallStartInGame(InGameStartInfo startInfo, Action<ProtocolErrorCode> onFail)
    {
        LevelStarts.SetRound(startInfo, Run);
        base.CallStartInGame(startInfo, onFail);
    }
}
