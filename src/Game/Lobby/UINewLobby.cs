namespace Fernwick;

/// <summary>The fair, with the map, the inbox and the rankings beside it.</summary>
public sealed partial class UINewLobby : APanelController, IWayToMerge
{
    const string FairBgmName = "bgm_common";

    UILobbyMainPanel _mainPanel = null!;
    UILobbyPanelMenu _menu = null!;
    UISlidingParts _bar = null!;

    /// <summary>The node that takes swipes from panel to panel.</summary>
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
            // Messages of the last panel don't belong to this one.
            ToastManager.I.Clear();
        };
    }

    /// <summary>Shows the counter of energy on the merge board, otherwise that of lives. Players who have won all levels see tickets in the inbox,
    /// and at the fair if the next levels cost tickets.</summary>
    void ShowFare()
    {
        var isMerge = _mainPanel.IsMergeMode();
        var isForTickets = !isMerge && Where != Place.Arena && Global.Player is { Record.NeedsLives: false } player && GetFocusedPanelID() switch
        {
            PanelID.LobbyInbox => true,
            PanelID.LobbyMain => AUILobbyIcon.FindWithLevels(player)?.LevelPrice == LevelFare.Ticket,
            _ => ShowTicket,
        };
        if ((ShowTicket, ShowEnergy) == (isForTickets, isMerge)) return;
        (ShowLife, ShowTicket, ShowEnergy, ShowOption) = (!isMerge && !isForTickets, isForTickets, isMerge, !isMerge);
        TopBar.I.UpdateInfo(this);
    }

    string BgmName => _mainPanel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena ? UIAllStarArenaFair.BgmName : FairBgmName;

    protected override void OnUIEnable()
    {
        Global.PrintUserUID();
        OutGameManager.I.Enable();
        OutGameManager.I.PlayBgm(BgmName);
        (_arrival, _touched) = (Arrival.Running, null);
        UpdateInfo();
        StartRoutine(ProcessDays());
    }

    /// <summary>Called when the player enters or leaves the merge board or the arena. Both have music of their own.</summary>
    void OnModeChanged()
    {
        var isMerge = _mainPanel.IsMergeMode();
        ShowFare();
        // Nodes in front of the merge board would take its touches.
        _touch.Active = !isMerge;
        if (isMerge) OutGameManager.I.StopBgm();
        else OutGameManager.I.PlayBgm(BgmName);
        UpdateInfo();
        ToastManager.I.Clear();
        // Show the rest when the player is back at the fair: the daily bonus, or what had to wait on the way to a level.
        if (Where != Place.Fair && _visit.Coming is Coming.NewDay or Coming.Next) _arrival = Arrival.Interrupted;
        if (_visit.Coming is Coming.NewDay or Coming.Title) _visit.Coming = Coming.Start;
        ProcessWhatWaited();
    }

    /// <summary>Slides the menu of the panels. It is hidden on the merge board.</summary>
    public Wait SlideBar(bool isIn) => _bar.Slide(isIn);
    public void PutBar(bool isIn) => _bar.Put(isIn);

    protected override void OnUIDisable() => OutGameManager.I?.StopBgm();

    void UpdateInfo()
    {
        if (Global.Player is not { } player) return;
        _mainPanel.SetInfo(player, isArriving: _arrival == Arrival.Running);
        _menu.SetInfo();
        ShowFare();
        Episodes.UpdateEpisodeAlerts(player);
    }

    /// <summary>Leads from other panels back to the fair. At the fair itself, asks whether to quit.</summary>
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

    /// <summary>Moves the fair a little with the panels, near things more than far ones.</summary>
    protected override void OnLateUpdate()
    {
        var panels = ScrollPosition * (Units.Count - 1) - _mainPanel.UnitIndex;
        OutGameManager.I?.Sway(panels / 2);
    }
}
