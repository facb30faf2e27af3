using LobbyMode = Fernwick.UILobbyMainPanel.LobbyMode;

namespace Fernwick;

/// <summary>Plays the whole game without a window, and touches each button once, to find errors.</summary>
public sealed class CuriousVisit(KeyValueStore store, TimeProvider clock, ulong seed = 1) : HeadlessVisit(store, clock, seed)
{
    const int MostSteps = 4000, MovesALevel = 4, QuietSteps = 4;
    const float Pause = 0.5f;

    /// <summary>Names of buttons that leave a screen, or close something that could still be looked at.
    /// These buttons are touched last, in random order.</summary>
    static readonly string[] _leaving =
        ["play", "join", "claim", "take", "next", "close", "playOn", "playOnAfterAll", "giveUp", "leave", "restart", "quit", "home"];

    readonly HashSet<string> _touched = [];
    int _levels;
    bool _hasLost, _triesToQuit = true;

    /// <summary>Classes of the icons at the fair that were touched.</summary>
    public HashSet<string> TouchedIcons { get; } = [];

    /// <summary>Touches things until this number of levels has begun and there is nothing new to touch. The first level is lost on purpose.</summary>
    public void Explore(int levels)
    {
        Opened += popup => _hasLost |= popup == PopupID.LevelFail;
        _levels = levels;
        _touched.Clear();
        for (int step = 0, quiet = 0; quiet < QuietSteps; step++)
        {
            if (step == MostSteps) throw Stuck();
            Wait(Pause);
            // Wait in real time for an answer of the cloud.
            if (ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(10);
            quiet = GoOn() ? 0 : quiet + 1;
        }
    }

    /// <summary>Takes one step. Returns false if there is nothing left to do.</summary>
    bool GoOn()
    {
        if (IsAimingBooster) UseBooster();
        else if (FindNew() is { } button) Touch(button);
        else if (IsOverlaid) World.Input.PressKey(Key.Escape);
        else if (Page == PageID.Intro) Enter();
        else if (UIManager.IsDimmerEnabled() || Page is not (PageID.NewLobby or PageID.InGame)) Step();
        else if (BehaviorTreeManager.I.IsShowing) Press(Key.Escape);
        else if (TopPopup is { } popup) Leave(popup);
        else if (Page == PageID.InGame) PlayOn();
        else if (IsAway) Press(Key.Escape);
        else if (_levels > 0 && Player.IsOverAllLevel()) _levels = 0;
        else if (_levels > 0 && Find("play") is { } play) Tap(play);
        else if (_triesToQuit)
        {
            _triesToQuit = false;
            Press(Key.Escape);
        }
        else return false;
        return true;
    }

    /// <summary>True on the merge board and in the arena.</summary>
    bool IsAway => World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.Mode is LobbyMode.Merge or LobbyMode.AllStarArena);

    /// <summary>True while a video or the shop outside of the game covers everything.</summary>
    bool IsOverlaid => UIManager.I.OverlayCanvas.Node.FindAll<UIButton>(false).Count > 0;

    // ---- new things

    Node? FindNew()
    {
        if (PageManager.I is null || Page == PageID.Intro || !IsOverlaid && UIManager.IsDimmerEnabled()) return null;
        // Don't touch the fair before all levels are played, nor a level before some moves are made: later there are more buttons.
        var isEarly = Page == PageID.InGame ? Level.State == InGameState.Play && Level.GoalManager.ElapsedMoveCount < MovesALevel / 2 : _levels > 0;
        if (isEarly && TopPopup is null && !IsOverlaid) return null;
        var screen = IsOverlaid ? UIManager.I.OverlayCanvas.Node : TopPopup is { } popup ? popup.Popup?.Node : World.Root;
        return screen?.FindAll<UIButton>(false)
            .Where(button => button.Interactable && IsInSight(button.Node) && !_touched.Contains(NameOf(button.Node)))
            .MinBy(button => _leaving.Contains(button.Node.Name) ? World.Random.Value : -1)?.Node;
    }

    bool IsInSight(Node node) => node.Rect is { } rect && new Box(0, 0, World.Screen.Size.X, World.Screen.Size.Y).Contains(rect.WorldBox.Center);

    /// <summary>Returns the path by which a touched button is remembered. Buttons that do the same have the same path.</summary>
    static string NameOf(Node node) => node.Parent is { } parent ? $"{NameOf(parent)}/{node.Name}" : $"{Popup}";

    void Touch(Node button)
    {
        _touched.Add(NameOf(button));
        if (button.Find<AUILobbyIcon>() is { } icon) TouchedIcons.Add(icon.GetType().Name);
        Tap(button);
    }

    // ---- known things

    /// <summary>Closes a popup, if possible without accepting its offer, so that there is more to see on the next day.</summary>
    void Leave(PopupData popup)
    {
        if (popup.PopupID == PopupID.NickName)
        {
            World.Input.Type("Clover");
            Wait(Pause);
            Tap("ok");
        }
        else if (popup.Popup is UIPrePlay && _levels > 0)
        {
            _levels--;
            Tap("play");
        }
        // Don't press Escape at a question: that means no, and the same question could come again for ever. `Answer` says yes.
        else if (popup.PopupID != PopupID.MsgConfirm) Press(Key.Escape);
        Wait(Pause);
        if (TopPopup == popup && !UIManager.IsDimmerEnabled()) Answer(popup);
    }

    void PlayOn()
    {
        if (Level.State != InGameState.Play)
        {
            if (Find(FindWayOn(goesHome: _levels == 0)) is not { } way) return;
            if (_levels > 0) _levels--;
            Tap(way);
        }
        else if (Level.GoalManager.ElapsedMoveCount < MovesALevel) TapBoard();
        else
        {
            if (_hasLost) Level.ResultEvaluator.ForceClear = true;
            else Level.GoalManager.SetMoveCount(1);
            TapBoard();
        }
    }

    bool IsAimingBooster => Page == PageID.InGame && TopPopup is null && !UIManager.IsDimmerEnabled()
        && Level is { State: InGameState.Play, InputController.InputMode: InGameInputMode.Booster };

    void UseBooster()
    {
        var middle = new Coord(4, 4);
        if (!Level.Logic.Boosters.CanRunBooster(middle)) Press(Key.Escape);
        else if (Level.Logic.Boosters.ReadyBoosterData is { highlightBoard: true })
            Tap(Level.CameraManager.Camera_Board.ToScreen(Level.Board.GetWorldPos(middle)));
        else Tap("use");
    }
}
