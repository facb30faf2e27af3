namespace Fernwick;

/// The league in the fair: it is offered, goes on, and ends with its result.
public sealed class ForestLeagueStep : AContestStep
{
    static ForestLeagueStage Stage => ForestLeagueStandings.GetForestLeagueStage(Player);
    static ForestLeagueMatching Matching => Global.ContestManager.ForestLeague;

    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is null) yield break;
        if (Stage == ForestLeagueStage.Lapsed) yield return Reset();
        if (Stage == ForestLeagueStage.Running) Refresh(Matching);
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        switch (Stage)
        {
            case ForestLeagueStage.Over when !IsCloudAway():
                yield return new(AnnouncementKind.Result, () => ProcessResult(isAsked: false));
                break;
            case ForestLeagueStage.Open when Contests.IsRequestedLeagueForAutoAttend():
                if (!IsCloudAway()) yield return HandOver(() => Wait.For(ProcessAutoAttend()));
                break;
            case ForestLeagueStage.Open when !Contests.forestLeagueData.IsAttended() && IsNews:
                yield return Introduce(Opens, () => ProcessStart(isAsked: false), World.Root.Find<UIForestLeagueLobbyIcon>());
                break;
            case ForestLeagueStage.Running when HasClimbed():
                yield return new(AnnouncementKind.Reminder, () => ProcessTable(Show(PopupID.ForestLeagueLeaderBoard)));
                break;
        }
    }

    protected override IEnumerator<Wait> ProcessOpen()
    {
        if (Stage == ForestLeagueStage.Lapsed) yield return Reset();
        switch (Stage)
        {
            case ForestLeagueStage.Open:
                yield return Wait.For(ProcessStart(isAsked: true));
                break;
            case ForestLeagueStage.Running:
                yield return Wait.For(ProcessTable(ProcessShowStandings(Matching, Standings)));
                break;
            case ForestLeagueStage.Over:
                yield return Wait.For(ProcessResult(isAsked: true));
                break;
            default:
                ShowClosed();
                break;
        }
    }

    /// Who has taken the prize is asked into the next league, if that has begun. Who is off to a level takes part with it anyway.
    IEnumerator<Wait> ProcessResult(bool isAsked)
    {
        yield return Wait.For(ProcessShowStandings(Matching, PopupID.ForestLeagueResult, isAsked));
        if (Stage == ForestLeagueStage.Open && !Contests.IsRequestedLeagueForAutoAttend() && (isAsked || MayOfferNext))
            yield return Wait.For(ProcessStart(isAsked));
    }

    public static void ShowClosed() =>
        ShowClosed("league.closed_title", "league.closed_desc", "icons/league", PlayerRecord.ContestData.GetNextForestLeagueStart);

    IEnumerator<Wait> ProcessStart(bool isAsked)
    {
        yield return Wait.For(Invite(PopupID.ForestLeagueStart, isAsked));
        if (Stage != ForestLeagueStage.Running) yield break;
        if (isAsked || Visit.Coming != Coming.Next) yield return Wait.For(ProcessTable(Show(Standings)));
    }

    /// Who has nothing won yet is invited to play instead.
    static PopupID Standings => Contests.IsForestLeagueClearFirstLevel() ? PopupID.ForestLeagueLeaderBoard : PopupID.ForestLeaguePlay;

    /// The league may end while the player looks at its table. Then the table closes, and the result follows.
    IEnumerator<Wait> ProcessTable(IEnumerator<Wait> table)
    {
        yield return Wait.For(table);
        if (Stage == ForestLeagueStage.Over) yield return Wait.For(ProcessResult(isAsked: true));
        if (Stage != ForestLeagueStage.Lapsed) yield break;
        yield return Reset();
        if (Stage == ForestLeagueStage.Closed) ShowClosed();
    }

    /// Players who have taken part before do so again with the level that was just won, as soon as the cloud answers.
    IEnumerator<Wait> ProcessAutoAttend()
    {
        var isReady = false;
        yield return Matching.Prepare(FetchData.ForPlayer(nameof(ForestLeagueStep)), false, hasPlayers => isReady = hasPlayers);
        if (!isReady || Stage != ForestLeagueStage.Open) yield break;
        yield return UIForestLeagueStart.Enter(isAutoAttended: true);
    }

    /// A computer's clock alone ends no league.
    static Wait Reset() => !ContestManager.IsConnected ? Wait.NextFrame
        : ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ForestLeagueProgressSequence,
            new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.None });

    /// Each league is offered once by itself.
    static bool IsNews => Global.Notes!.forestLeagueLastExperiencedLeagueEndTicks != EndTicks;

    protected override void NoteNews() => Global.ChangeNotes(static notes => notes.forestLeagueLastExperiencedLeagueEndTicks = EndTicks);

    static long EndTicks
    {
        get
        {
            PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
            return end.Ticks;
        }
    }

    /// The way up from the last place wants to be seen on the day it was made.
    static bool IsFirstLook => Global.Notes!.forestLeagueLastPopupShownRanking < 1;

    /// Far enough to be shown by itself. The first points always are.
    static bool HasClimbed() => Contests.IsForestLeagueClearFirstLevel() && Global.Notes!.forestLeagueLastPopupShownRanking is var seen
        && (IsFirstLook || seen - Contests.CalculateForestLeagueRanking() >= ConstDataManager.I.Data.maxRankingGap);
}
