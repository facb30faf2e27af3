namespace Fernwick;

/// Where the player wants to go while the fair still comes in: that follows as soon as all is there.
public sealed partial class UINewLobby
{
    /// Frames in which it is looked up whether there is a lesson: that keeps the player's hands off the fair, too.
    const int LessonFrames = 20;

    /// Seconds in which a bubble or a passing message can be read before the next level's card lies over it.
    const float SecondsToRead = 1.5f;

    /// Touched while something was still coming in.
    UIButton? _touched;

    /// To the merge board; to the next level, for who has asked for it behind the last one.
    bool _goesToMerge, _goesToLevel;

    /// The next level is one of the carnival.
    bool _goesToWagon;

    /// The next level begins with its card: the player has asked for that.
    bool _wantsCard;

    Routine? _wayOn;

    /// From the first sight of the fair until all is there, the player's touches have to wait.
    bool IsHeldUp => UIManager.IsDimmerEnabled()
        && (IsRunningProcessUpdateInfo || _isArriving && IsInSight || _wayOn is { IsRunning: true });

    /// On the way to the next level, with nothing to see here.
    bool IsPassing => IsInSight && !IsInArena && BehaviorTreeManager.I is not { IsShowing: true }
        && (IsRunningProcessUpdateInfo || _wayOn is { IsRunning: true } || UIManager.IsDimmerEnabled());

    /// Something is just coming up by itself, or wants no answer and lets the fair shine through. The hand was on its way there already, and gets
    /// there afterwards.
    static bool IsSurprised => PopupManager.I.GetStackCount() == 1
        && PopupManager.I.GetCurrPopupData() is { ComesByItself: true, Popup: { } popup } && (popup.IsTweening || popup.HearsMargin);

