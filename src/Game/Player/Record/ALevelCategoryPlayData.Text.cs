using System.Text;

namespace Fernwick;

/// <summary>The runs as texts for logs.</summary>
public abstract partial class ALevelCategoryPlayData
{
    public override string ToString()
    {
        var text = new StringBuilder();
        text.AppendLine($"levelCategoryID : {levelCategoryID}");
        text.AppendLine($"startTimeTicks : {startTicks}");
        text.AppendLine($"currStage : {currStage}");
        text.AppendLine($"currLevel : {currLevel}");
        AppendDetails(text);
        foreach (var stage in stageDataList)
        {
            var levels = stage.levelDataList.Select(level => $"({level.stageLevel}:{level.releaseLevel}:{FindTargetTryCount(level.releaseLevel)})");
            text.AppendLine($"stage : {stage.stage}, levelDataList : {string.Join(", ", levels)}");
        }
        var lastIndices = lastRandomLevelIndexDataList.Select(static entry =>
            $"({entry.targetTryCount}, {entry.lastRandomLevelListDataIndex}, {entry.index})");
        text.AppendLine($"lastRandomLevelIndex : {string.Join(", ", lastIndices)}");
        return text.ToString();
    }

    private protected virtual void AppendDetails(StringBuilder text) { }

    static int FindTargetTryCount(int releaseLevel) =>
        DataManager.I.GetReleaseLevelData(LevelGroup.ReleaseMain, releaseLevel) is { } release
        && DataManager.I.GetTryDifficultySequenceData(release.fileGroup, release.fileLevel) is { } sequence ? sequence.targetTryCount : -1;
}

public sealed partial class GrandCarnivalPlayData
{
    public override string ToString() => $"{nameof(GrandCarnivalPlayData)}{Environment.NewLine}{base.ToString()}";
}

public sealed partial class AllStarArenaPlayData
{
    public override string ToString() => $"{nameof(AllStarArenaPlayData)}{Environment.NewLine}{base.ToString()}";

    private protected override void AppendDetails(StringBuilder text)
    {
        text.AppendLine($"currRound : {currRound}");
        text.AppendLine($"mainCategoryLevelAtRefresh : {mainCategoryLevelAtRefresh}");
    }
}
