namespace Fernwick;

/// The fair: the way into the next level, and what the last ones have brought.
public sealed partial class UINewLobby : APage
{
    const string BGM_NAME = "bgm_common", DIMMER_ID = "ProcessUpdateInfo";

    UIThemeByDifficulty _themeByDifficulty = null!;
    Node _playButton = null!, _allClear = null!, _coinStart = null!;

    public override PageID PageID => PageID.NewLobby;

    protected override void OnUIEnable()
    {
        OutGameManager.I.Enable();
        OutGameManager.I.PlayBgm(BGM_NAME);
        UpdateInfo();
    }

    protected override void OnUIDisable() => OutGameManager.I?.StopBgm();

    void UpdateInfo()
    {
        if (Global.ServerUserInfo is not { } player) return;
        var isOver = player.IsOverAllLevel();
        (_playButton.Active, _allClear.Active) = (!isOver, isOver);
        _themeByDifficulty.SetInfo(player.Level, DataManager.I.GetTryDifficultySequenceData(player.GetFileLevelGroupID(), player.GetFileLevel())?.displayDifficultyType ?? DisplayDifficultyType.Normal);
    }

    protected override void OnUIPushAfterFade() => StartRoutine(ProcessUpdateInfo());
    protected override void OnUIRecoverAfterFade() => StartRoutine(ProcessUpdateInfo());

    protected override bool OnUIBtnEscape()
    {
        PopupManager.I.Push(PopupID.OutGameQuitConfirm);
        return true;
    }

    void OnBtnPlay() => MainAssetCommon.ShowPrePlay();

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_playButton.Active) OnBtnPlay();
        return true;
    }
}
