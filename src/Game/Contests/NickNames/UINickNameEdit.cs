namespace Fernwick;

/// <summary>Changes the player's name. The new one must be typed twice. After that the game greets the player by it.</summary>
public sealed class UINickNameEdit : ANickNamePopup
{
    enum Sequence { Ask, AskAgain, Confirm }

    Text _nickNameTitleText = null!, _nickNameGuideText = null!, _nickNameConfirmText = null!, _confirmButtonText = null!;
    Node _askContentsObject = null!;
    Sequence _nickNameEditSeq;
    string _lastEditNickName = "";

    public override PopupID PopupID => PopupID.NickNameEdit;

    protected override void OnUISetInfo() => Show(Sequence.Ask);

    void Show(Sequence step)
    {
        _nickNameEditSeq = step;
        // Show the new name while it is typed again.
        _nickNameInputField.Placeholder = step == Sequence.AskAgain
            ? _lastEditNickName : StringDataManager.I.GetString("multiplay_nickname.inputfield");
        Fill("");
        _btnConfirm.Interactable = step == Sequence.Confirm;
        _askContentsObject.Active = step != Sequence.Confirm;
        _nickNameConfirmText.Value = step == Sequence.Confirm ? _lastEditNickName : "";
        _nickNameTitleText.Value = StringDataManager.I.GetString(step == Sequence.Confirm
            ? "multiplay_nickname_edit.confirm_title" : "multiplay_nickname_edit.ask_title");
        _nickNameGuideText.Value = step switch
        {
            Sequence.Ask => StringDataManager.I.GetString("multiplay_nickname_edit.ask_description"),
            Sequence.AskAgain => StringDataManager.I.GetString("multiplay_nickname_edit.ask_again"),
            _ => "",
        };
        _confirmButtonText.Value = StringDataManager.I.GetString(step == Sequence.Confirm ? "common.button_ok" : "common.button_continue");
    }

    protected override void OnBtnConfirm()
    {
        var text = _nickNameInputField.Value;
        switch (_nickNameEditSeq)
        {
            case Sequence.Ask when IsValid(text):
                if (text == Contests.nickName)
                {
                    Refuse("multiplay_nickname.error_invalidname");
                    break;
                }
                _lastEditNickName = text;
                Show(Sequence.AskAgain);
                break;
            case Sequence.AskAgain:
                if (text == _lastEditNickName) Keep(text, () => Show(Sequence.Confirm));
                else Refuse("multiplay_nickname.error_edit_namematch");
                break;
            case Sequence.Confirm:
                Pop();
                break;
        }
    }
}
