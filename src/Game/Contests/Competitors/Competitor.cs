namespace Fernwick;

/// What other players may know of one who competes.
public class Competitor
{
    [Field(99)] public string? userUID;
    [Field(0)] public string? deviceID;
    [Field(1)] public int startLevel;
    [Field(2)] public int startScore;
    [Field(3)] public int currentLevel;
    [Field(4)] public int currentScore;
    [Field(5)] public string? lastUpdateHour;
    [Field(6)] public long lastUpdateTicks;
    [Field(7)] public string? nickName;
    [Field(8)] public int fakeTargetLevel;
    [Field(9)] public int ponyRaceWinnersStreak;
    [Field(10)] public long allStarArenaLastCycleStartTicks;
    [Field(11)] public long allStarArenaEnteredTicks;
    [Field(12)] public int currentTrophy;
    [Field(13)] public int prevTrophy;
    [Field(14)] public int startAllStarPlayCount;
    [Field(15)] public int currentAllStarPlayCount;
    [Field(16)] public bool isLastLevel;
    [Field(17)] public long recentLevelClearTime;
    [Field(18)] public string? countryCode;
    [Field(19)] public string? currentVersion;

    /// The animal that they have chosen, from 1 on.
    [Field(21)] public int face;

    /// Who has arrived stays there: later news change nothing.
    [Field(100)] public bool lockUpdate;

    /// What an invented racer wins during the player's next level is part of theirs already, but nobody sees it until this moment.
    [Field(101)] public int gainToCome;
    [Field(102)] public long gainComesTicks;

    /// In a league: when the player last won a level.
    [Field(103)] public int scoreAtWin;

    public string GetID() => string.IsNullOrEmpty(userUID) ? deviceID ?? "" : userUID;
    public bool IsFakeUser() => IsFake(deviceID);

    /// They hold a place until a real player comes.
    public bool IsInvented() => IsFakeUser() || IsInvented(GetID());

    public static bool IsInvented(string? id) => IsFake(id) || id is not null && Crowd.IsInvented(id);
    static bool IsFake(string? id) => id?.StartsWith(ContestManager.MULTI_PLAY_FAKE_DEVICE_ID, StringComparison.Ordinal) ?? false;

    /// Invented ones stay who they were when they joined.
    public void HearName(Competitor news)
    {
        if (!IsInvented()) (nickName, face) = (news.nickName, news.face);
    }

    /// What nobody sees yet at that time.
    public int GetGainToCome(long ticks) => gainComesTicks > ticks ? gainToCome : 0;
    int GainToCome => GetGainToCome(GameTimeManager.UtcNow.Ticks);

    /// Since when they stand where they are seen now.
    public long GetStandingTicks() => GainToCome > 0 ? lastUpdateTicks : Math.Max(lastUpdateTicks, gainComesTicks);

    public int GetLeagueStars() => currentScore - startScore;

    /// Since the player's last win. Earlier games didn't note where that found them.
    public int GetLeagueGain() => scoreAtWin < startScore ? 0 : currentScore - scoreAtWin;

    /// Levels of the arena count in the race.
    public int GetPonyRaceCurrentLevel() => currentLevel - GainToCome + currentAllStarPlayCount - startAllStarPlayCount;
    public int GetPonyRacePlayLevel() => Math.Min(GetPonyRaceCurrentLevel() - startLevel, ConstDataManager.I.Data.ponyRaceObjectiveCount);
    public bool IsOverLevelPonyRace() => GetPonyRaceCurrentLevel() >= startLevel + ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
