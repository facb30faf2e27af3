namespace Fernwick;

/// <summary>Rewards for a new version of the game.</summary>
public static class CustomRewardRules
{
    /// <summary>Adds the rewards of all versions since the last check. A version may have a reward for each of several levels: the player gets the
    /// one for the highest level reached.</summary>
    public static void CheckGetCustomReward(PlayerRecord record)
    {
        var current = Version.Parse(record.currentVersion!);
        Version.TryParse(record.customRewardData.lastClaimedCustomRewardVersion, out var last);
        var presents = new OrderedDictionary<Version, CustomRewardData>();
        foreach (var row in DataManager.I.GetDatas<CustomRewardData>())
        {
            var version = Version.Parse(row.version);
            if (version <= last || version > current || record.level < row.level) continue;
            if (!presents.TryGetValue(version, out var other) || other.level < row.level) presents[version] = row;
        }
        record.customRewardData.lastClaimedCustomRewardVersion = record.currentVersion!;
        record.customRewardData.unclaimedCustomRewardIDList.AddRange(presents.Values.Select(static row => row.ID));
    }

    /// <summary>Returns the sum of all rewards that the player hasn't taken yet.</summary>
    internal static GameRewardData GetWaitingCustomReward(PlayerRecord record) =>
        GameRewardData.SumOf(record.customRewardData.unclaimedCustomRewardIDList
            .SelectMany(static id => DataManager.I.GetCustomRewardData(id)?.rewardIDs ?? []).Select(DataManager.I.GetRewardData));
}
