namespace Fernwick;

/// The fair, with the map, the inbox and the rankings beside it.
public sealed partial class UINewLobby : APanelController, IWayToMerge
{
    const string BGM_NAME = "bgm_common";

    UILobbyMainPanel _mainPanel = null!;
    UILobbyPanelMenu _menu = null!;
    UISlidingParts _bar = null!;

    /// What a swipe takes hold of.
    Node _touch = null!;

    internal Node Inbox => _menu.Inbox;

    public override PageID PageID => PageID.NewLobby;
    public override PanelID DefaultFocusedPanelID => PanelID.LobbyMain;

    protected override void OnUIInit()
    {
        _year = GameTimeManager.Now.Year;
        _mainPanel.ModeChanged += OnModeChanged;
        (LobbyState.I.GoOnInLevel, LobbyState.I.GoToLevel, LobbyState.I.GoOnFromWindow, LobbyState.I.BeginWagonLevel, LobbyState.I.BeginRound) =
            (Global.GoOnInLevel, () => GoToLevel(isTouched: true), GoOnFromWindow, BeginWagonLevel, BeginRound);
        OnChangeFocusedPanel += _ =>
        {
            ShowFare();
            // What was said there stays there.
            ToastManager.I.Clear();
        };
    }

    /// What is played takes lives, energy, or tickets for who has won all levels. The inbox stands below a counter of what lies in it.
    void ShowFare()
    {
        var isMerge = _mainPanel.IsMergeMode();
        var isForTickets = !isMerge && !IsInArena && Global.Player is { Record.NeedsLives: false } player && GetFocusedPanelID() switch
        {
            PanelID.LobbyInbox => true,
            PanelID.LobbyMain => AUILobbyIcon.FindWithLevels(player)?.LevelPrice == LevelFare.Ticket,
            _ => ShowTicket,
        };
        if ((ShowTicket, ShowEnergy) == (isForTickets, isMerge)) return;
        (ShowLife, ShowTicket, ShowEnergy, ShowOption) = (!isMerge && !isForTickets, isForTickets, isMerge, !isMerge);
        TopBar.I.UpdateInfo(this);
    }

    string BgmName => _mainPanel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena ? UIArenaFair.BgmName : BGM_NAME;

    protected override void OnUIEnable()
    {
        Global.PrintUserUID();
        OutGameManager.I.Enable();
        OutGameManager.I.PlayBgm(BgmName);
        (_isArriving, _hasMore, _touched, _isHasty) = (true, false, null, false);
        UpdateInfo();
        StartRoutine(ProcessDays());
    }

    /// The merge board and the arena have music of their own.
    void OnModeChanged()
    {
        var isMerge = _mainPanel.IsMergeMode();
        ShowFare();
        // The board finds out itself what is touched, where no screen is in the way.
        _touch.Active = !isMerge;
        if (isMerge) OutGameManager.I.StopBgm();
        else OutGameManager.I.PlayBgm(BgmName);
        UpdateInfo();
        _arrival.IsNewcomer = false;
        ToastManager.I.Clear();
        // The present of the day waits for who comes home from there, and so does what who was off to a level has not been told.
        if (_mainPanel.Mode != UILobbyMainPanel.LobbyMode.Main) _hasMore |= _arrival.IsBeforePresent || _arrival.GoesOn;
        ProcessWhatWaited();
    }

    /// The ways to the other panels: not while the player is on the merge board.
    public Wait SlideBar(bool isIn) => _bar.Slide(isIn);
    public void PutBar(bool isIn) => _bar.Put(isIn);

    protected override void OnUIDisable() => OutGameManager.I?.StopBgm();

    void UpdateInfo()
    {
        if (Global.Player is not { } player) return;
        _mainPanel.SetInfo(player, _isArriving);
        _menu.SetInfo();
        ShowFare();
        Episodes.UpdateEpisodeAlerts(player);
    }

    /// From the other panels back to the fair first.
    protected override bool OnUIBtnEscape()
    {
        if (GetFocusedPanelID() != PanelID.LobbyMain) GoHome();
        else PopupManager.I.Push(PopupID.OutGameQuitConfirm);
        return true;
    }

    void GoHome()
    {
        if (GetFocusedPanelID() != PanelID.LobbyMain) MovePanelWithFocus(PanelID.LobbyMain);
        else _mainPanel.GoHome();
    }

    /// The fair moves a little with the panels, what is near more than what is far.
    protected override void OnLateUpdate()
    {
        var panels = ScrollPosition * (Units.Count - 1) - _mainPanel.UnitIndex;
        OutGameManager.I?.Sway(panels / 2);
    }
}
