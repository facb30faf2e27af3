namespace Fernwick;

/// Writes a configuration of each kind into the log, to be copied and changed.
public sealed class PrintAutoConfigJson : Component
{
    internal static readonly AAutoConfig[] Samples =
    [
        new AC_Formal { userID = "formalUser", autoPlayMemo = "formal memo", groupID = 1, repeat = 1, releaseOption = AAutoConfig.ReleaseOptionType.RELEASEGROUP },
        new AC_Single { userID = "singleUser", autoPlayMemo = "single memo", groupID = 1, levelID = 5, tryDifficultyID = 100009, repeat = 3, addBlockerScoreWeights = [0.1f, 0.2f] },
        new AC_Multi
        {
            userID = "multiUser", autoPlayMemo = "multi memo", repeat = 3,
            subConfigs = [new() { groupID = 1, levelID = 5, tryDifficultyID = 100009 }, new() { groupID = 1, levelID = 6, tryDifficultyID = 100008 }, new() { groupID = 1, levelID = 35 }],
        },
        new AC_Range_TD_ID { userID = "range_td_id_User", autoPlayMemo = "range_td_id memo", groupID = 1, startLevelID = 1, endLevelID = 20, startTryDifficultyID = 100004, endTryDifficultyID = 100009, repeat = 5 },
        new AC_Range_TD_Index { userID = "range_td_index_User", autoPlayMemo = "range_td_index memo", groupID = 1, startLevelID = 5, endLevelID = 100, startTryDifficultyIndex = -10000, endTryDifficultyIndex = 100000, repeat = 7 },
        new AC_Range_TD_Multi { userID = "range_td_multi_User", autoPlayMemo = "range_td_multi memo", groupID = 1, startLevelID = 5, endLevelID = 100, tryDifficultyIDs = [100009, 100008, 100007], repeat = 7 },
        new AC_Modified_Range_TD_ID
        {
            userID = "modified_range_td_id_User", autoPlayMemo = "modified_range_td_id memo", gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", startTryDifficultyID = 100004, endTryDifficultyID = 100009, repeat = 5,
        },
        new AC_Modified_Range_TD_Index
        {
            userID = "modified_range_td_index_User", autoPlayMemo = "modified_range_td_index memo", gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", startTryDifficultyIndex = -10000, endTryDifficultyIndex = 100000, repeat = 7,
        },
        new AC_Modified_Range_TD_Multi
        {
            userID = "modified_range_td_multi_User", autoPlayMemo = "modified_range_td_multi memo", gitTarget1 = "HEAD~10", gitTarget2 = "HEAD", tryDifficultyIDs = [100009, 100008, 100007], repeat = 7,
        },
    ];

    protected override void OnStart()
    {
        foreach (var sample in Samples) Log.Info("AutoPlay", Common.ObjectToJsonWithTypeHintName(sample, true));
        Node.Destroy();
    }
}
