namespace Fernwick;

/// <summary>Shows the league in the fair: invites to it, shows the table, and the result at its end.</summary>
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
            case ForestLeagueStage.Running when HasClimbed() && !IsCloudAway():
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

    /// <summary>Shows the result, and then invites to the next league if that has begun.
    /// Players who go on to a level join it with that level.</summary>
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

    /// <summary>The table, or an invitation to play for players who have no star yet.</summary>
    static PopupID Standings => Contests.IsForestLeagueClearFirstLevel() ? PopupID.ForestLeagueLeaderBoard : PopupID.ForestLeaguePlay;

    /// <summary>Shows the table. If the league has ended while the player looked at the table, the result follows.</summary>
    IEnumerator<Wait> ProcessTable(IEnumerator<Wait> table)
    {
        yield return Wait.For(table);
        if (Stage == ForestLeagueStage.Over) yield return Wait.For(ProcessResult(isAsked: true));
        if (Stage != ForestLeagueStage.Lapsed) yield break;
        yield return Reset();
        if (Stage == ForestLeagueStage.Closed) ShowClosed();
    }

    /// <summary>Lets players who were in the last league join this one with the level that they have just won,
    /// as soon as the cloud answers.</summary>
    IEnumerator<Wait> ProcessAutoAttend()
    {
        var isReady = false;
        yield return Matching.Prepare(FetchData.ForPlayer(nameof(ForestLeagueStep)), false, hasPlayers => isReady = hasPlayers);
        if (!isReady || Stage != ForestLeagueStage.Open) yield break;
        yield return UIForestLeagueStart.Enter();
    }

    /// <summary>Resets the league, so that the player can enter the next one.
    /// Does nothing offline, because the clock of this computer alone can't end a league.</summary>
    static Wait Reset() => !ContestManager.IsConnected ? Wait.NextFrame
        : ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ForestLeagueProgressSequence,
            new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.None });

    /// <summary>True if this league has not invited the player yet.</summary>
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

    /// <summary>True if the player has not seen the table of this league.</summary>
    static bool IsFirstLook => Global.Notes!.forestLeagueLastPopupShownRanking < 1;

    /// <summary>True if the player has climbed several places since the table was last shown, or has the first stars.</summary>
    static bool HasClimbed() => Contests.IsForestLeagueClearFirstLevel() && Global.Notes!.forestLeagueLastPopupShownRanking is var seen
        && (IsFirstLook || seen - Contests.CalculateForestLeagueRanking() >= ConstDataManager.I.Data.maxRankingGap);
}
