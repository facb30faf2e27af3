namespace Fernwick;

/// <summary>The fair with its levels, the merge board, and the arena: one of them is shown.</summary>
public sealed class UILobbyMainPanel : APanelUnit
{
    public enum LobbyMode { None = 0, Main = 1, Merge = 2, AllStarArena = 3 }

    const string SwitchModeDimmerID = "SwitchMode";

    UIMergeSystem _uIMergeSystem = null!;
    UISlidingParts _mainPanelUI = null!;
    UIEnterMergeModeIcon _enterMergeModeIcon = null!;
    UIThemeByDifficulty _themeByDifficulty = null!;
    UILobbySigns _signs = null!;
    AllStarArenaStep _arenaStep = null!;
    UIAllStarArenaFair _arenaFair = null!;
    UINewLobbyHotTime _hotTime = null!;
    Node _playButton = null!, _allClear = null!;

    public override PanelID PanelID => PanelID.LobbyMain;
    public LobbyMode Mode { get; private set; }
    public bool IsMergeMode() => Mode == LobbyMode.Merge;

    UINewLobby Page => (UINewLobby)Controller;

    /// <summary>Raised when `Mode` has changed. The new mode may still slide in.</summary>
    public event Action? ModeChanged;

    protected override void OnUIInit()
    {
        _uIMergeSystem.Init(() => OnSwitchMode(LobbyMode.Main));
        TopBar.I.EnergyCounter = _enterMergeModeIcon.Energy;
        TopBar.I.HotTimeBanner = _hotTime;
        _arenaStep.Init(_arenaFair, isIn => OnSwitchModeWithoutCameraTween(isIn ? LobbyMode.AllStarArena : LobbyMode.Main));
    }

    /// <summary>Players who were in the arena come back to it, unless a new version has brought levels: these are shown first.</summary>
    protected override void OnUIEnable()
    {
        var hasNewLevels = Global.TemporaryInfoManager.changedMaxLevel;
        Global.TemporaryInfoManager.changedMaxLevel = false;
        var isInside = !hasNewLevels && AllStarArenaStep.OpensInside(isStart: Mode == LobbyMode.None);
        OnSwitchModeWithoutCameraTween(isInside ? LobbyMode.AllStarArena : LobbyMode.Main);
    }

    protected override void OnEnable()
    {
        Global.MergePlay.IsMergeMode = IsMergeMode;
        EventManager.I?.Register<EventParam.CheatExecuted>(OnCheatExecuted);
        TellMode();
    }

    protected override void OnDisable()
    {
        Global.MergePlay.IsMergeMode = null;
        EventManager.I?.Deregister<EventParam.CheatExecuted>(OnCheatExecuted);
        LobbyState.I?.Mode = "";
    }

    /// <summary>Called after a command of the console. Numbers and icons change at once; popups open when the console is closed.</summary>
    void OnCheatExecuted(EventParam.CheatExecuted _)
    {
        if (Global.Player is { } player) SetInfo(player, isArriving: false);
        Page.ProcessUpdateInfo(afterLevel: true);
    }

    protected override void OnUIPanelGainFocus() => TellMode();
    protected override void OnUIOtherPanelGainFocus(PanelID focusedPanelID) => TellMode();

    /// <summary>Notes in `LobbyState` what is shown: the mode, or the panel beside the fair that has the focus.</summary>
    void TellMode() => LobbyState.I?.Mode = Mode switch
    {
        LobbyMode.Main when Page.GetFocusedPanelID() is not PanelID.LobbyMain and var other => $"{nameof(PanelID)}.{other}",
        LobbyMode.Merge => LobbyState.Merge,
        LobbyMode.AllStarArena => LobbyState.AllStarArena,
        _ => LobbyState.Main,
    };

    /// <summary>Updates all icons and buttons. Call this again when the player comes back to the fair:
    /// while it is hidden, `FindWithLevels` finds no icon.</summary>
    public void SetInfo(PlayerView player, bool isArriving)
    {
        _enterMergeModeIcon.UpdateInfo();
        _signs.SetInfo(player, isArriving);
        _arenaFair.SetInfo(player);
        var isOver = player.IsOverAllLevel();
        _playButton.Active = !isOver || AUILobbyIcon.FindWithLevels(player) is not null;
        _allClear.Active = !_playButton.Active;
        _themeByDifficulty.SetInfo(PrePlay.NextLevelName, isOver ? DisplayDifficultyType.Normal
            : LevelStarts.GetDisplayDifficulty(player.GetFileLevelGroupID(), player.GetFileLevel()));
    }

    protected override void OnUIPanelEndMove() => Page.ProcessWhatWaited();

