namespace Fernwick;

/// <summary>A gauge that leads to the rewards of the lines, with a box for each. A touch shows what a box holds.</summary>
public sealed class UIBingoMissionProgressInfo : Component
{
    UIGauge _gauge = null!;
    readonly List<Node> _closedBoxes = [], _openBoxes = [];

    public void SetInfo(BingoMissionData bingo)
    {
        var full = BingoRules.BoardSize * ConstDataManager.I.Data.bingoMissionLineGoalCount;
        var value = (float)BingoCells.GetBingoGaugeCountValue(bingo) / full;
        if (value > _gauge.GetValue() && _gauge.GetValue() > 0) _gauge.ShowGaugeMove(value, 0.5f);
        else _gauge.SetValue(value);
        for (var i = 0; i < _closedBoxes.Count; i++)
            (_closedBoxes[i].Active, _openBoxes[i].Active) = (i >= (bingo.rewardedLineList?.Count ?? 0), i < (bingo.rewardedLineList?.Count ?? 0));
    }

    /// <summary>Returns the picture of the next box while it is closed.</summary>
    public Picture PictureOfNextBox(BingoMissionData bingo) => _closedBoxes[IndexOfNext(bingo)].Require<Image>().Picture!;

    int IndexOfNext(BingoMissionData bingo) => Math.Min(bingo.rewardedLineList?.Count ?? 0, _closedBoxes.Count - 1);

    public void TellNextBox(BingoMissionData bingo) => Tell(IndexOfNext(bingo));

    /// <summary>Shows what the last box of a new board holds.</summary>
    public void TellLastBox() => Tell(_closedBoxes.Count - 1);

    /// <summary>The bubble opens to the left, where it covers no cells.</summary>
    void Tell(int index)
    {
        if (RewardOf(index) is { } reward) UIRewardTooltip.Glance(reward, _closedBoxes[index].Parent!, DirectionFlag.Left);
    }

    static GameRewardData? RewardOf(int index) => DataManager.I.GetRewardData(ConstDataManager.I.Data.bingoLineRewardList[index]);

    void OnBtnBox(int index)
    {
        if (RewardOf(index) is { } reward) UIRewardTooltip.Show(reward, _closedBoxes[index].Parent!, DirectionFlag.Bottom);
    }
}
