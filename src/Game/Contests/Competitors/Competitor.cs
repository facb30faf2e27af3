namespace Fernwick;

/// <summary>A player in a contest, real or invented, with the data that other players may see.</summary>
public class Competitor
{
    [Field(99)] public string? userUID;
    [Field(PlayerFields.Device)] public string? deviceID;
    [Field(PlayerFields.StartLevel)] public int startLevel;
    [Field(PlayerFields.StartScore)] public int startScore;
    [Field(PlayerFields.Level)] public int currentLevel;
    [Field(PlayerFields.Score)] public int currentScore;
    [Field(PlayerFields.Seen)] public string? lastUpdateHour;
    [Field(PlayerFields.ToldAt)] public long lastUpdateTicks;
    [Field(PlayerFields.Name)] public string? nickName;
    [Field(PlayerFields.FakeTargetLevel)] public int fakeTargetLevel;
    [Field(PlayerFields.RaceStreak)] public int ponyRaceWinnersStreak;
    [Field(PlayerFields.Arena)] public long allStarArenaLastCycleStartTicks;
    [Field(PlayerFields.ArenaEntered)] public long allStarArenaEnteredTicks;
    [Field(PlayerFields.Trophies)] public int currentTrophy;
    [Field(PlayerFields.LastTrophies)] public int prevTrophy;
    [Field(PlayerFields.StartRounds)] public int startAllStarPlayCount;
    [Field(PlayerFields.Rounds)] public int currentAllStarPlayCount;
    [Field(PlayerFields.HasWonAll)] public bool isLastLevel;
    [Field(PlayerFields.LevelWonAt)] public long recentLevelClearTime;
    [Field(PlayerFields.Country)] public string? countryCode;
    [Field(PlayerFields.Version)] public string? currentVersion;

    /// <summary>Number of the animal that the player has chosen as a portrait, from 1.</summary>
    [Field(PlayerFields.Face)] public int face;

    /// <summary>True if the result is final, as after the finish of a race. Later news don't change it.</summary>
    [Field(PlayerFields.IsFinal)] public bool lockUpdate;

    /// <summary>Levels in `currentLevel` that an invented racer has won already, but that are hidden until `gainComesTicks`.</summary>
    [Field(101)] public int gainToCome;
    [Field(102)] public long gainComesTicks;

    /// <summary>League only: `currentScore` at the time of the player's last win.</summary>
    [Field(103)] public int scoreAtWin;

    public string GetID() => string.IsNullOrEmpty(userUID) ? deviceID ?? "" : userUID;
    public bool IsFakeUser() => IsFake(deviceID);

    /// <summary>True for an invented player. These make room for real ones.</summary>
    public bool IsInvented() => IsFakeUser() || IsInvented(GetID());

    public static bool IsInvented(string? id) => IsFake(id) || id is not null && Crowd.IsInvented(id);
    static bool IsFake(string? id) => id?.StartsWith(ContestManager.MultiPlayFakeDeviceID, StringComparison.Ordinal) ?? false;

    /// <summary>Takes over a new name and portrait. Invented players keep theirs.</summary>
    public void UpdateName(Competitor news)
    {
        if (!IsInvented()) (nickName, face) = (news.nickName, news.face);
    }

    /// <summary>Returns the levels that are still hidden at this time.</summary>
    public int GetGainToCome(long ticks) => gainComesTicks > ticks ? gainToCome : 0;
    int GainToCome => GetGainToCome(GameTimeManager.UtcNow.Ticks);

    /// <summary>Returns when the competitor reached the result that is shown, in UTC ticks.</summary>
    public long GetStandingTicks() => GainToCome > 0 ? lastUpdateTicks : Math.Max(lastUpdateTicks, gainComesTicks);

    public int GetLeagueStars() => currentScore - startScore;

    /// <summary>Stars that this competitor has won since the player's last win; 0 in old saves without `scoreAtWin`.</summary>
    public int GetLeagueGain() => scoreAtWin < startScore ? 0 : currentScore - scoreAtWin;

    /// <summary>Rounds of the arena count as levels in the race.</summary>
    public int GetPonyRaceCurrentLevel() => currentLevel - GainToCome + currentAllStarPlayCount - startAllStarPlayCount;
    public int GetPonyRacePlayLevel() => Math.Min(GetPonyRaceCurrentLevel() - startLevel, ConstDataManager.I.Data.ponyRaceObjectiveCount);
    public bool IsOverLevelPonyRace() => GetPonyRaceCurrentLevel() >= startLevel + ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
