namespace Fernwick;

/// <summary>The current mission, and all missions of the week as stops on a way that leads upward.</summary>
public sealed class UIBasicMissionOnGoing : AUIBasicMission
{
    Node _stopParent = null!, _playButton = null!, _claimButton = null!;
    readonly List<UIBasicMissionStop> _stops = [];

    public override PopupID PopupID => PopupID.BasicMissionOnGoing;

    /// <summary>Once the player has seen this popup, the fair hands over rewards without it.</summary>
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

    /// <summary>The player can collect the reward once all progress is counted.</summary>
    void ShowState()
    {
        var isDone = Mission.IsAchieved() && IsCounted;
        (_playButton.Active, _claimButton.Active) = (!Mission.IsAchieved(), isDone);
        var (missions, places) = (BasicMissionChain.Missions, BasicMissionChain.Places);
        for (var i = 0; i < missions.Count; i++)
            _stops[^(i + 1)].SetInfo(i + 1, missions[i], places[i], i.CompareTo(BasicMissionChain.Current.currentSequence), isDone);
    }

    /// <summary>Shows the introduction again.</summary>
    void OnBtnInfo() => PopupManager.I.Push(PopupID.BasicMissionPlay);

    protected override void OnCounted() => ShowState();

    protected override Action? ClaimResult => _claimButton.Active ? OnBtnClaim : null;

    /// <summary>Collects the reward, and closes this popup.</summary>
    void OnBtnClaim() =>
        BasicMissionChain.Claim(() => Pop(), UIReward.PlacesIn(_stops[^(BasicMissionChain.Current.currentSequence + 1)].Node));
}
