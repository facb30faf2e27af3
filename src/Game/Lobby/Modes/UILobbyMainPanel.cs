namespace Fernwick;

/// The two faces of the lobby: the fair with its levels, and the merge board. One of them is shown.
public sealed class UILobbyMainPanel : Component
{
    public enum LobbyMode { None = 0, Main = 1, Merge = 2 }

    const string SWITCH_MODE_DIMMER_ID = "SwitchMode";

    UIMergeSystem _uIMergeSystem = null!;
    UISlidingParts _mainPanelUI = null!;
    UIEnterMergeModeIcon _enterMergeModeIcon = null!;

    public LobbyMode Mode { get; private set; }
    public UIMergeSystem MergeUI => _uIMergeSystem;
    public bool IsMergeMode() => Mode == LobbyMode.Merge;

    /// The other face begins to show.
    public event Action? ModeChanged;

    public void Init() => _uIMergeSystem.Init(() => OnSwitchMode(LobbyMode.Main));

    protected override void OnEnable() => Global.MergeSystemLocalLogic.IsMergeMode = IsMergeMode;
    protected override void OnDisable() => Global.MergeSystemLocalLogic.IsMergeMode = null;

    void OnBtnChangeToMerge()
    {
        if (Global.ServerUserInfo?.IsOpenContents(ContentsOpenType.Merge) is true) OnSwitchMode(LobbyMode.Merge);
        else _enterMergeModeIcon.ShowModeless();
    }

    public void OnSwitchMode(LobbyMode mode)
    {
        if (mode != Mode) StartRoutine(ProcessSwitchMode(mode));
    }

    IEnumerator<Wait> ProcessSwitchMode(LobbyMode mode)
    {
        using var dimmer = TopDimmer.I.Hold(SWITCH_MODE_DIMMER_ID);
        if (mode == LobbyMode.Merge)
        {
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
        SetMode(mode);
    }

    void SetMode(LobbyMode mode)
    {
        Mode = mode;
        ModeChanged?.Invoke();
    }
}
