namespace Fernwick;

/// The arena in the fair: it is offered, entered, left, and ends with its result.
public sealed class AllStarArenaStep : AContestStep
{
    UIAllStarArenaFair _face = null!;

    /// Into the arena, or back to the fair.
    Action<bool> _change = null!;

    static AllStarArenaStage Stage => AllStarArenaStandings.GetAllStarArenaStage(Player);
    static AllStarArenaMatching Matching => Global.ContestManager.AllStarArena;

    /// The arrival follows the last round of the run.
    bool _hasEndedLastRound;

    public bool HasResult => Stage == AllStarArenaStage.Over;

    bool IsInside => _face.Node.IsActive;

    /// Who has just played in the arena comes back into it. So does who starts the game again, unless they had left it, or a new day greets.
    public static bool OpensInside(bool isStart) => Global.Notes is { lastPlayedLevelCategoryID: LevelCategory.AllStarArena } notes
        && Stage == AllStarArenaStage.Running && (!isStart || notes.insideArenaDay == Calendar.Today);

    public static void NotePlace(bool isInside)
    {
        var day = isInside ? Calendar.Today : 0;
        if (Global.Notes is { } known && known.insideArenaDay != day) Global.ChangeNotes(notes => notes.insideArenaDay = day);
    }

    public void Init(UIAllStarArenaFair face, Action<bool> change)
    {
        (_face, _change) = (face, change);
        face.Init(this);
    }

    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is not { AllStarArenaPlayData: { } run }) yield break;
        _hasEndedLastRound = run.remainObtainedStar > 0 && run.IsFinished();
        if (run.remainObtainedStar > 0) yield return Wait.For(ProcessLevelReward());
        if (Stage == AllStarArenaStage.Lapsed) yield return Reset();
        if (Stage == AllStarArenaStage.Running) Refresh(Matching);
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        switch (Stage)
        {
            case AllStarArenaStage.Over when !IsCloudAway():
                yield return new(AnnouncementKind.Result, () => ProcessResult(isAsked: false));
                break;
            case AllStarArenaStage.Open when IsNews:
                yield return Introduce(Opens, () => ProcessStart(isAsked: false), World.Root.Find<UIAllStarArenaIcon>());
                break;
            case AllStarArenaStage.Running when _hasEndedLastRound:
                yield return new(AnnouncementKind.Result, () => ProcessRunning(isLastRound: true));
                break;
            // Between two rounds, the result of each tells the place.
            case AllStarArenaStage.Running when !IsInside && HasClimbed():
                yield return new(AnnouncementKind.Reminder, () => ProcessRunning());
                break;
        }
    }

    /// The sign leads into the arena, and there to the others.
    protected override IEnumerator<Wait> ProcessOpen()
    {
        switch (Stage)
        {
            case AllStarArenaStage.Running when IsInside:
                yield return Wait.For(ProcessShowStandings(Matching, PopupID.AllStarArenaLeaderBoard));
                LeaveWhenOver();
                break;
            case AllStarArenaStage.Running:
                yield return Wait.For(ProcessCurtain(true));
                yield return Wait.For(ProcessRunning());
                break;
            case AllStarArenaStage.Over:
                yield return Wait.For(ProcessResult(isAsked: true));
                break;
            case AllStarArenaStage.Open or AllStarArenaStage.Locked:
                yield return Wait.For(ProcessStart(isAsked: true));
                break;
            default:
                yield return ShowParticipationEnded();
                break;
        }
    }

    /// What the last round has brought. Who is off to the next one doesn't wait until it has flown there.
    IEnumerator<Wait> ProcessLevelReward()
    {
        var (shown, added) = (Contests.allStarData.currentTrophy, 0);
        yield return ProtocolManager.I.Ask<Protocol_GetAllStarArenaLevelReward.ResponseParam>(ProtocolID.GetAllStarArenaLevelReward,
            new Protocol_GetAllStarArenaLevelReward.RequestParam(), response => added = response.addedTrophy);
        if (IsInside && Visit.Coming != Coming.Next) yield return Wait.For(_face.ProcessTrophies(shown, added));
    }

    IEnumerator<Wait> ProcessStart(bool isAsked)
    {
        if (isAsked) NoteNews();
        yield return Wait.For(Invite(PopupID.AllStarArenaStart, isAsked, new UIAllStarArenaStart.Param(entrance =>
        {
            _face.TransferBg(entrance);
            _change(true);
        })));
        if (Stage == AllStarArenaStage.Running) yield return Wait.For(ProcessRunning());
    }

    /// Shows the table if the player has climbed, with the standings of this moment. After the last round it always comes.
    IEnumerator<Wait> ProcessRunning(bool isLastRound = false)
    {
        _hasEndedLastRound = false;
        if (!isLastRound && !HasClimbed())
        {
            Refresh(Matching);
            yield break;
        }
        if (IsCloudAway()) yield break;
        yield return Matching.Prepare(FetchData.ForPlayer(nameof(AllStarArenaStep)), moreUser: true);
        var isKnown = false;
        yield return Matching.Fetch(FetchData.ForPlayer(nameof(AllStarArenaStep)), isDone => isKnown = isDone);
        if (isKnown && Stage == AllStarArenaStage.Running && (isLastRound || HasClimbed()))
            yield return Wait.For(Show(PopupID.AllStarArenaLeaderBoard));
        LeaveWhenOver();
    }

    /// It may have ended while the player looked at the others.
    void LeaveWhenOver()
    {
        if (IsInside && Stage != AllStarArenaStage.Running) _change(false);
    }

    IEnumerator<Wait> ProcessResult(bool isAsked)
    {
        yield return Wait.For(ProcessShowStandings(Matching, PopupID.AllStarArenaLeaderBoard, isAsked));
        if (IsInside) _change(false);
    }

    IEnumerator<Wait> ProcessCurtain(bool isIn) => Show(PopupID.AllStarArenaIntro, new UIAllStarArenaIntro.Param(() => _change(isIn)));

    /// Back to the fair.
    public void Leave() => Open(ProcessCurtain(false));

    /// The next round, as long as there is time for it.
    public void Play()
    {
        if (Stage == AllStarArenaStage.Running) BeginRound();
        else OnBtn();
    }

    /// Behind a won round its card comes only to those who make use of it: whoever has passed it by on the same day finds the next one begun. After a
    /// lost try it always comes.
    public static void BeginRound() => PrePlay.ShowAllStarArenaPrePlay(goesOn: Player.AllStarArenaPlayData is { currRound: > 1 }
        && Player.GetUserPlayData(LevelCategory.AllStarArena).loseStreakCount == 0 && Global.Notes!.arenaCardPassedDay == Calendar.Today);

    public void OnPlayAuto(bool plays)
    {
        if (plays && !Player.AllStarArenaPlayData!.IsFinished()) Play();
        else Leave();
    }

    /// It ended before the player came.
    public static Wait ShowParticipationEnded()
    {
        UIGeneral.Show("all_star_arena.popup.over.title", "all_star_arena.popup.over.desc", "common.button_ok", "icons/arena",
            topDimmerID: DimmerID);
        return Reset();
    }

    /// Makes room for the next arena.
    public static Wait Reset() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence,
        new Protocol_AllStarArenaProgressSequence.RequestParam { nextSeq = AllStarArenaSequence.None });

    /// Each arena says once by itself that the player may come in.
    public static bool IsNews => SeenUID(Global.Notes!) != Player.AllStarArenaPlayData!.UID;

    protected override void NoteNews() => Global.ChangeNotes(static notes => SeenUID(notes) = Player.AllStarArenaPlayData!.UID);

    static ref uint SeenUID(PlayerNotes notes) =>
        ref Stage == AllStarArenaStage.Open ? ref notes.lastShowAllStarArenaStartPopupUID : ref notes.lastShowAllStarArenaStartLockedPopupUID;

    /// Far enough to be shown by itself. The first place always is.
    static bool HasClimbed() => Contests.HasAllStarArenaCompetitors() && Global.Notes!.allStarArenaLastPopupShownRanking is var seen
        && (seen < 1 || seen - Player.CalculateAllStarArenaRanking() >= ConstDataManager.I.Data.maxRankingGap);
}
