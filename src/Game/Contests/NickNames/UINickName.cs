namespace Fernwick;

/// The visitor's badge. A name stands there already, and one touch takes it. Without a name nobody takes part in a contest: who would rather
/// not goes back to the invitation.
public sealed class UINickName : ANickNamePopup
{
    Image _portrait = null!;

    public override PopupID PopupID => PopupID.NickName;

    protected override void OnUISetInfo()
    {
        Fill(Names.ReadyFor(Global.Player!.UserUID));
        _portrait.Picture = Portraits.Of(Global.Player!.UserUID);
    }

    /// A touch beside the badge leaves what is written there.
    protected override bool OnUIBtnEscape()
    {
        Pop();
        return true;
    }

    void OnBtnNextAnimal() => Portraits.ChooseNext();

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
