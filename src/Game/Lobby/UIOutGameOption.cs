namespace Fernwick;

/// Sounds, music, and the way out of the game.
public sealed class UIOutGameOption : APopup
{
    Text _versionText = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUISetInfo() => _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
