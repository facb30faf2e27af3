namespace Fernwick;

/// <summary>A player's document in the cloud, which all other players may read.</summary>
public sealed class PlayerDocument : Competitor
{
    [Field(PlayerFields.ID)] public string? documentID;
    [Field(PlayerFields.Installed)] public long installedTicks;
    [Field(PlayerFields.LeagueEnd)] public long forestLeagueLastCycleEndUtcTicks;
    [Field(PlayerFields.LastLeagueEnd)] public long forestLeaguePrevCycleEndUtcTicks;
    [Field(PlayerFields.LastLeagueScore)] public int forestLeaguePrevScore;
    [Field(PlayerFields.Achievements)] public AchievementData? achievementData;
    [Field(PlayerFields.Episode)] public int currentEpisode;
    [Field(PlayerFields.ArenaStreak)] public int currentArenaWinStreakCount;
    [Field(PlayerFields.LevelStreak)] public int currentMainLevelWinStreakCount;

    /// <summary>Reads the documents of other players. Leaves out those that can't be read,
    /// and changes names that not every screen can show.</summary>
    public static List<PlayerDocument> ReadAll(IEnumerable<Fields> documents)
    {
        var read = new List<PlayerDocument>();
        foreach (var document in documents.Where(PlayerFields.AreSound))
        {
            try
            {
                var data = CloudForm.MakeFromDictionaryByAttribute<PlayerDocument>(document)!;
                (data.userUID, data.nickName) = (data.documentID, ContestManager.MakePlainName(data.nickName));
                if (data.GetID() != "") read.Add(data);
            }
            catch (Exception e)
            {
                Log.Info("MultiPlay", $"A player's document can't be read: {e.Message}");
            }
        }
        return read;
    }

    /// <summary>Leaves out `userUID` (99): the document already has its ID in `documentID`.</summary>
    public Fields Write()
    {
        userUID = null;
        var document = CloudForm.MakeToDictionaryByAttribute(this)!;
        document.Remove("99");
        return document;
    }

    public Competitor ToCompetitor()
    {
        lockUpdate = false;
        var fields = CloudForm.MakeToDictionaryByAttribute(this);
        return CloudForm.MakeFromDictionaryByAttribute<Competitor>(fields)!;
    }

    public void SetLastUpdatedTime(DateTime time) =>
        (lastUpdateTicks, lastUpdateHour) = (time.Ticks, ContestManager.MakeQueryableDividedBy10Min(time));
}

public sealed class AchievementData
{
    [Field(1)] public int arenaWinCount;
    [Field(2)] public int arenaAccumulatedTrophy;
    [Field(3)] public int arenaMaxTrophyInCycle;
    [Field(4)] public int arenaMaxWinStreakCount;
    [Field(5)] public int mainLevelMaxWinStreakCount;
    [Field(6)] public int firstTryClearCount;
    [Field(7)] public int ponyRaceWinCount;
    [Field(8)] public int leagueWinCount;
    [Field(9)] public int bingoClearCount;
    [Field(10)] public int grandCarnivalClearCount;
    [Field(12)] public int completedIslandCount;
    [Field(13)] public int completedAlbumCount;
}
