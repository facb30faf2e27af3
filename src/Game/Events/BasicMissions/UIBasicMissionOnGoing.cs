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
        for (var i = 0; i < BasicMissionChain.Missions.Count; i++)
            _stops.Add(Template.Get("UI/Screens/Popup/BasicMission/Stop").Instantiate(World, _stopParent).Require<UIBasicMissionStop>());
        ShowState();
    }

    /// The prize is there once all is counted.
    void ShowState()
    {
        var isDone = Mission.IsAchieved() && IsCounted;
        (_playButton.Active, _claimButton.Active) = (!Mission.IsAchieved(), isDone);
        var (missions, places) = (BasicMissionChain.Missions, BasicMissionChain.Places);
        for (var i = 0; i < missions.Count; i++)
            _stops[^(i + 1)].SetInfo(i + 1, missions[i], places[i], i.CompareTo(BasicMissionChain.Current.currentSequence), isDone);
    }

    /// What it is about, once more.
    void OnBtnInfo() => PopupManager.I.Push(PopupID.BasicMissionPlay);

    protected override void OnCounted() => ShowState();

    protected override Action? ClaimResult => _claimButton.Active ? OnBtnClaim : null;

    /// The prize leads back to the fair.
    void OnBtnClaim() =>
        BasicMissionChain.Claim(() => Pop(), UIReward.PlacesIn(_stops[^(BasicMissionChain.Current.currentSequence + 1)].Node));
}
