namespace Fernwick;

/// <summary>The difficulties of the cells of a bingo board.</summary>
public sealed class BingoMissionDifficultyTableData : ASingleIDData_Int
{
    public MissionDifficultyType[] missionDifficultyTypes = [];
}

public sealed class BingoMissionRewardData : AData
{
    public MissionDifficultyType difficulty;
    [ArrayGroup(1)] public int[] rewardChances = [];
    [ArrayGroup(1)] [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];

    /// <summary>Indexes of the rewards that come with fireworks.</summary>
    public int[] specialEffectIndex = [];

    public override DataID GetID() => difficulty;

    public override string CustomValidation(DataManager dataManager)
    {
        var faults = new List<string>();
        foreach (var index in specialEffectIndex)
        {
            if (index < 0) faults.Add($"{index} is less than the minimum value.(Minimum Value: 0)");
            if (index >= rewardIDs.Length) faults.Add($"{index} is greater than the maximum value.(Maximum Value: {rewardIDs.Length - 1})");
        }
        return string.Join('\n', faults);
    }
}
