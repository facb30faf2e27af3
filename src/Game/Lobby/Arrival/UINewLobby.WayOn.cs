namespace Fernwick;

/// <summary>Leads the player to the next level or to the merge board, after everything that the fair has to show.</summary>
public sealed partial class UINewLobby
{
    /// <summary>Most frames to wait until it is known whether a lesson begins. Touches are blocked meanwhile.</summary>
    const int LessonFrames = 20;

    /// <summary>Seconds to read a bubble or a message in passing, before the next level's card covers it.</summary>
    const float SecondsToRead = 1.5f;

    /// <summary>Place to which the player wants to go, chosen on the last screen or since.</summary>
    WayOn _wayOn;

    /// <summary>The button that was touched while the fair took no touches. It is pressed as soon as everything is shown.</summary>
    UIButton? _touched;

    /// <summary>The routine that leads to the next level.</summary>
    Routine? _goingOn;

    bool IsOnWayToLevel => _wayOn is WayOn.Level or WayOn.Card;
    bool IsBetweenWagonLevels => IsOnWayToLevel && Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.GrandCarnival;

    /// <summary>True while contents are asked and shown, and while the player is led on.</summary>
    bool IsBusy => IsRunningProcessUpdateInfo || _goingOn is { IsRunning: true };

    /// <summary>True while touches have to wait, from the first sight of the fair on.</summary>
    bool IsHeldUp => UIManager.IsDimmerEnabled() && (IsBusy || _arrival == Arrival.Running && Where != Place.Elsewhere);

    /// <summary>True while a popup is just opening by itself: a touch was meant for the fair below it.</summary>
    static bool IsSurprised => PopupManager.I.GetStackCount() == 1
        && PopupManager.I.GetCurrPopupData() is { ComesByItself: true, Popup.IsTweening: true };

    /// <summary>True if the button opens this popup, which then needs no second opening.</summary>
    static bool LeadsTo(UIButton touched, PopupID? opened) => touched.Node.FindUp<AUILobbyIcon>() is { } icon && icon.Opens == opened;

    /// <summary>Called when the player no longer wants to go to the next level.</summary>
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

    /// <summary>Reads where the player wants to go, as the last screen has noted it, and clears the note.</summary>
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

    /// <summary>Leads to the next level, unless a lesson begins or the player has gone elsewhere.</summary>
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

    /// <summary>True if the content of the last level has another level. After the end of the arena or the carnival, the main levels don't follow by
    /// themselves.</summary>
    bool HasNext(PlayerView player) => Global.Notes!.lastPlayedLevelCategoryID switch
    {
        LevelCategory.AllStarArena => Where == Place.Arena && AllStarArenaStandings.HasNextRound(player),
        LevelCategory.GrandCarnival => Where == Place.Fair && GrandCarnivalRules.IsGrandCarnivalPlaying(player),
        _ => Where == Place.Fair && !player.IsOverAllLevel(),
    };

    /// <summary>Begins the next level of the carnival. Returns false if there is none, or if the last win still waits for its coins.</summary>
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

    /// <summary>Begins the next level, or opens its card: see `BeginNext`. On a new day, the daily bonus comes first. `isTouched`: true if the player
    /// has touched the level's button.</summary>
    public void GoToLevel(bool isTouched = false)
    {
        if (_visit.Coming == Coming.NewDay && HasPresent)
        {
            StartRoutine(ProcessPresentFirst());
            return;
        }
        if (!BeginNext(isTouched)) PrePlay.ShowPrePlay(comesByItself: IsOnWayToLevel);
    }

    /// <summary>Begins the next level without its card, for players who go on from a win. Returns false if the card comes first.</summary>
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

    /// <summary>Begins the next level from a popup that has opened by itself before that level.
    /// Returns false if the level's card comes first.</summary>
    bool GoOnFromWindow() => PopupManager.I.GetCurrPopupData() is { ComesByItself: true } && BeginNext(isTouched: false);

    IEnumerator<Wait> ProcessPresentFirst()
    {
        using (TopDimmer.I.Hold(ALobbyStep.DimmerID)) yield return Wait.For(ALobbyStep.Show(PopupID.DailyBonus));
        PrePlay.ShowPrePlay(comesByItself: true);
    }

    // ---- to the merge board

    public bool CanGoToMerge => Where != Place.Arena;

    /// <summary>Opens the merge board from any panel, once everything is shown.</summary>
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
