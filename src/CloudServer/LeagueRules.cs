using System.Text.Json;
using static Fernwick.CloudServer.Shape;
using static Fernwick.PlayerFields;

namespace Fernwick.CloudServer;

/// <summary>Checks the documents that players write about themselves, since all others read them. Most limits come from the game's tables.</summary>
public sealed partial class LeagueRules
{
    /// <summary>Most trophies that a round of the arena can bring.</summary>
    const int MostTrophies = 5;

    static readonly JsonDocumentOptions _asWritten = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly Kind _id = Key(Documents.LongestID), _count = Whole(0, 1_000_000);
    static readonly Shape _achievements = new(Enumerable.Range(1, 13).ToDictionary(static number => $"{number}", static _ => _count));

    readonly int _shortestName, _longestName;
    readonly BadWords _badWords;
    readonly Shape _league, _profile;

    public int LastLevel { get; }

    /// <summary>Levels by which a rival in the arena may be above or below the player.</summary>
    public int FarthestInArena { get; }

    public Crowd Crowd { get; }

    public LeagueRules(int? lastLevel)
    {
        using var constants = Open("ConstData");
        _shortestName = Constant("nickNameMinLength");
        _longestName = Constant("nickNameMaxLength");
        FarthestInArena = Constant("allStarArenaLevelDiffWithMe");
        using var words = Open("BadWordData");
        _badWords = new(words.RootElement.EnumerateArray().Select(static row => (row.GetProperty("word").GetString()!, Says(row, "isWhole"))));
        using var versions = Open("VersionData");
        LastLevel = lastLevel ?? versions.RootElement.EnumerateArray().Max(static row => row.GetProperty("maxLevel").GetInt32());
        using var names = Open("MultiPlayFakeUserData");
        using var countries = Open("CountrySettingData");
        Crowd = new([.. names.RootElement.EnumerateArray().Select(static row => row.GetProperty("nickName").GetString()!)], LastLevel)
        {
            Places = new(countries.RootElement.EnumerateArray().Where(static row => Says(row, "useCountryRanking"))
                .Select(static row => row.GetProperty("country").GetString()!)),
        };

        var level = Whole(1, LastLevel + 1);
        var trophies = Whole(0, MostTrophies * Crowd.ArenaRounds);
        Kind name = value => value is string text && IsName(text) ? text : throw new Refusal("This name can't be shown to others.");
        Kind country = static value => value as string is { Length: 0 or 2 } code && code.All(char.IsAsciiLetter) ? code : "";
        // The clock may have been wrong at the first start of the game, long ago.
        Kind installed = static value => Time(value) is long time ? Math.Max(time, Crowd.FirstArena.Ticks) : null;
        var fields = new Dictionary<string, Kind>
        {
            [ID] = _id, [Device] = _id, [Name] = name, [Face] = _count, [Country] = country, [PlayerFields.Version] = Text(30),
            [Installed] = installed, [IsFinal] = Flag, [Seen] = Text(20), [ToldAt] = Time, [Level] = level, [LevelWonAt] = Time, [HasWonAll] = Flag,
            [Episode] = _count, [LevelStreak] = _count, [Achievements] = Map(_achievements), [Score] = _count, [LeagueEnd] = Time,
            [LastLeagueEnd] = Time, [LastLeagueScore] = _count, [RaceStreak] = _count, [Arena] = Time, [ArenaEntered] = Time, [Trophies] = trophies,
            [LastTrophies] = trophies, [Rounds] = _count, [ArenaStreak] = _count, [StartLevel] = _count, [StartScore] = _count,
            [StartRounds] = _count, [FakeTargetLevel] = _count,
        };
        _league = new(fields);
        _profile = new(new(InProfile.ToDictionary(static field => field.Value, field => fields[field.Key])) { [ProfileSignIns] = ListOf(_id, 4) });

        int Constant(string constant) => constants.RootElement.GetProperty(constant).GetInt32();
    }

    static JsonDocument Open(string table) => JsonDocument.Parse(typeof(LeagueRules).Assembly.GetManifestResourceStream(table)!, _asWritten);

    static bool Says(JsonElement row, string column) => row.TryGetProperty(column, out var flag) && flag.GetBoolean();

    bool IsName(string name) => name.Length >= _shortestName && name.Length <= _longestName && NickNames.IsPlain(name)
        && !_badWords.AreIn(name);

    // ---- checks of new documents

    /// <summary>Returns a checked league document, with the present time.
    /// Refuses the document if a field is missing that other players need.</summary>
    public Fields ReadLeague(string id, string document, DateTime now)
    {
        var read = _league.Read(document);
        if (read.GetValueOrDefault(ID) as string != id) throw new Refusal($"Field {ID} must be the document's own ID.");
        foreach (var field in (string[])[Level, Name, Trophies, LevelWonAt])
            if (!read.ContainsKey(field)) throw new Refusal($"Field {field} is missing.");
        if (IsInvented(id) || IsInvented(read.GetValueOrDefault(Device) as string ?? ""))
            throw new Refusal("Invented players write nothing.", StatusCodes.Status403Forbidden);
        var rounds = Crowd.ArenaRounds * (1 + ArenaAt(now.Ticks));
        if (read.NumberOf(Rounds) > rounds) throw new Refusal($"Nobody has played more than {rounds} rounds of the arena.");
        if (read.NumberOf(Trophies) > MostTrophies * read.NumberOf(Rounds)) throw new Refusal("So few rounds never bring so many trophies.");
        (read[Seen], read[ToldAt]) = (PlayerSearch.KeyOf(now), now.Ticks);
        // Trophies count until the end of the arena that was entered.
        var arena = read.NumberOf(Arena);
        if (arena < Crowd.FirstArena.Ticks || arena > now.Ticks) (read[Arena], read[ArenaEntered]) = (0L, 0L);
        else read[ArenaEntered] = Math.Clamp(read.NumberOf(ArenaEntered), arena, Math.Min(arena + Crowd.ArenaLength.Ticks - 1, now.Ticks));
        read.TryAdd(Country, "");
        return AreSound(read) ? read : throw new Refusal("Nobody has such a number.");
    }

    public Fields ReadProfile(string document) => _profile.Read(document);

    /// <summary>A report has the same fields as a league document.</summary>
    public Fields ReadReport(string document) => _league.Read(document);

    public bool Knows(string numberOfLeague) => _league.Knows(numberOfLeague);

    /// <summary>Returns the number of the arena at this time, from 0.</summary>
    static long ArenaAt(long ticks) => (ticks - Crowd.FirstArena.Ticks) / Crowd.ArenaLength.Ticks;

    static bool IsInvented(string id) => Crowd.IsInvented(id) || id.StartsWith(Crowd.InventedByGames, StringComparison.Ordinal);
}
