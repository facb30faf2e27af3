namespace Fernwick;

/// <summary>Logs an example of each kind of configuration, which developers can copy and change.</summary>
public sealed class PrintAutoConfigJson : Component
{
    static readonly AAutoConfig[] _samples =
    [
        new AC_Formal { groupID = 1, repeat = 1, releaseOption = AAutoConfig.ReleaseOptionType.RELEASEGROUP },
        new AC_Single { groupID = 1, levelID = 5, tryDifficultyID = 100009, repeat = 3, optimized = true, addBlockerScoreWeights = [0.1f, 0.2f] },
        new AC_Multi { repeat = 3, subConfigs = [new() { groupID = 1, levelID = 5, tryDifficultyID = 100009 }, new() { groupID = 1, levelID = 35 }] },
        new AC_Range_TD_ID { groupID = 1, startLevelID = 1, endLevelID = 20, startTryDifficultyID = 100004, endTryDifficultyID = 100009, repeat = 5 },
        new AC_Range_TD_Index { repeat = 7, groupID = 1, startLevelID = 5, endLevelID = 9, startTryDifficultyIndex = -2, endTryDifficultyIndex = 5 },
        new AC_Range_TD_Multi { groupID = 1, startLevelID = 5, endLevelID = 100, tryDifficultyIDs = [100009, 100008, 100007], repeat = 7 },
        new AC_Modified_Range_TD_ID { gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", startTryDifficultyID = 100004, endTryDifficultyID = 100009 },
        new AC_Modified_Range_TD_Index { gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", startTryDifficultyIndex = -2, endTryDifficultyIndex = 5 },
        new AC_Modified_Range_TD_Multi { gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", tryDifficultyIDs = [100009, 100008, 100007], repeat = 7 },
    ];

    protected override void OnStart()
    {
        foreach (var sample in _samples) Log.Info("AutoPlay", Json.ObjectToJsonWithTypeHintName(sample, true));
        Node.Destroy();
    }
}
