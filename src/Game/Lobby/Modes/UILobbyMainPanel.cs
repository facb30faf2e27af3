namespace Fernwick;

/// The fair with its levels, and the merge board: one of the two is shown.
public sealed class UILobbyMainPanel : APanelUnit
{
    public enum LobbyMode { None = 0, Main = 1, Merge = 2 }

    const string SWITCH_MODE_DIMMER_ID = "SwitchMode";

    UIMergeSystem _uIMergeSystem = null!;
    UISlidingParts _mainPanelUI = null!;
    UIEnterMergeModeIcon _enterMergeModeIcon = null!;
    UIThemeByDifficulty _themeByDifficulty = null!;
    UILobbySigns _signs = null!;
    Node _playButton = null!, _allClear = null!;

    public override PanelID PanelID => PanelID.LobbyMain;
    public LobbyMode Mode { get; private set; }
    public bool IsMergeMode() => Mode == LobbyMode.Merge;

    UINewLobby Page => (UINewLobby)Controller;

    /// The other face begins to show.
    public event Action? ModeChanged;

    protected override void OnUIInit() => _uIMergeSystem.Init(() => OnSwitchMode(LobbyMode.Main));

    protected override void OnUIEnable()
    {
        TopBar.I.RewardTarget = _playButton;
        OnSwitchModeWithoutCameraTween(LobbyMode.Main);
    }

    protected override void OnEnable()
    {
        Global.MergeSystemLocalLogic.IsMergeMode = IsMergeMode;
        TellMode();
    }

    protected override void OnDisable()
    {
        Global.MergeSystemLocalLogic.IsMergeMode = null;
        CustomStateManager.I?.Clear();
    }

    void TellMode()
    {
        CustomStateManager.I?.Clear();
        CustomStateManager.I?.AddState(IsMergeMode() ? CustomStateManager.ID.MERGE_MODE : CustomStateManager.ID.MAIN_MODE);
    }

    public void SetInfo(ServerUserInfo player)
    {
        var isOver = player.IsOverAllLevel();
        (_playButton.Active, _allClear.Active) = (!isOver, isOver);
        _enterMergeModeIcon.UpdateInfo();
        _signs.SetInfo(player);
        if (!isOver) _themeByDifficulty.SetInfo(player.Level, DataManager.I.GetTryDifficultySequenceData(player.GetFileLevelGroupID(), player.GetFileLevel())?.displayDifficultyType ?? DisplayDifficultyType.Normal);
    }

    // ---- the merge board hears what the panel hears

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
        if (IsMergeMode()) _uIMergeSystem.OnBtnChangeToMain();
        return IsMergeMode();
    }

    // ---- buttons

    void OnBtnPlay() => MainAssetCommon.ShowPrePlay();

    void OnBtnChangeToMerge()
    {
        if (Global.ServerUserInfo?.IsOpenContents(ContentsOpenType.Merge) is true) OnSwitchMode(LobbyMode.Merge);
        else _enterMergeModeIcon.ShowModeless();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (IsMergeMode()) _uIMergeSystem.OnPlayAuto();
        else if (_playButton.Active) OnBtnPlay();
        return true;
    }

    // ---- from one face to the other

    public void OnSwitchMode(LobbyMode mode)
    {
        if (mode != Mode) StartRoutine(ProcessSwitchMode(mode));
    }

    IEnumerator<Wait> ProcessSwitchMode(LobbyMode mode)
    {
        using var dimmer = TopDimmer.I.Hold(SWITCH_MODE_DIMMER_ID);
        if (mode == LobbyMode.Merge)
        {
            Page.SlideBar(false);
            yield return _mainPanelUI.Slide(false);
            _mainPanelUI.Node.Active = false;
            SetMode(mode);
            yield return Wait.For(_uIMergeSystem.ProcessEnable());
        }
        else
        {
            yield return Wait.For(_uIMergeSystem.ProcessDisable());
            _mainPanelUI.Node.Active = true;
            SetMode(mode);
            Page.SlideBar(true);
            yield return _mainPanelUI.Slide(true);
        }
    }

    /// When the page is opened, or comes back from under another one.
    public void OnSwitchModeWithoutCameraTween(LobbyMode mode)
    {
        if (mode == Mode) return;
        if (IsMergeMode() || mode == LobbyMode.Merge) _uIMergeSystem.EnableMergeUI(mode == LobbyMode.Merge);
        _mainPanelUI.Node.Active = mode == LobbyMode.Main;
        _mainPanelUI.Put(mode == LobbyMode.Main);
        Page.PutBar(mode == LobbyMode.Main);
        SetMode(mode);
    }

    /// A finger on the board must not move the panels.
    void SetMode(LobbyMode mode)
    {
        Mode = mode;
        PanelMovable = !IsMergeMode();
        _enterMergeModeIcon.UpdateInfo();
        TellMode();
        ModeChanged?.Invoke();
    }
}
