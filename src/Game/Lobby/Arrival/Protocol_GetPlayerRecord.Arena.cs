namespace Fernwick;

public sealed partial class Protocol_GetPlayerRecord
{
    /// The rewards of the run may have gone with the last version.
    static void CheckAllStarArena(PlayerRecord record)
    {
        if (record.allStarArenaPlayData is not { } arena) return;
        if (DataManager.I.GetRewardData(arena.joinRewardID) is null) ArenaRules.RefreshAllStarArenaJoinReward(arena);
        var groups = DataManager.I.GetDatas<AllStarArenaRewardData>(DataManager.Key.AllStarArenaRewardData);
        if (!Array.Exists(groups, row => row.groupID == arena.rewardGroupID)) arena.rewardGroupID = groups.FirstOrDefault()?.groupID ?? 0;
    }
}
