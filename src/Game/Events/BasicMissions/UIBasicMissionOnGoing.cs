namespace Fernwick;

/// The mission in hand, and all of the week as a way from below upward.
public sealed class UIBasicMissionOnGoing : AUIBasicMission
{
    Node _stopParent = null!, _playButton = null!, _claimButton = null!;
    readonly List<UIBasicMissionStop> _stops = [];

    public override PopupID PopupID => PopupID.BasicMissionOnGoing;

    /// Whoever has found it needs not be shown the way.
    protected override void OnUIPush()
    {
        Global.ChangeNotes(static notes => notes.isShownBasicMissionOnGoingPopup = true);
        base.OnUIPush();
    }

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

    /// The prize is there once all is counted.
    void ShowButton() => (_playButton.Active, _claimButton.Active) = (!Mission.IsAchieved(), Mission.IsAchieved() && IsCounted);

    /// What it is about, once more.
    void OnBtnInfo() => PopupManager.I.Push(PopupID.BasicMissionPlay);

    protected override void OnCounted() => ShowButton();

    /// The prize leads back to the fair.
    void OnBtnClaim() => BasicMissionChain.Claim(() => Pop());

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_claimButton.Active) OnBtnClaim();
        else Pop();
        return true;
    }
}
