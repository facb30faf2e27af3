namespace Fernwick;

/// <summary>The race in the fair: invites to it, shows the track, and ends it on the podium.</summary>
public sealed class PonyRaceStep : AContestStep
{
    static PonyRaceStage Stage => PonyRaceStandings.GetPonyRaceStage(Player);
    static PonyRaceMatching Matching => Global.ContestManager.PonyRace;

    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is not null && Stage == PonyRaceStage.Running) Refresh(Matching);
        yield break;
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        switch (Stage)
        {
            case PonyRaceStage.Over when !IsCloudAway():
                yield return new(AnnouncementKind.Result, () => ProcessShowRace(isAsked: false));
                break;
            case PonyRaceStage.Open when IsNews:
                yield return Introduce(Opens, () => ProcessStart(isAsked: false), World.Root.Find<UIPonyRaceLobbyIcon>());
                break;
            case PonyRaceStage.Running when Contests.IsPonyRaceClearFirstLevel()
                && Contests.CalculatePonyRaceRanking() != Global.Notes!.ponyRaceLastShownRanking && !IsCloudAway():
                yield return new(AnnouncementKind.Reminder, static () => Show(PopupID.PonyRace));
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

    /// <summary>Shows the track, and then offers the next race at once, because only levels won after joining count for it. Players who go on to a
    /// level or have only just started the game get no offer. The new track stays closed: it would be the third window in a row.</summary>
    IEnumerator<Wait> ProcessShowRace(bool isAsked)
    {
        yield return Wait.For(ProcessShowStandings(Matching, PopupID.PonyRace, isAsked));
        if (Stage == PonyRaceStage.Open && IsNews && (isAsked || MayOfferNext))
            yield return Wait.For(Invite(PopupID.PonyRacePlay, isAsked: false));
    }

    IEnumerator<Wait> ProcessStart(bool isAsked)
    {
        yield return Wait.For(Invite(PopupID.PonyRacePlay, isAsked));
        if (Stage == PonyRaceStage.Running && (isAsked || Visit.Coming != Coming.Next)) yield return Wait.For(Show(PopupID.PonyRace));
    }

    /// <summary>True if the next race was not offered yet.</summary>
    static bool IsNews => Global.Notes!.ponyRaceLastAccumulatedAttendCountForAction != Contests.ponyRaceData.accumulatedAttendedCount;

    protected override void NoteNews() => Global.ChangeNotes(static notes =>
        notes.ponyRaceLastAccumulatedAttendCountForAction = Contests.ponyRaceData.accumulatedAttendedCount);
}
