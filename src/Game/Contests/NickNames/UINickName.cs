namespace Fernwick;

/// The visitor's badge is still empty. Without a name nobody takes part in a contest, so it stays until there is one.
public sealed class UINickName : ANickNamePopup
{
    Image _portrait = null!;

    public override PopupID PopupID => PopupID.NickName;
    protected override bool CanClosePopup() => false;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _portrait.Picture = Portraits.Of(Global.Player!.UserUID);
    }

    void OnBtnNextAnimal()
    {
        Portraits.ChooseNext();
        _nickNameInputField.Focus();
    }

    protected override void OnUpdate() => _portrait.Picture = Portraits.Of(Global.Player!.UserUID);

    protected override void OnBtnConfirm()
    {
        if (IsValid(_nickNameInputField.Value)) Keep(_nickNameInputField.Value);
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        _nickNameInputField.Value = $"auto{GameTimeManager.Now:MMddHHmm}";
        OnBtnConfirm();
        return true;
    }
}
