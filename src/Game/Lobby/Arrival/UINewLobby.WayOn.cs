namespace Fernwick;

/// Leads the player to the next level or to the merge board, after everything that the fair has to show.
public sealed partial class UINewLobby
{
    /// Most frames to wait until it is known whether a lesson begins. Touches are blocked meanwhile.
    const int LessonFrames = 20;

    /// Seconds to read a bubble or a message in passing, before the next level's card covers it.
    const float SecondsToRead = 1.5f;

    /// Place to which the player wants to go, chosen on the last screen or since.
    WayOn _wayOn;

    /// The button that was touched while the fair took no touches. It is pressed as soon as everything is shown.
    UIButton? _touched;

    /// The routine that leads to the next level.
    Routine? _goingOn;

    bool IsOnWayToLevel => _wayOn is WayOn.Level or WayOn.Card;
    bool IsBetweenWagonLevels => IsOnWayToLevel && Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.GrandCarnival;

    /// True while contents are asked and shown, and while the player is led on.
    bool IsBusy => IsRunningProcessUpdateInfo || _goingOn is { IsRunning: true };

    /// True while touches have to wait, from the first sight of the fair on.
    bool IsHeldUp => UIManager.IsDimmerEnabled() && (IsBusy || _arrival == Arrival.Running && Where != Place.Elsewhere);

    /// True while a popup is just opening by itself: a touch was meant for the fair below it.
    static bool IsSurprised => PopupManager.I.GetStackCount() == 1
        && PopupManager.I.GetCurrPopupData() is { ComesByItself: true, Popup.IsTweening: true };

    /// True if the button opens this popup, which then needs no second opening.
    static bool LeadsTo(UIButton touched, PopupID? opened) => touched.Node.FindUp<AUILobbyIcon>() is { } icon && icon.Opens == opened;

    /// Called when the player no longer wants to go to the next level.
    void Stay()
    {
        if (IsOnWayToLevel) _wayOn = WayOn.Stay;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (PageManager.I.IsCurtainDrawn)
        {
            // The curtain hides the fair only on the way to the next level.
            if (Where != Place.Fair || BehaviorTreeManager.I is { IsShowing: true } || !IsBusy && !UIManager.IsDimmerEnabled())
                PageManager.I.LiftCurtain();
            else return;
        }
        if (!World.Input.WentDown || World.Pointer.Press.IsSecondTap) return;
        // A touch on a popup's X keeps the player at the fair. Look for it here, because some popups react only after they have shown everything.
        if (PopupManager.I.Node.FindAll<UIBtnCloseComponent>(false)
            .Exists(close => close.Node.Rect!.WorldBox.Contains(World.Input.PointerPosition))) Stay();
        if (!(PopupManager.I.GetStackCount() > 0 ? IsSurprised : IsHeldUp)) return;
        var touched = UISlidingParts.AtFinalPlaces(Node, () => World.Pointer.Find(World.Input.PointerPosition, Node.FindUp<Canvas>()))
            ?.Node.FindUp<UIButton>();
        // A touch beside all buttons changes nothing. Touches where "Next" was on the last screen don't choose the next level.
        if (touched is not { Interactable: true } || _menu.IsHere(touched) || IsFading && _mainPanel.IsWayToLevel(touched)
            || LeadsTo(touched, PopupManager.I.GetCurrPopupData()?.PopupID)) return;
        _touched = touched;
        // A touch while a popup opens may have been meant for the popup.
        if (PopupManager.I.GetStackCount() == 0) _visit.CountAsNext();
    }

    /// Reads where the player wants to go, as the last screen has noted it, and clears the note.
    void TakeWayOn()
    {
        (_wayOn, Global.TemporaryInfoManager.wayOn) = (Global.TemporaryInfoManager.wayOn, WayOn.Stay);
        _visit.Begin(HasPresent, IsOnWayToLevel);
    }

    void GoOn()
    {
        if (_wayOn == WayOn.MergeBoard) OpenMerge();
        else if (!AnswerTouch() && IsOnWayToLevel) _goingOn = StartRoutine(ProcessGoOn());
    }

    bool AnswerTouch()
    {
        var touched = _touched;
        _touched = null;
        if (!touched.Exists()) return false;
        touched.Press();
        return true;
    }

