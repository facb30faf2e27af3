namespace Fernwick;

/// The fair: the way into the next level, and what the last ones have brought.
public sealed partial class UINewLobby : APage
{
    const string BGM_NAME = "bgm_common";

    UILobbyMainPanel _mainPanel = null!;
    UIEnterMergeModeIcon _enterMergeModeIcon = null!;
    UIThemeByDifficulty _themeByDifficulty = null!;
    UILobbySigns _signs = null!;
    Node _playButton = null!, _allClear = null!;

    public override PageID PageID => PageID.NewLobby;

    protected override void OnUIInit()
    {
        _mainPanel.ModeChanged += OnModeChanged;
        _mainPanel.Init();
    }

    /// It always opens with the fair.
    protected override void OnUIEnable()
    {
        TopBar.I.RewardTarget = _playButton;
        OutGameManager.I.Enable();
        OutGameManager.I.PlayBgm(BGM_NAME);
        _mainPanel.OnSwitchModeWithoutCameraTween(UILobbyMainPanel.LobbyMode.Main);
        UpdateInfo();
    }

    /// The merge board has its own music, and asks for energy instead of hearts.
    void OnModeChanged()
    {
        var isMerge = _mainPanel.IsMergeMode();
        (ShowHeart, ShowEnergy, ShowOption) = (!isMerge, isMerge, !isMerge);
        TopBar.I.UpdateInfo(this);
        if (isMerge) OutGameManager.I.StopBgm();
        else OutGameManager.I.PlayBgm(BGM_NAME);
    }

    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        if (_mainPanel.IsMergeMode()) _mainPanel.MergeUI.OnUILoseFocus();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (_mainPanel.IsMergeMode()) _mainPanel.MergeUI.OnUIRegainFocus();
        UpdateInfo();
    }

    protected override void OnUICover(PageID fromPageID)
    {
        if (_mainPanel.IsMergeMode()) _mainPanel.MergeUI.OnUICover();
    }

    protected override void OnUIDisable() => OutGameManager.I?.StopBgm();

    void UpdateInfo()
    {
        if (Global.ServerUserInfo is not { } player) return;
        var isOver = player.IsOverAllLevel();
        (_playButton.Active, _allClear.Active) = (!isOver, isOver);
        _enterMergeModeIcon.UpdateInfo();
        _signs.SetInfo(player);
        _themeByDifficulty.SetInfo(player.Level, DataManager.I.GetTryDifficultySequenceData(player.GetFileLevelGroupID(), player.GetFileLevel())?.displayDifficultyType ?? DisplayDifficultyType.Normal);
    }

    protected override void OnUIPushAfterFade() => ProcessUpdateInfo(false);
    protected override void OnUIRecoverAfterFade() => ProcessUpdateInfo(true);

    protected override bool OnUIBtnEscape()
    {
        if (_mainPanel.IsMergeMode()) _mainPanel.MergeUI.OnBtnChangeToMain();
        else PopupManager.I.Push(PopupID.OutGameQuitConfirm);
        return true;
    }

    void OnBtnPlay() => MainAssetCommon.ShowPrePlay();

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_mainPanel.IsMergeMode()) _mainPanel.MergeUI.OnPlayAuto();
        else if (_playButton.Active) OnBtnPlay();
        return true;
    }
}