    /// What has come by itself doesn't come a second time.
    static bool LeadsTo(UIButton touched, PopupID? opened) => touched.Node.FindUp<AUILobbyIcon>() is { } sign && sign.Opens == opened;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (PageManager.I.IsCurtainDrawn && !IsPassing) PageManager.I.LiftCurtain();
        if (!World.Input.WentDown) return;
        if (PageManager.I.IsCurtainDrawn) return;
        // Who closes with its X what has opened on the way stays at the fair. Some hear that only once they have shown all.
        _goesToLevel &= !PopupManager.I.Node.FindAll<UIBtnCloseComponent>(false)
            .Exists(close => close.Node.Rect!.WorldBox.Contains(World.Input.PointerPosition));
        if (!(PopupManager.I.GetStackCount() > 0 ? IsSurprised : IsHeldUp)) return;
        var touched = UISlidingParts.WhereTheyBelong(Node, () => World.Pointer.Find(World.Input.PointerPosition, Node.FindUp<Canvas>()))
            ?.Node.FindUp<UIButton>();
        // Who touches nothing has not changed their mind, and who hammers on the way out of a level has not chosen the next one.
        if (touched is not { Interactable: true } || _menu.IsHere(touched) || IsFading && _mainPanel.IsWayToLevel(touched)
            || LeadsTo(touched, PopupManager.I.GetCurrPopupData()?.PopupID)) return;
        _touched = touched;
        // A tap on the button of a window that is just coming up is meant for that.
        if (PopupManager.I.GetStackCount() == 0) _visit.TouchOn();
    }

    /// What the last screen has left about it: with that the arrival begins.
    void TakeWayOn()
    {
        var last = Global.TemporaryInfoManager;
        (_goesToMerge, _goesToLevel, _wantsCard) = (last.goesToMerge, last.goesOn, last.wantsCard);
        _goesToWagon = _goesToLevel && Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.GrandCarnival;
        _visit.Begin(HasPresent, _goesToLevel);
        last.goesToMerge = last.goesOn = last.wantsCard = false;
    }

    void GoOn()
    {
        if (_goesToMerge) OpenMerge();
        else if (!AnswerTouch() && _goesToLevel) _wayOn = StartRoutine(ProcessGoOn());
    }

    bool AnswerTouch()
    {
        var touched = _touched;
        _touched = null;
        if (!touched.Exists()) return false;
        touched.Press();
        return true;
    }

    /// Whoever wants the next level gets it, once the fair has said what it has to say, and unless it has something to teach.
    IEnumerator<Wait> ProcessGoOn()
    {
        for (var i = 0; i < 3 || i < LessonFrames && UIManager.IsDimmerEnabled() || World.Input.IsPointerDown; i++) yield return Wait.NextFrame;
        for (var time = 0f; time < SecondsToRead && (ToastManager.I.IsShowing || Node.FindAll<UIBubble>(false).Count > 0); time += World.Clock.Delta)
            yield return Wait.NextFrame;
        if (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled() || TutorialManager.I is { IsRunning: true } || !IsInSight
            || Global.Player is not { } player || !HasNext(player)) yield break;
        if (AnswerTouch()) yield break;
        if (IsInArena) GoToRound();
        else if (Global.Notes!.lastPlayedLevelCategoryID != LevelCategory.GrandCarnival) GoToLevel();
        else if (!BeginWagonLevel()) PopupManager.I.Push(PopupID.GrandCarnival);
    }

    /// Who comes out of a round wants the next one, and no level of the road if the arena has ended meanwhile. So it is at the carnival.
    bool HasNext(PlayerView player) => Global.Notes!.lastPlayedLevelCategoryID switch
    {
        LevelCategory.AllStarArena => IsInArena && AllStarArenaStandings.HasNextRound(player),
        LevelCategory.GrandCarnival => !IsInArena && GrandCarnivalRules.IsGrandCarnivalPlaying(player),
        _ => !IsInArena && !player.IsOverAllLevel(),
    };

    /// What was won in the last one has to be paid first.
    static bool BeginWagonLevel()
    {
        if (GrandCarnivalRules.HasWonLevel(Global.Player!) || LevelStarts.MakeNextWagonLevelInfo() is not { } next) return false;
        Global.StartInGame_Main(next, static _ => PrePlay.ShowGrandCarnivalPrePlay());
        return true;
    }

    void GoToRound()
    {
        if (_wantsCard || !BeginRound()) PrePlay.ShowAllStarArenaPrePlay();
    }

    static bool BeginRound()
    {
        if (LevelStarts.MakeNextRoundInfo() is not { } next) return false;
        Global.StartInGame_Main(next, static _ => PrePlay.ShowAllStarArenaPrePlay());
        return true;
    }

    /// Who goes on from a win finds the level begun, unless they have asked for its card, touch the level's button, or have just taken something. The
    /// card that comes stays, also when a tap still meant for the last screen falls beside it.
    public void GoToLevel(bool isTouched = false)
    {
        if (_visit.Coming == Coming.NewDay && HasPresent)
        {
            StartRoutine(ProcessPresentFirst());
            return;
        }
        if (!BeginNext(isTouched)) PrePlay.ShowPrePlay(comesByItself: _goesToLevel, goesOn: isTouched);
    }

    /// False if the level's card comes first.
    bool BeginNext(bool isTouched)
    {
        var isCardWanted = _wantsCard || isTouched && Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster);
        if (!_goesToLevel || isCardWanted || UIPrePlay.MakeStartWithoutCard() is not { } next) return false;
        Global.StartInGame_Main(next, _ =>
        {
            _goesToLevel = false;
            PrePlay.ShowPrePlay(replacePopup: PopupManager.I.GetStackCount() > 0);
        });
        return true;
    }

    /// What has come up on the way to the next level leads there, too.
    bool GoOnFromWindow() => PopupManager.I.GetCurrPopupData() is { ComesByItself: true } && BeginNext(isTouched: false);

    /// On a new day, its present comes before the first level.
    IEnumerator<Wait> ProcessPresentFirst()
    {
        using (TopDimmer.I.Hold(ALobbyStep.DimmerID)) yield return Wait.For(ALobbyStep.Show(PopupID.DailyBonus));
        PrePlay.ShowPrePlay(comesByItself: true);
    }

    // ---- to the merge board

    public bool CanGoToMerge => _mainPanel.Mode != UILobbyMainPanel.LobbyMode.AllStarArena;

    /// From whichever panel, once the fair has told its news.
    public void GoToMerge()
    {
        if (IsRunningProcessUpdateInfo) _goesToMerge = true;
        else OpenMerge();
    }

    void OpenMerge()
    {
        MovePanelWithFocus(PanelID.LobbyMain);
        _mainPanel.OnBtnChangeToMerge();
    }
}