    /// Leads to the next level, unless a lesson begins or the player has gone elsewhere.
    IEnumerator<Wait> ProcessGoOn()
    {
        for (var i = 0; i < 3 || i < LessonFrames && UIManager.IsDimmerEnabled() || World.Input.IsPointerDown; i++) yield return Wait.NextFrame;
        for (var time = 0f; time < SecondsToRead && (ToastManager.I.IsShowing || Node.FindAll<UIBubble>(false).Count > 0); time += World.Clock.Delta)
            yield return Wait.NextFrame;
        if (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled() || TutorialManager.I is { IsRunning: true }
            || !IsOnWayToLevel || Global.Player is not { } player || !HasNext(player)) yield break;
        if (AnswerTouch()) yield break;
        if (Where == Place.Arena) GoToRound();
        else if (!IsBetweenWagonLevels) GoToLevel();
        else if (!BeginWagonLevel()) PopupManager.I.Push(PopupID.GrandCarnival);
    }

    /// True if the content of the last level has another level. After the end of the arena or the carnival, the main levels don't follow by
    /// themselves.
    bool HasNext(PlayerView player) => Global.Notes!.lastPlayedLevelCategoryID switch
    {
        LevelCategory.AllStarArena => Where == Place.Arena && AllStarArenaStandings.HasNextRound(player),
        LevelCategory.GrandCarnival => Where == Place.Fair && GrandCarnivalRules.IsGrandCarnivalPlaying(player),
        _ => Where == Place.Fair && !player.IsOverAllLevel(),
    };

    /// Begins the next level of the carnival. Returns false if there is none, or if the last win still waits for its coins.
    static bool BeginWagonLevel()
    {
        if (GrandCarnivalRules.HasWonLevel(Global.Player!) || LevelStarts.MakeNextWagonLevelInfo() is not { } next) return false;
        Global.StartInGame_Main(next, static _ => PrePlay.ShowGrandCarnivalPrePlay());
        return true;
    }

    void GoToRound()
    {
        if (_wayOn == WayOn.Card || !BeginRound()) PrePlay.ShowAllStarArenaPrePlay();
    }

    static bool BeginRound()
    {
        if (LevelStarts.MakeNextRoundInfo() is not { } next) return false;
        Global.StartInGame_Main(next, static _ => PrePlay.ShowAllStarArenaPrePlay());
        return true;
    }

    /// Begins the next level, or opens its card: see `BeginNext`. On a new day, the daily bonus comes first. `isTouched`: true if the player has
    /// touched the level's button.
    public void GoToLevel(bool isTouched = false)
    {
        if (_visit.Coming == Coming.NewDay && HasPresent)
        {
            StartRoutine(ProcessPresentFirst());
            return;
        }
        if (!BeginNext(isTouched)) PrePlay.ShowPrePlay(comesByItself: IsOnWayToLevel);
    }

    /// Begins the next level without its card, for players who go on from a win. Returns false if the card comes first.
    bool BeginNext(bool isTouched)
    {
        var isCardWanted = isTouched && Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster);
        if (_wayOn != WayOn.Level || isCardWanted || UIPrePlay.MakeStartWithoutCard() is not { } next) return false;
        Global.StartInGame_Main(next, _ =>
        {
            Stay();
            PrePlay.ShowPrePlay(replacePopup: PopupManager.I.GetStackCount() > 0);
        });
        return true;
    }

    /// Begins the next level from a popup that has opened by itself before that level. Returns false if the level's card comes first.
    bool GoOnFromWindow() => PopupManager.I.GetCurrPopupData() is { ComesByItself: true } && BeginNext(isTouched: false);

    IEnumerator<Wait> ProcessPresentFirst()
    {
        using (TopDimmer.I.Hold(ALobbyStep.DimmerID)) yield return Wait.For(ALobbyStep.Show(PopupID.DailyBonus));
        PrePlay.ShowPrePlay(comesByItself: true);
    }

    // ---- to the merge board

    public bool CanGoToMerge => Where != Place.Arena;

    /// Opens the merge board from any panel, once everything is shown.
    public void GoToMerge()
    {
        if (IsRunningProcessUpdateInfo) _wayOn = WayOn.MergeBoard;
        else OpenMerge();
    }

    void OpenMerge()
    {
        MovePanelWithFocus(PanelID.LobbyMain);
        _mainPanel.OnBtnChangeToMerge();
    }
}
