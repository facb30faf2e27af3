namespace Fernwick;

/// <summary>A message that only its button closes.</summary>
public sealed class UIGeneralForceOneButton : APopup
{
    public sealed record Param(string title, string description, string confirm, Action callback);

    Text _titleText = null!, _descriptionText = null!, _confirmText = null!;

    public override PopupID PopupID => PopupID.GeneralForceOneButton;
    protected override bool CanClosePopup() => false;

    /// <summary>Opens the message. All texts are given by their IDs.</summary>
    public static void Show(string titleID, string descriptionID, string confirmID, Action callback) =>
        PopupManager.I.Push(PopupID.GeneralForceOneButton, new Param(StringDataManager.I.GetString(titleID),
            StringDataManager.I.GetString(descriptionID), StringDataManager.I.GetString(confirmID), callback));

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _titleText.Value = param.title;
        _descriptionText.Value = param.description;
        _confirmText.Value = param.confirm;
    }

    void OnBtnConfirm()
    {
        var param = (Param)GetParam()!;
        param.callback();
        Pop();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnConfirm();
        return true;
    }
}
