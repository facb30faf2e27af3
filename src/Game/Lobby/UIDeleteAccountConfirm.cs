namespace Fernwick;

/// <summary>Asks for the last time before everything is deleted: the player has to type a number.</summary>
public sealed class UIDeleteAccountConfirm : APopup
{
    Text _questionText = null!;
    InputField _confirmTextInputField = null!;
    UIOtherGame _game = null!;
    string _number = "";

    public override PopupID PopupID => PopupID.DeleteAccountConfirm;

    protected override void OnUISetInfo()
    {
        var digits = "0123456789".ToCharArray();
        World.Random.Shuffle<char>(digits);
        _number = new(digits, 0, 3);
        _game.Show(Global.Player!.Record);
        _questionText.Value = StringDataManager.I.GetString("account.delete_step_2", _number);
        _confirmTextInputField.Placeholder = StringDataManager.I.GetString("common.ui.type_in_number");
        _confirmTextInputField.Value = "";
    }

    void OnBtnConfirm()
    {
        if (_confirmTextInputField.Value != _number)
        {
            ToastManager.I.Warn(StringDataManager.I.GetString("common.ui.invalid_number"));
            return;
        }
        if (PlatformData.Load().HasAccount)
        {
            // Other players of this computer keep their records.
            LogScheduler.I.DeleteAll();
            CloudLink.I.DeleteAccount();
            CloudLink.ShowRefreshLoading();
            return;
        }
        PlatformData.Change(static data => data.isDeleting = true);
        if (CloudLink.I.IsAlone) DeleteHere();
        else
        {
            var dimmer = ProgressDimmer.I.Hold(nameof(UIDeleteAccountConfirm));
            CloudLink.I.RequestDeleteUser(isDone =>
            {
                dimmer.Dispose();
                if (isDone)
                {
                    DeleteHere();
                    return;
                }
                PlatformData.Change(static data => data.isDeleting = false);
                UIGeneral.ShowOfflinePopup();
            });
        }
    }

    /// <summary>Quits without saving, because saving would write the deleted data again.</summary>
    void DeleteHere()
    {
        LogScheduler.I.DeleteAll();
        NotesKeeper.I.DeleteAll();
        World.App.Quit();
    }
}
