namespace Fernwick;

/// <summary>The popup before a round of the arena.</summary>
public sealed class UIAllStarArenaPrePlay : UIPrePlay
{
    /// <summary>Text about the rival that the player must beat in the last round.</summary>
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
