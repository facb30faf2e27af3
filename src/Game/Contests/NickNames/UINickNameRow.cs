namespace Fernwick;

/// <summary>The player's name in the settings. It can be changed a few times only.</summary>
public sealed class UINickNameRow : Component
{
    Text _nameText = null!;
    Node _row = null!;
    Image _portrait = null!;

    protected override void OnUpdate()
    {
        var name = Global.Player?.Contests.nickName ?? "";
        _row.Active = name != "";
        _portrait.Picture = Portraits.Of(Global.Player?.UserUID);
        if (_nameText.Value != name) _nameText.Value = name;
    }

    void OnBtnNextAnimal() => Portraits.ChooseNext();

    void OnBtnNickNameEdit()
    {
        if (Global.Player!.Contests.nickNameEditCount < ConstDataManager.I.Data.nickNameEditAvailableCount)
            PopupManager.I.Push(PopupID.NickNameEdit);
        else ToastManager.I.ShowAtTouch(StringDataManager.I.GetString("multiplay_nickname.error_already_changed"));
    }
}
