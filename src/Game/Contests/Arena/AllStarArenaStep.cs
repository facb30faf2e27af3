namespace Fernwick;

/// <summary>Shows the arena in the fair: invites to it, leads in and out, and shows the result at its end.</summary>
public sealed class AllStarArenaStep : AContestStep
{
    UIAllStarArenaFair _face = null!;

    /// <summary>Changes the fair to the arena (true), or back (false).</summary>
    Action<bool> _change = null!;

    static AllStarArenaStage Stage => AllStarArenaStandings.GetAllStarArenaStage(Player);
    static AllStarArenaMatching Matching => Global.ContestManager.AllStarArena;

    /// <summary>True if the player has just played the last round.</summary>
    bool _hasEndedLastRound;

    public bool IsRunning => Stage == AllStarArenaStage.Running;
    public bool HasResult => Stage == AllStarArenaStage.Over;

    bool IsInside => _face.Node.IsActive;

    /// <summary>True if the lobby opens inside the arena: after a round,
    /// and at the start of the game if the player was last in the arena today.</summary>
    public static bool OpensInside(bool isStart) => Global.Notes is { lastPlayedLevelCategoryID: LevelCategory.AllStarArena } notes
        && Stage == AllStarArenaStage.Running && (!isStart || notes.insideArenaDay == Calendar.Today);

    /// <summary>Notes whether the player is in the arena, for the next start of the game.</summary>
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
                yield return Introduce(Opens, ProcessStart, World.Root.Find<UIAllStarArenaIcon>());
                break;
            case AllStarArenaStage.Running when _hasEndedLastRound:
                yield return new(AnnouncementKind.Result, () => ProcessRunning(isLastRound: true));
                break;
            // Inside the arena, the result of each round has already shown the player's place.
            case AllStarArenaStage.Running when !IsInside && HasClimbed():
                yield return new(AnnouncementKind.Reminder, () => ProcessRunning());
                break;
        }
    }

    /// <summary>Leads into the arena, or shows the standings to players who are in it.</summary>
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
                yield return Wait.For(ProcessStart());
                break;
            default:
                yield return ShowParticipationEnded();
                break;
        }
    }

    /// <summary>Collects the trophies of the round that was just won.
    /// They fly to their counter, unless the player goes on to the next round.</summary>
    IEnumerator<Wait> ProcessLevelReward()
    {
        var (shown, added) = (Contests.allStarData.currentTrophy, 0);
        yield return ProtocolManager.I.Ask<Protocol_GetAllStarArenaLevelReward.ResponseParam>(ProtocolID.GetAllStarArenaLevelReward,
            new Protocol_GetAllStarArenaLevelReward.RequestParam(), response => added = response.addedTrophy);
        if (IsInside && Visit.Coming != Coming.Next) yield return Wait.For(_face.ProcessTrophies(shown, added));
    }

    IEnumerator<Wait> ProcessStart()
    {
        NoteNews();
        yield return Wait.For(Show(PopupID.AllStarArenaStart, new UIAllStarArenaStart.Param(entrance =>
        {
            _face.TransferBg(entrance);
            _change(true);
        })));
        if (Stage == AllStarArenaStage.Running) yield return Wait.For(ProcessRunning());
    }

    /// <summary>Fetches the standings, and shows them if the player has climbed or `isLastRound`.</summary>
    IEnumerator<Wait> ProcessRunning(bool isLastRound = false)
    {
        _hasEndedLastRound = false;
        if (!isLastRound && !HasClimbed())
        {
            Refresh(Matching);
            yield break;
        }
        if (IsCloudAway()) yield break;
        var isKnown = false;
        yield return Wait.For(Matching.Renew(nameof(AllStarArenaStep), isDone => isKnown = isDone));
        if (isKnown && Stage == AllStarArenaStage.Running && (isLastRound || HasClimbed()))
            yield return Wait.For(Show(PopupID.AllStarArenaLeaderBoard));
        LeaveWhenOver();
    }

    /// <summary>Called after the standings were shown: the arena may have ended meanwhile.</summary>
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

    /// <summary>Leads back to the fair.</summary>
    public void Leave() => Open(ProcessCurtain(false));

    /// <summary>Called inside the arena once it is over. Shows the result, or leads back to the fair if there is none.</summary>
    public void End()
    {
        if (HasResult) OnBtn();
        else Leave();
    }

    /// <summary>Begins the next round. If the arena is over, shows the result.</summary>
    public void Play()
    {
        if (Stage == AllStarArenaStage.Running) BeginRound();
        else OnBtn();
    }

    /// <summary>Opens the popup before the next round, or begins the round at once if the player has already begun one today without choosing
    /// anything in this popup. The popup always opens before the first round, and before a round after a lost try.</summary>
    public static void BeginRound() => PrePlay.ShowAllStarArenaPrePlay(goesOn: Player.AllStarArenaPlayData is { currRound: > 1 }
        && Player.GetUserPlayData(LevelCategory.AllStarArena).loseStreakCount == 0 && Global.Notes!.arenaCardPassedDay == Calendar.Today);

    public void OnPlayAuto(bool plays)
    {
        if (plays && !Player.AllStarArenaPlayData!.IsFinished()) Play();
        else Leave();
    }

    /// <summary>Says that the arena has ended, and resets it for the next one.</summary>
    public static Wait ShowParticipationEnded()
    {
        UIGeneral.Show("all_star_arena.popup.over.title", "all_star_arena.popup.over.desc", "common.button_ok", "icons/arena",
            topDimmerID: DimmerID);
        return Reset();
    }

    /// <summary>Resets the arena, so that the player can enter the next one.</summary>
    public static Wait Reset() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence,
        new Protocol_AllStarArenaProgressSequence.RequestParam { nextSeq = AllStarArenaSequence.None });

    /// <summary>True if this arena has not invited the player yet.</summary>
    public static bool IsNews => SeenUID(Global.Notes!) != Player.AllStarArenaPlayData!.UID;

    protected override void NoteNews() => Global.ChangeNotes(static notes => SeenUID(notes) = Player.AllStarArenaPlayData!.UID);

    /// <summary>The last arena that has invited the player. A locked arena, an open one, and one after the last main level have a note each, so that
    /// each of them invites the player once.</summary>
    static ref uint SeenUID(PlayerNotes notes)
    {
        if (Stage != AllStarArenaStage.Open) return ref notes.lastShowAllStarArenaStartLockedPopupUID;
        if (Player.IsOverAllLevel()) return ref notes.lastShowAllStarArenaStartPopupForLastMainLevelUID;
        return ref notes.lastShowAllStarArenaStartPopupUID;
    }

    /// <summary>True if the player has climbed several places since the standings were last shown, or has not seen them in this arena.</summary>
    static bool HasClimbed() => Contests.HasAllStarArenaCompetitors() && Global.Notes!.allStarArenaLastPopupShownRanking is var seen
        && (seen < 1 || seen - Player.CalculateAllStarArenaRanking() >= ConstDataManager.I.Data.maxRankingGap);
}
