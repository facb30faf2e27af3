namespace Fernwick;

/// <summary>Lets the player type a name, and checks it. If it is refused, the badge with the name shakes.</summary>
public abstract class ANickNamePopup : APopup
{
    const float ShakeSeconds = 0.2f, ShakeWidth = 14;

    protected InputField _nickNameInputField = null!;
    protected UIButton _btnConfirm = null!;
    Text _countText = null!;
    Node _badge = null!;

    protected static PlayerRecord.ContestData Contests => Global.Player!.Contests;

    protected override void OnUIInit()
    {
        _nickNameInputField.MaxLength = ConstDataManager.I.Data.nickNameMaxLength;
        _nickNameInputField.Placeholder = StringDataManager.I.GetString("multiplay_nickname.inputfield");
        _nickNameInputField.KeepsFocus = true;
        _nickNameInputField.Changed += OnValueChanged;
        _nickNameInputField.Submitted += _ => OnBtnConfirm();
    }

    /// <summary>Fills in a name and selects it, so that the player can confirm it or type another one.</summary>
    protected void Fill(string nickName)
    {
        _nickNameInputField.SetSilently(nickName);
        _nickNameInputField.SelectAll();
        OnValueChanged(nickName);
        _nickNameInputField.Focus();
    }

    void OnValueChanged(string text)
    {
        if (NickNames.MakeUsual(text) is var usual && usual != text) _nickNameInputField.SetSilently(text = usual);
        _btnConfirm.Interactable = text != "";
        _countText.Value = $"{text.Length} / {_nickNameInputField.MaxLength}";
    }

    protected abstract void OnBtnConfirm();

    protected bool IsValid(string text)
    {
        var reason = ContestManager.ValidateInputField(text) switch
        {
            NickNameValidationResult.Success => "",
            NickNameValidationResult.InvalidName => "multiplay_nickname.error_invalidname",
            NickNameValidationResult.InvalidLength => "multiplay_nickname.error_length",
            NickNameValidationResult.NotSupportedChar => "multiplay_nickname.error_character",
            _ => "multiplay_nickname.error_internet",
        };
        if (reason != "") Refuse(reason);
        return reason == "";
    }

    protected void Refuse(string reasonID)
    {
        ToastManager.I.Warn(StringDataManager.I.GetString(reasonID));
        World.Tweens.Kill(this);
        _badge.Count(0, 1, ShakeSeconds, part => _badge.Rect!.AnchoredPosition =
            _badge.Rect.AnchoredPosition with { X = ShakeWidth * TweenExtensions.SwingAt(part) }).Ease(Ease.Linear).Id(this);
    }

    protected void Keep(string nickName, Action onKept)
    {
        var isFirst = !Contests.HasNickName();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = nickName }, _ =>
        {
            if (isFirst) Analytics.I.LogNickNameCreate(nickName);
            Global.ContestManager.UploadMultiPlayDoc();
            onKept();
        });
    }
}
