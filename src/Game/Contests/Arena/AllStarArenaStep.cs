namespace Fernwick;

/// The arena in the fair: it is offered, entered, left, and ends with its result.
public sealed class AllStarArenaStep : AContestStep
{
    UIArenaFair _face = null!;

    /// Into the arena, or back to the fair.
    Action<bool> _change = null!;

    static AllStarArenaStage Stage => AllStarArenaStandings.GetAllStarArenaStage(Player);
    static AllStarArenaMatching Matching => Global.ContestManager.AllStarArena;

    bool IsInside => _face.Node.IsActive;

    /// Who has just played in the arena comes back into it. So does who starts the game again, unless they had left it, or a new day greets.
    public static bool OpensInside(bool isStart) => Global.Notes is { lastPlayedLevelCategoryID: LevelCategory.ALLSTARARENA } notes
        && Stage == AllStarArenaStage.Running && (!isStart || notes.insideArenaDay == Calendar.Today);

    public static void NotePlace(bool isInside)
    {
        var day = isInside ? Calendar.Today : 0;
        if (Global.Notes is { } known && known.insideArenaDay != day) Global.ChangeNotes(notes => notes.insideArenaDay = day);
    }

    public void Init(UIArenaFair face, Action<bool> change)
    {
        (_face, _change) = (face, change);
        face.Init(this);
    }

    public override bool HasResult => Stage == AllStarArenaStage.Over;

    /// A window that only says no never comes by itself.
    public override bool IsOpen => base.IsOpen && Global.Player is { } player
        && AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Locked;

    /// Trophies of the last round.
    public override bool HasPrize => HasResult || Global.Player?.AllStarArenaPlayData is { remainObtainedStar: > 0 };

    public override IEnumerator<Wait> Process()
    {
        var hasWon = Player.AllStarArenaPlayData is { remainObtainedStar: > 0 };
        if (hasWon)
        {
            yield return Wait.For(ProcessLevelReward());
            if (IsInside) yield return Wait.For(ProcessElsewhere(Arrival));
        }
        if (Stage == AllStarArenaStage.Lapsed) yield return Reset();
        switch (Stage)
        {
            case AllStarArenaStage.Open when MayOfferAnother && IsNews:
                yield return Wait.For(ProcessStart(isAsked: false));
                break;
            case AllStarArenaStage.Running:
                var (isOver, isFirstLook) = (Player.AllStarArenaPlayData!.IsFinished(), Global.Notes!.allStarArenaLastPopupShownRanking < 1);
                var isOnTheWay = IsCrowded || Arrival.GoesOn || !Arrival.IsReturn || IsInside && !isOver && !isFirstLook;
                yield return Wait.For(ProcessRunning(isOnTheWay, isLastRound: hasWon && isOver));
                break;
            case AllStarArenaStage.Over when MayTellEnd<UIAllStarArenaIcon>():
                yield return Wait.For(ProcessResult(isAsked: false));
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
        if (IsInside && !IsCrowded) yield return Wait.For(_face.ProcessTrophies(shown, added));
    }

    IEnumerator<Wait> ProcessStart(bool isAsked)
    {
        if (isAsked) NoteNews();
        yield return Wait.For(Invite<UIAllStarArenaIcon>(PopupID.AllStarArenaStart, isAsked, new UIAllStarArenaStart.Param(entrance =>
        {
            _face.TransferBg(entrance);
            _change(true);
        })));
        if (Stage == AllStarArenaStage.Running) yield return Wait.For(ProcessRunning());
    }

    /// What comes by itself shows how the others stand now, not when the player was here last. Where others have spoken, it waits, and between two
    /// rounds: their results tell the place. After the last one it always comes.
    IEnumerator<Wait> ProcessRunning(bool waits = false, bool isLastRound = false)
    {
        if (waits || !isLastRound && !HasClimbed())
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
        && Player.GetUserPlayData(LevelCategory.ALLSTARARENA).loseStreakCount == 0 && Global.Notes!.arenaCardPassedDay == Calendar.Today);

    public void OnPlayAuto(bool plays)
    {
        if (plays && !Player.AllStarArenaPlayData!.IsFinished()) Play();
        else Leave();
    }

    /// It ended before the player came.
    public static Wait ShowParticipationEnded()
    {
        UIGeneral.Show("all_star_arena.popup.over.title", "all_star_arena.popup.over.desc", "common.button_ok", "icons/arena",
            topDimmerID: DIMMER_ID);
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
