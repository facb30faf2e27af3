namespace Fernwick;

/// The mission in hand, and all of the week as a way from below upward.
public sealed class UIBasicMissionOnGoing : AUIBasicMission
{
    float _delayBeforeProgressShow = 0.5f;

    Node _stopParent = null!, _playButton = null!, _claimButton = null!;
    TweenAnimation _iconTween = null!;
    readonly List<UIBasicMissionStop> _stops = [];

    public override PopupID PopupID => PopupID.BasicMissionOnGoing;

    static PlayerRecord.MissionData Mission => BasicMissionChain.Current.currentMissionData!;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        foreach (var stop in _stops) stop.Node.Destroy();
        _stops.Clear();
        var (missions, places) = (BasicMissionChain.Missions, BasicMissionChain.Places);
        for (var i = missions.Count - 1; i >= 0; i--)
        {
            _stops.Add(Template.Get("UI/Screens/Popup/BasicMission/Stop").Instantiate(World, _stopParent).Require<UIBasicMissionStop>());
            _stops[^1].SetInfo(i + 1, missions[i], places[i], i.CompareTo(BasicMissionChain.Current.currentSequence));
        }
        ShowButton();
    }

    void ShowButton() => (_playButton.Active, _claimButton.Active) = (!Mission.IsAchieved(), Mission.IsAchieved());

    /// What it is about, once more.
    void OnBtnInfo() => PopupManager.I.Push(PopupID.BasicMissionPlay);

    protected override void OnUIPush() => StartRoutine(ProcessShowProgress());

    /// What was done since the last look is counted before the player's eyes.
    IEnumerator<Wait> ProcessShowProgress()
    {
        if (Global.Notes!.lastShownBasicMissionProgress >= Mission.progress) yield break;
        BasicMissionChain.NoteShown();
        yield return Wait.Seconds(_delayBeforeProgressShow);
        yield return Wait.For(_missionInfo.ShowInfo(BasicMissionChain.Missions[BasicMissionChain.Current.currentSequence], Mission.progress));
        _iconTween.Restart();
        World.Sounds.Play(Mission.IsAchieved() ? "sfx_common_complete" : "sfx_common_complete2");
    }

    void OnBtnClaim() => BasicMissionChain.Claim(isEnd =>
    {
        if (isEnd) Pop();
        else OnUISetInfo();
    });

    protected override void OnUIRegainFocus(PopupID fromPopupID) => StartRoutine(ProcessShowProgress());

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_claimButton.Active) OnBtnClaim();
        else Pop();
        return true;
    }
}
