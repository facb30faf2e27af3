namespace Fernwick;

/// A popup about the fair tasks.
public abstract class AUIBasicMission : APopup
{
    UICountdown _countdown = null!;

    /// What somebody says who wants them.
    Text _voiceText = null!;
    protected UIMissionInfo _missionInfo = null!;
    Node _reward = null!;
    UIBasicMissionBox _box = null!;

    protected static PlayerRecord.MissionData Mission => BasicMissionChain.Current.currentMissionData!;
    protected static bool IsCounted => Global.Notes!.lastShownBasicMissionProgress >= Mission.progress;

    public override bool ShowsRun => true;

    /// The fair tells what comes next.
    protected override void OnUIInit() => _countdown.Ended += () => Pop();

    protected override void OnUISetInfo()
    {
        _countdown.SetEnd(BasicMissionChain.GetEndTicks(BasicMissionChain.Current));
        _voiceText.Key = BasicMissionChain.Row.rewardDescriptionID;
        // This computer may have shown an earlier mission last.
        var (place, mission) = (BasicMissionChain.Current.currentSequence, BasicMissionChain.Missions[BasicMissionChain.Current.currentSequence]);
        _missionInfo.SetInfo(mission, Math.Min(Global.Notes!.lastShownBasicMissionProgress, Mission.progress));
        _reward.Active = !_box.SetInfo(BasicMissionChain.Places[place].boxSpriteType, mission.GetRewardData());
    }

    protected override void OnUIPush()
    {
        BasicMissionChain.NoteIntroduced();
        StartRoutine(ProcessShowProgress());
    }

    /// A prize may have finished the next one, or what opened above it have broken off the count.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        OnUISetInfo();
        StartRoutine(ProcessShowProgress());
    }

    /// Levels may have counted for it before anybody has spoken of it.
    IEnumerator<Wait> ProcessShowProgress()
    {
        if (IsCounted) yield break;
        BasicMissionChain.NoteShown();
        yield return Wait.For(_missionInfo.CountUp(BasicMissionChain.Missions[BasicMissionChain.Current.currentSequence], Mission.progress));
        OnCounted();
    }

    protected virtual void OnCounted() { }

    protected void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
}
