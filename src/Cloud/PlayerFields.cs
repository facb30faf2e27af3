namespace Fernwick;

/// <summary>Numbers of the fields in a player's league document, which all other players may read.
/// The view `players` of the server has the same names.</summary>
public static class PlayerFields
{
    public const string ID = "999", Device = "0", Name = "7", Face = "21", Country = "18", Version = "19", Installed = "20", IsFinal = "100";

    /// <summary>Time of the last upload. `ToldAt`: in ticks. `Seen`: as a key of ten minutes (see `PlayerSearch.KeyOf`).</summary>
    public const string ToldAt = "6", Seen = "5";

    public const string Level = "3", LevelWonAt = "17", HasWonAll = "16", Episode = "35", LevelStreak = "37", Achievements = "34";

    /// <summary>`Score`: stars in the league. `LeagueEnd`, `LastLeagueEnd`: ends of the player's present league and of the one before, in UTC ticks.
    /// `LastLeagueScore`: stars at the end of the league before.</summary>
    public const string Score = "4", LeagueEnd = "31", LastLeagueEnd = "32", LastLeagueScore = "33";

    /// <summary>Races won in a row.</summary>
    public const string RaceStreak = "9";

    /// <summary>`Arena`: start of the player's last arena. `ArenaEntered`: time when the player entered it. Both in UTC ticks.</summary>
    public const string Arena = "10", ArenaEntered = "11";

    /// <summary>`Trophies`: those of the last arena. `LastTrophies`: those of the arena before. `Rounds`: those of all arenas.</summary>
    public const string Trophies = "12", LastTrophies = "13", Rounds = "15", ArenaStreak = "36";

    /// <summary>Values at the start of a contest. Of these, a real player's document has `StartScore`.</summary>
    public const string StartLevel = "1", StartScore = "2", StartRounds = "14", FakeTargetLevel = "8";

    /// <summary>Number of each field in a player's profile, by its number in the league document.</summary>
    public static readonly IReadOnlyDictionary<string, string> InProfile = new Dictionary<string, string>
    {
        [ID] = "1", [Name] = "4", [Level] = "5", [ArenaEntered] = "6", [Trophies] = "7", [Achievements] = "8", [Episode] = "10", [Installed] = "11",
        [ArenaStreak] = "12", [LevelStreak] = "13", [ToldAt] = "14", [Country] = "19", [Device] = "100", [StartLevel] = "101", [StartScore] = "102",
        [Score] = "103", [Seen] = "104", [FakeTargetLevel] = "105", [RaceStreak] = "106", [Arena] = "107", [LastTrophies] = "108",
        [StartRounds] = "109", [Rounds] = "110", [HasWonAll] = "111", [LevelWonAt] = "112", [Version] = "113", [LeagueEnd] = "114",
        [LastLeagueEnd] = "115", [LastLeagueScore] = "116",
    };

    /// <summary>Longest text, and highest count. Rivals are saved with the player's own record:
    /// a stranger's server could spoil it with anything larger.</summary>
    const int LongestText = 100, MostCount = 10_000_000;

    static readonly long _firstTime = new DateTime(2000, 1, 1).Ticks, _lastTime = new DateTime(3000, 1, 1).Ticks;

    /// <summary>Fields that are texts. In all others, the game would read a text as a number.</summary>
    static readonly HashSet<string> _texts = [ID, Device, Name, Country, Version, Seen];

    /// <summary>Games leave out players whose documents aren't sound, so servers refuse them.</summary>
    public static bool AreSound(Fields document) => document.All(static field => field.Value switch
    {
        string text => _texts.Contains(field.Key) && text.Length <= LongestText,
        long number => number is >= 0 and <= MostCount || number >= _firstTime && number <= _lastTime,
        Fields fields => AreSound(fields),
        null or bool => true,
        _ => false,
    });

    /// <summary>Field of a profile with the IDs under which its player has signed in.</summary>
    public const string ProfileSignIns = "2";
}
