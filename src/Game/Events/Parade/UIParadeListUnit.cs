namespace Fernwick;

/// <summary>A wagon of the parade, with its reward and the mission that opens it.</summary>
public sealed class UIParadeListUnit : Component
{
    const float RoomOfMission = 140, RoomOfTask = 70;

    /// <summary>`_free`: shown if the wagon can be taken. `_paid`: shown on the wagon in front, while its mission isn't done or its price isn't paid.
    /// `_locked`: shown on all wagons behind that one.</summary>
    Node _free = null!, _paid = null!, _locked = null!;
    Node _riders = null!, _links = null!, _boxObject = null!;
    Image _box = null!;
    UIRewardRow _rewardInfo = null!;
    Text _placeText = null!;
    UIMissionInfo _mission = null!;

    /// <summary>The mission that will open a wagon behind the one in front.</summary>
    Node _task = null!;
    Image _taskImage = null!;
    Text _taskText = null!;

    public NeverEndingParadeData Row { get; private set; } = null!;

    /// <summary>Mission of the wagon in front; null if that one is for sale.</summary>
    static MissionData? Mission => Global.Player!.Record.paradeMission?.GetRow();

    /// <summary>`place`: number of the wagon, from 1. `seen`: progress that the player has seen last.</summary>
    public void SetInfo(NeverEndingParadeData row, int place, bool isPassing, bool isFirst, int seen)
    {
        Row = row;
        var count = ParadeRules.CountWagonsToPlayFor(row);
        (_links.Active, _placeText.Value) = (isPassing && place < count, row.missionID != 0 ? $"{place} / {count}" : "");
        ShowState(isFirst);
        _mission.Node.Active = isFirst && Mission is not null;
        if (_mission.Node.Active) _mission.SetInfo(Mission!, seen);
        var task = isFirst ? null : ParadeRules.GetMissionAhead(Global.Player!.Record, row);
        _task.Active = task is not null;
        if (task is not null) (_taskImage.Picture, _taskText.Value) = (task.GetIcon(), task.GetDescription());
        var room = _mission.Node.Active ? 0 : task is null ? RoomOfMission : RoomOfTask;
        foreach (var load in new[] { _rewardInfo.Node, _boxObject }) load.Rect!.AnchoredPosition -= new Vector2(0, room / 2);

        (_boxObject.Active, _rewardInfo.Node.Active) = (row.boxType != TreasureBoxType.None, row.boxType == TreasureBoxType.None);
        if (_boxObject.Active) _box.Picture = Picture.Get(GetBoxArt(row.boxType));
        else if (row.GetReward() is { } reward) _rewardInfo.SetInfo(InOrder(RewardItems.GetRewardIconResultList(reward)));
    }

    /// <summary>Moves the first of three or more things to the second place, which is drawn in front of the others.</summary>
    static List<RewardItem> InOrder(List<RewardItem> items) => items is [var first, var second, _, ..] ? [second, first, .. items[2..]] : items;

    /// <summary>Shows how the things on the wagon are taken. Boxes are not animated.</summary>
    public IEnumerator<Wait> ShowObtain()
    {
        if (!_rewardInfo.Node.Active) yield break;
        using var touches = TopDimmer.I.Hold("UIParade.Obtain");
        yield return Wait.For(_rewardInfo.ShowObtain());
    }

    void ShowState(bool isFirst)
    {
        var isFree = isFirst && Row.goodsIDType != GoodsIDType.Shop && ParadeRules.IsWagonOpen(Global.Player!.Record, Row);
        (_free.Active, _paid.Active, _locked.Active, _riders.Active) = (isFree, isFirst && !isFree, !isFirst, isFirst);
    }

    /// <summary>Counts up the progress. The wagon opens after that.</summary>
    public IEnumerator<Wait> ShowProgress(int progress)
    {
        (_free.Active, _paid.Active) = (false, true);
        yield return Wait.For(_mission.CountUp(Mission!, progress));
        ShowState(true);
    }

    static string GetBoxArt(TreasureBoxType box) => box switch
    {
        TreasureBoxType.Small => "rewards/chest_wood_closed",
        TreasureBoxType.Medium => "rewards/chest_silver_closed",
        _ => "rewards/chest_gold_closed",
    };

    void OnBtnShowRewardTooltip()
    {
        if (Row.GetReward() is { } reward) UIRewardTooltip.ShowSmall(reward, _boxObject);
    }
}
