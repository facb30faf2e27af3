namespace Fernwick;

/// <summary>Profiles of other players, as the cloud has sent them. Kept in a file, but each is used for a few minutes only.</summary>
public sealed class CompetitorMultiPlayCachingData
{
    /// <summary>Profiles by the time of their arrival, the latest last.</summary>
    public List<Entry> competitorUserCachingDataList = [];

    public sealed class Entry
    {
        public string userUID = "";
        public Profile userCachingData = new();
    }

    public sealed class Profile
    {
        public long saveTicks, installedTicks;
        public string? nickName;
        public int level, currentEpisode;
        public long allStarArenaEnteredTicks;
        public int currentTrophy, currentArenaWinStreakCount, currentMainLevelWinStreakCount;
        public AchievementData? achievementData;
    }

    static bool IsOld(Entry entry) => !AMatching.IsFresh(entry.userCachingData.saveTicks, ConstDataManager.I.Data.dataLifeTimeInSeconds);

    const string File = CustomLocalSaveManager.Path.CompetitorMultiPlayCachingDataPath;

    public static CompetitorMultiPlayCachingData Load()
    {
        var known = CustomLocalSaveManager.I?.GetObject<CompetitorMultiPlayCachingData>(File) ?? new();
        known.competitorUserCachingDataList.RemoveAll(static entry => entry.userUID == "" || IsOld(entry));
        return known;
    }

    public Profile? Find(string userUID) =>
        competitorUserCachingDataList.Find(entry => entry.userUID == userUID) is { } entry && !IsOld(entry) ? entry.userCachingData : null;

    public void Keep(List<PlayerDocument> heard)
    {
        var ids = heard.Select(static player => player.userUID).ToHashSet();
        competitorUserCachingDataList.RemoveAll(entry => ids.Contains(entry.userUID) || IsOld(entry));
        competitorUserCachingDataList.AddRange(heard.Where(static player => !string.IsNullOrEmpty(player.userUID)).Select(static player => new Entry
        {
            userUID = player.userUID!,
            userCachingData = new()
            {
                saveTicks = GameTimeManager.UtcNow.Ticks, installedTicks = player.installedTicks, nickName = player.nickName,
                level = player.currentLevel, currentEpisode = player.currentEpisode, allStarArenaEnteredTicks = player.allStarArenaEnteredTicks,
                currentTrophy = player.currentTrophy, currentArenaWinStreakCount = player.currentArenaWinStreakCount,
                currentMainLevelWinStreakCount = player.currentMainLevelWinStreakCount, achievementData = player.achievementData,
            },
        }));
        CustomLocalSaveManager.I?.ThreadSetObject(File, this);
    }
}
