namespace Fernwick;

/// <summary>Asks for the player's first nickname, and suggests one.
/// Contests need it: players who close this popup go back to the invitation.</summary>
public sealed class UINickName : ANickNamePopup
{
    Image _portrait = null!;

    public override PopupID PopupID => PopupID.NickName;

    protected override void OnUISetInfo()
    {
        Fill(Names.ReadyFor(Global.Player!.UserUID));
        _portrait.Picture = Portraits.Of(Global.Player!.UserUID);
    }

    /// <summary>The back key closes this popup. A touch beside it doesn't, so that the typed name isn't lost.</summary>
    protected override bool OnUIBtnEscape()
    {
        Pop();
        return true;
    }

    void OnBtnNextAnimal() => Portraits.ChooseNext();

    protected override void OnUpdate() => _portrait.Picture = Portraits.Of(Global.Player!.UserUID);

    protected override void OnBtnConfirm()
    {
        if (IsValid(_nickNameInputField.Value)) Keep(_nickNameInputField.Value, Pop);
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        _nickNameInputField.Value = $"auto{GameTimeManager.Now:MMddHHmm}";
        OnBtnConfirm();
        return true;
    }
}
