namespace Fernwick;

/// Introduces the tasks of the week.
public sealed class UIBasicMissionPlay : AUIBasicMission
{
    Text _themeText = null!, _descText = null!, _buttonText = null!;

    public override PopupID PopupID => PopupID.BasicMissionPlay;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _themeText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.titleID);
        _descText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.rewardDescriptionID);
        _buttonText.Key = BasicMissionChain.HasPrize ? "common.button_ok" : "level.play";
    }

    /// Who has read it while a prize waits goes back to that.
    void OnBtn()
    {
        if (BasicMissionChain.HasPrize) Pop();
        else OnBtnPlay();
    }
}