    // ---- passing events on to the merge board

    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        if (IsMergeMode()) _uIMergeSystem.OnUILoseFocus();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (IsMergeMode()) _uIMergeSystem.OnUIRegainFocus();
    }

    protected override void OnUICover(PageID fromPageID)
    {
        if (IsMergeMode()) _uIMergeSystem.OnUICover();
    }

    protected override bool OnUIBtnEscape()
    {
        if (IsMergeMode() && _uIMergeSystem.CloseInfo()) return true;
        var isElsewhere = Mode != LobbyMode.Main;
        GoHome();
        return isElsewhere;
    }

    /// <summary>Leads from the merge board or the arena back to the fair.</summary>
    public void GoHome()
    {
        if (IsMergeMode()) _uIMergeSystem.OnBtnChangeToMain();
        else if (Mode == LobbyMode.AllStarArena) _arenaStep.Leave();
    }

    // ---- buttons

    public bool IsWayToLevel(UIButton button) => button.Node == _playButton;

    void OnBtnPlay() => Page.GoToLevel(isTouched: true);

    public void OnBtnChangeToMerge()
    {
        if (Global.Player?.IsOpenContents(ContentsOpenType.Merge) is true) OnSwitchMode(LobbyMode.Merge);
        else _enterMergeModeIcon.ShowModeless();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (IsMergeMode()) _uIMergeSystem.OnPlayAuto();
        else if (Mode == LobbyMode.AllStarArena) _arenaStep.OnPlayAuto(autoPlayData.playAllStarArena);
        else if (_signs.PressForAuto(autoPlayData)) return true;
        else if (World.Random.Value < 0.5f && Global.Player!.GetEnergy() > 0 && Global.Player.IsOpenContents(ContentsOpenType.Merge))
            OnBtnChangeToMerge();
        else if (_playButton.Active) Page.GoToLevel();
        return true;
    }

    // ---- changing the mode

    public void OnSwitchMode(LobbyMode mode)
    {
        if (mode != Mode) StartRoutine(ProcessSwitchMode(mode));
    }

    IEnumerator<Wait> ProcessSwitchMode(LobbyMode mode)
    {
        using var dimmer = TopDimmer.I.Hold(SwitchModeDimmerID);
        if (mode == LobbyMode.Merge)
        {
            Page.SlideBar(false);
            yield return _mainPanelUI.Slide(false);
            _mainPanelUI.Node.Active = false;
            SetMode(mode);
            IslandNewsStep.NoteCall();
            yield return Wait.For(_uIMergeSystem.ProcessEnable());
            if (TutorialManager.I.IsRunning) WaitCall.Call(WaitCall.ChangeMergeMode);
        }
        else
        {
            yield return Wait.For(_uIMergeSystem.ProcessDisable());
            _mainPanelUI.Node.Active = true;
            SetMode(mode);
            Page.SlideBar(true);
            yield return _mainPanelUI.Slide(true);
            if (TutorialManager.I.IsRunning) WaitCall.Call(WaitCall.ChangeMainMode);
        }
    }

    /// <summary>Changes the mode without animation, when the page is opened or comes back from under another one.</summary>
    public void OnSwitchModeWithoutCameraTween(LobbyMode mode)
    {
        if (mode == Mode) return;
        if (IsMergeMode() || mode == LobbyMode.Merge) _uIMergeSystem.EnableMergeUI(mode == LobbyMode.Merge);
        _mainPanelUI.Node.Active = mode == LobbyMode.Main;
        _arenaFair.Node.Active = mode == LobbyMode.AllStarArena;
        _mainPanelUI.Put(mode == LobbyMode.Main);
        Page.PutBar(mode == LobbyMode.Main);
        SetMode(mode);
    }

    /// <summary>Changes the mode, and gives this panel the focus, because only this panel has the button back to the fair. Panels can be swiped only
    /// at the fair: a finger on the merge board must not move them, nor lead out of the arena.</summary>
    void SetMode(LobbyMode mode)
    {
        Mode = mode;
        AllStarArenaStep.NotePlace(mode == LobbyMode.AllStarArena);
        PanelMovable = mode == LobbyMode.Main;
        Page.MovePanel_Directly(PanelID);
        TopBar.I.RewardTarget = mode switch
        {
            LobbyMode.AllStarArena => _arenaFair.PlayButton,
            LobbyMode.Merge => _uIMergeSystem.HomeButton,
            _ => _playButton,
        };
        TopBar.I.LetterTarget = mode == LobbyMode.Main ? Page.Inbox : null;
        TellMode();
        ModeChanged?.Invoke();
    }
}
