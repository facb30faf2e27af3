namespace Fernwick;

/// What all players may know of one: their document in the cloud.
public sealed class LeagueCollectionFieldData : ServerUserData.MultiPlayUserData
{
    [FireStoreField(999)] public string? documentID;
    [FireStoreField(20)] public long installedTicks;
    [FireStoreField(31)] public long forestLeagueLastCycleEndUtcTimeTick;
    [FireStoreField(32)] public long forestLeaguePrevCycleEndUtcTimeTick;
    [FireStoreField(33)] public int forestLeaguePrevScore;
    [FireStoreField(34)] public AchievementData? achievementData;
    [FireStoreField(35)] public int currentEpisode;
    [FireStoreField(36)] public int currentArenaWinStreakCount;
    [FireStoreField(37)] public int currentMainLevelWinStreakCount;

    /// Others have written it: what can't be read is left out, and a name is made one that every screen can show.
    public static List<LeagueCollectionFieldData> ReadAll(IEnumerable<Fields> documents)
    {
        var read = new List<LeagueCollectionFieldData>();
        foreach (var document in documents)
        {
            try
            {
                var data = FireStoreExtension.MakeFromDictionaryByAttribute<LeagueCollectionFieldData>(document)!;
                (data.userUID, data.nickName) = (data.documentID, MultiPlayManager.MakePlainName(data.nickName));
                if (data.GetID() != "") read.Add(data);
            }
            catch (Exception e)
            {
                Log.Info("MultiPlay", $"A player's document can't be read: {e.Message}");
            }
        }
        return read;
    }

    /// The document has no other place for its ID.
    public Fields Write()
    {
        userUID = null;
        var document = FireStoreExtension.MakeToDictionaryByAttribute(this)!;
        document.Remove("99");
        return document;
    }

    public ServerUserData.MultiPlayUserData ToMultiPlayUserData()
    {
        lockUpdate = false;
        var fields = FireStoreExtension.MakeToDictionaryByAttribute(this);
        return FireStoreExtension.MakeFromDictionaryByAttribute<ServerUserData.MultiPlayUserData>(fields)!;
    }

    public void SetLastUpdatedTime(DateTime time) =>
        (lastUpdateTick, lastUpdateHour) = (time.Ticks, MultiPlayManager.MakeQueryableDividedBy10Min(time));
}

public sealed class AchievementData
{
    [FireStoreField(1)] public int arenaWinCount;
    [FireStoreField(2)] public int arenaAccumulatedTrophy;
    [FireStoreField(3)] public int arenaMaxTrophyInCycle;
    [FireStoreField(4)] public int arenaMaxWinStreakCount;
    [FireStoreField(5)] public int mainLevelMaxWinStreakCount;
    [FireStoreField(6)] public int firstTryClearCount;
    [FireStoreField(7)] public int ponyRaceWinCount;
    [FireStoreField(8)] public int leagueWinCount;
    [FireStoreField(9)] public int bingoClearCount;
    [FireStoreField(10)] public int grandCarnivalClearCount;
    [FireStoreField(12)] public int completedIslandCount;
    [FireStoreField(13)] public int completedAlbumCount;
}
