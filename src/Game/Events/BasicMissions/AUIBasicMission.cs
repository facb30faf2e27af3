namespace Fernwick;

/// A popup about the missions of the week.
public abstract class AUIBasicMission : APopup
{
    protected Text _titleText = null!;
    UICountdown _countdown = null!;
    protected UIMissionInfo _missionInfo = null!;

    public override bool ShowsRun => true;

    /// The fair tells what comes next.
    protected override void OnUIInit() => _countdown.Ended += () => Pop();

    protected override void OnUISetInfo()
    {
        _titleText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.titleID);
        _countdown.SetEnd(BasicMissionChain.GetEndTicks(BasicMissionChain.Current));
        _missionInfo.SetInfo(BasicMissionChain.Missions[BasicMissionChain.Current.currentSequence], Global.Notes!.lastShownBasicMissionProgress);
    }

    protected void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
}
