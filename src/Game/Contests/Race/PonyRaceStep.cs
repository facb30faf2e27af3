namespace Fernwick;

/// The race in the fair: invites to it, shows the track, and ends it on the podium.
public sealed class PonyRaceStep : AContestStep
{
    static PonyRaceStage Stage => PonyRaceStandings.GetPonyRaceStage(Player);
    static PonyRaceMatching Matching => Global.ContestManager.PonyRace;

    public override bool HasResult => Stage == PonyRaceStage.Over;

    public override IEnumerator<Wait> Process()
    {
        switch (Stage)
        {
            case PonyRaceStage.Open when MayOfferAnother && IsNews:
                yield return Wait.For(ProcessStart(isAsked: false));
                break;
            case PonyRaceStage.Running:
                Refresh(Matching);
                if (Arrival.IsReturn && MayInvite && Contests.IsPonyRaceClearFirstLevel()
                    && Contests.CalculatePonyRaceRanking() != Global.Notes!.ponyRaceLastShownRanking)
                    yield return Wait.For(Show(PopupID.PonyRace));
                break;
            case PonyRaceStage.Over when MayTellEnd<UIPonyRaceLobbyIcon>():
                yield return Wait.For(ProcessShowRace(isAsked: false));
                break;
        }
    }

    protected override IEnumerator<Wait> ProcessOpen()
    {
        switch (Stage)
        {
            case PonyRaceStage.Open:
                yield return Wait.For(ProcessStart(isAsked: true));
                break;
            case PonyRaceStage.Running or PonyRaceStage.Over:
                yield return Wait.For(ProcessShowRace(isAsked: true));
                break;
            default:
                ShowClosed();
                break;
        }
    }

    public static void ShowClosed() =>
        ShowClosed("pony_race.closed_title", "pony_race.closed_desc", "icons/pony_race", PlayerRecord.ContestData.GetNextPonyRaceStart);

    /// Shows the track, and then offers the next race, because a level played before that would not count for it. Not offered to players who go on to
    /// a level or have only just started the game.
    IEnumerator<Wait> ProcessShowRace(bool isAsked)
    {
        yield return Wait.For(ProcessShowStandings(Matching, PopupID.PonyRace, isAsked));
        if (Stage == PonyRaceStage.Open && IsNews && (isAsked || MayOfferNext)) yield return Wait.For(ProcessStart(isAsked: false));
    }

    IEnumerator<Wait> ProcessStart(bool isAsked)
    {
        yield return Wait.For(Invite<UIPonyRaceLobbyIcon>(PopupID.PonyRacePlay, isAsked));
        if (Stage == PonyRaceStage.Running && (isAsked || !Arrival.GoesOn)) yield return Wait.For(Show(PopupID.PonyRace));
    }

    /// True if the next race was not offered yet.
    static bool IsNews => Global.Notes!.ponyRaceLastAccumulatedAttendCountForAction != Contests.ponyRaceData.accumulatedAttendedCount;

    protected override void NoteNews() => Global.ChangeNotes(static notes =>
        notes.ponyRaceLastAccumulatedAttendCountForAction = Contests.ponyRaceData.accumulatedAttendedCount);
}
