using System.Text.Json;
using static Fernwick.CloudServer.Shape;

namespace Fernwick.CloudServer;

/// Checks the documents that players write about themselves, since all others read them. Most limits come from the game's tables.
public sealed class LeagueRules
{
    /// Levels that the server believes a player to win at once, and in each hour. The first number also covers levels from before the player's first
    /// contact with the server.
    const int LevelsAtOnce = 30, LevelsAnHour = 60;

    /// Levels a day that nobody exceeds for long.
    const int LevelsADay = 50;

    /// Most stars that a level can bring in the league (a very hard one at double time), and most trophies of an arena round.
    const int MostScore = 6, MostTrophies = 5;

    /// Start of the IDs of rivals whom each game invents for itself.
    const string InventedByGames = "did.multiPlay.fake";

    static readonly JsonDocumentOptions _asWritten = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly Kind _id = Text(100), _count = Whole(0, 1_000_000);
    static readonly Shape _achievements = new(Enumerable.Range(1, 13).ToDictionary(static number => $"{number}", static _ => _count));

    readonly int _shortestName, _longestName, _arenaRounds;
    readonly BadWords _badWords;
    readonly Shape _league, _profile;

    public int LastLevel { get; }
    public Crowd Crowd { get; }

    public LeagueRules(int? lastLevel)
    {
        using var constants = Open("ConstData");
        _shortestName = Constant("nickNameMinLength");
        _longestName = Constant("nickNameMaxLength");
        _arenaRounds = Constant("allStarArenaRoundMax");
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

        var (level, score) = (Whole(1, LastLevel + 1), Whole(0, MostScore * (LastLevel + 1) + 100_000));
        var trophies = Whole(0, MostTrophies * _arenaRounds);
        Kind name = value => value is string text && IsName(text) ? text : throw new Refusal("This name can't be shown to others.");
        Kind key = Text(20), country = static value => value as string is { Length: 0 or 2 } code && code.All(char.IsAsciiLetter) ? code : "";
        // The numbers are those of the game's PlayerDocument.
        _league = new(new()
        {
            ["0"] = _id, ["1"] = _count, ["2"] = _count, ["3"] = level, ["4"] = score, ["5"] = key, ["6"] = Time, ["7"] = name,
            ["8"] = _count, ["9"] = _count, ["10"] = Time, ["11"] = Time, ["12"] = trophies, ["13"] = trophies, ["14"] = _count,
            ["15"] = _count, ["16"] = Flag, ["17"] = Time, ["18"] = country, ["19"] = Text(30), ["20"] = Time, ["21"] = _count,
            ["31"] = Time, ["32"] = Time, ["33"] = score, ["34"] = Map(_achievements), ["35"] = _count, ["36"] = _count,
            ["37"] = _count, ["100"] = Flag, ["999"] = _id,
        });
        _profile = new(new()
        {
            ["1"] = _id, ["2"] = ListOf(_id, 4), ["4"] = name, ["5"] = level, ["6"] = Time, ["7"] = trophies,
            ["8"] = Map(_achievements), ["10"] = _count, ["11"] = Time, ["12"] = _count, ["13"] = _count, ["14"] = Time,
            ["19"] = country, ["100"] = _id, ["101"] = _count, ["102"] = _count, ["103"] = score, ["104"] = key, ["105"] = _count,
            ["106"] = _count, ["107"] = Time, ["108"] = trophies, ["109"] = _count, ["110"] = _count, ["111"] = Flag, ["112"] = Time,
            ["113"] = Text(30), ["114"] = Time, ["115"] = Time, ["116"] = score,
        });

        int Constant(string constant) => constants.RootElement.GetProperty(constant).GetInt32();
    }

    static JsonDocument Open(string table) => JsonDocument.Parse(typeof(LeagueRules).Assembly.GetManifestResourceStream(table)!, _asWritten);

    static bool Says(JsonElement row, string column) => row.TryGetProperty(column, out var flag) && flag.GetBoolean();

    bool IsName(string name) => name.Length >= _shortestName && name.Length <= _longestName && NickNames.IsPlain(name)
        && !_badWords.AreIn(name);

    // ---- checks of new documents

    /// Returns a checked league document, with the present time. Refuses it if a field is missing that others need.
    public Fields ReadLeague(string id, string document, DateTime now)
    {
        var read = _league.Read(document);
        if (read.GetValueOrDefault("999") as string != id) throw new Refusal("Field 999 must be the document's own ID.");
        foreach (var field in (string[])["3", "7", "12", "17"]) if (!read.ContainsKey(field)) throw new Refusal($"Field {field} is missing.");
        if (IsInvented(id) || IsInvented(read.GetValueOrDefault("0") as string ?? ""))
            throw new Refusal("Invented players write nothing.", StatusCodes.Status403Forbidden);
        var rounds = _arenaRounds * (1 + (long)((now - Crowd.FirstArena) / Crowd.ArenaLength));
        if (NumberOf(read, "15") > rounds) throw new Refusal($"Nobody has played more than {rounds} rounds of the arena.");
        if (NumberOf(read, "12") > MostTrophies * NumberOf(read, "15")) throw new Refusal("So few rounds never bring so many trophies.");
        (read["5"], read["6"]) = (PlayerSearch.KeyOf(now), now.Ticks);
        read["17"] = Math.Min(NumberOf(read, "17"), now.Ticks);
        return read;
    }

    public Fields ReadProfile(string document) => _profile.Read(document);

    /// A report has the same fields as a league document.
    public Fields ReadReport(string document) => _league.Read(document);

    public bool Knows(string numberOfLeague) => _league.Knows(numberOfLeague);

    // ---- limits of progress

    /// Lowers level and score to what can be won in the time since the player's first document. A wrong clock, a second computer or an older game may
    /// be the reason, so the rest counts as soon as it is possible. The score may grow without new levels, because levels of the carnival bring
    /// stars, too.
    public static void Bound(Fields document, Fields before, Fields began)
    {
        var now = NumberOf(document, "6");
        var hours = (now - NumberOf(began, "6")) / TimeSpan.TicksPerHour;
        var level = Math.Min(NumberOf(document, "3"), Math.Max(NumberOf(before, "3"), NumberOf(began, "3") + LevelsAtOnce + LevelsAnHour * hours));
        var rounds = NumberOf(document, "15") - NumberOf(began, "15");
        var levels = Math.Max(0, level - NumberOf(began, "3")) + LevelsADay * hours / 24;
        var score = NumberOf(began, "4") + MostScore * levels + Math.Max(0, rounds);
        (document["3"], document["4"]) = (level, Math.Min(NumberOf(document, "4"), Math.Max(NumberOf(before, "4"), score)));
        document["33"] = Math.Min(NumberOf(document, "33"), NumberOf(document, "4"));
        if (level > NumberOf(before, "3")) document["17"] = Math.Max(NumberOf(document, "17"), NumberOf(before, "17"));
    }

    /// True if the player may stand in the rankings: with an account, or once the level can be reached in the time since the first document.
    public static bool IsRanked(Fields document, Fields began, Player player) => player.Account is not null
        || NumberOf(document, "3") <= LevelsAtOnce + LevelsADay * (NumberOf(document, "6") - NumberOf(began, "6")) / TimeSpan.TicksPerDay;

    internal static long NumberOf(Fields document, string number) => document.GetValueOrDefault(number) as long? ?? 0;
    static bool IsInvented(string id) => Crowd.IsInvented(id) || id.StartsWith(InventedByGames, StringComparison.Ordinal);
}
