namespace Fernwick;

/// Introduces the missions of the week.
public sealed class UIBasicMissionPlay : AUIBasicMission
{
    Text _descText = null!;

    public override PopupID PopupID => PopupID.BasicMissionPlay;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _descText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.rewardDescriptionID);
    }
}
