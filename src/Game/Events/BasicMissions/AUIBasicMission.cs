namespace Fernwick;

/// <summary>A popup about the fair tasks.</summary>
public abstract class AUIBasicMission : APopup
{
    UICountdown _countdown = null!;

    /// <summary>Words of the visitor who asks for the tasks.</summary>
    Text _voiceText = null!;
    protected UIMissionInfo _missionInfo = null!;
    Node _reward = null!;
    UIBasicMissionBox _box = null!;

    protected static PlayerRecord.MissionData Mission => BasicMissionChain.Current.currentMissionData!;
    protected static bool IsCounted => Global.Notes!.lastShownBasicMissionProgress >= Mission.progress;

    public override bool ShowsRun => true;

    /// <summary>Closes when the time of the tasks is over. The fair then shows the next ones.</summary>
    protected override void OnUIInit() => _countdown.Ended += () => Pop();

    protected override void OnUISetInfo()
    {
        _countdown.SetEnd(BasicMissionChain.GetEndTicks(BasicMissionChain.Current));
        _voiceText.Key = BasicMissionChain.Row.rewardDescriptionID;
        // The noted progress may be that of an earlier mission, and larger than the progress of this one.
        var (place, mission) = (BasicMissionChain.Current.currentSequence, BasicMissionChain.Missions[BasicMissionChain.Current.currentSequence]);
        _missionInfo.SetInfo(mission, Math.Min(Global.Notes!.lastShownBasicMissionProgress, Mission.progress));
        _reward.Active = !_box.SetInfo(BasicMissionChain.Places[place].boxSpriteType, mission.GetRewardData());
    }

    protected override void OnUIPush()
    {
        BasicMissionChain.NoteIntroduced();
        StartRoutine(ProcessShowProgress());
    }

    /// <summary>Called when the popup above is closed. Its reward may have finished the next mission,
    /// or that popup may have interrupted the gauge.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        OnUISetInfo();
        StartRoutine(ProcessShowProgress());
    }

    /// <summary>Moves the gauge on from the progress that the player saw last.
    /// At the first look there may be progress from levels won before.</summary>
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
