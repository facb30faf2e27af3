using System.Text.Json;
using System.Text.Json.Nodes;

namespace Fernwick.CloudServer;

/// What all players read of each other must be sound. The game's own tables say what that is.
public sealed class LeagueRules
{
    const int MostBytes = 4096;

    static readonly JsonDocumentOptions asWritten = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly int shortestName, longestName;
    readonly List<string> badWords = Read("BadWordData", "word");

    public int LastLevel { get; }
    public Crowd Crowd { get; }

    public LeagueRules(int? lastLevel)
    {
        using var constants = Open("ConstData");
        shortestName = constants.RootElement.GetProperty("nickNameMinLength").GetInt32();
        longestName = constants.RootElement.GetProperty("nickNameMaxLength").GetInt32();
        using var versions = Open("VersionData");
        LastLevel = lastLevel ?? versions.RootElement.EnumerateArray().Max(static row => row.GetProperty("maxLevel").GetInt32());
        Crowd = new(Read("MultiPlayFakeUserData", "nickName"), LastLevel);
    }

    static JsonDocument Open(string table) => JsonDocument.Parse(typeof(LeagueRules).Assembly.GetManifestResourceStream(table)!, asWritten);

    static List<string> Read(string table, string column)
    {
        using var rows = Open(table);
        return [.. rows.RootElement.EnumerateArray().Select(row => row.GetProperty(column).GetString()!)];
    }

    /// The document as it may be kept, with the server's time; null for one that others must not see.
    public string? Check(string id, string fields, DateTime now)
    {
        if (fields.Length > MostBytes || JsonNode.Parse(fields) is not JsonObject document || TextOf("999") != id) return null;
        if (NumberOf("3") is not { } level || level < 1 || level > LastLevel + 1 || NumberOf("12") is null || NumberOf("17") is null) return null;
        if (TextOf("7") is not { } name || name.Length < shortestName || name.Length > longestName || !Nicknames.IsWritable(name)) return null;
        if (badWords.Exists(word => name.Contains(word, StringComparison.OrdinalIgnoreCase))) return null;
        document["5"] = PlayerSearch.KeyOf(now);
        document["6"] = now.Ticks;
        return document.ToJsonString();

        string? TextOf(string key) => document[key] is JsonValue value && value.TryGetValue(out string? text) ? text : null;
        long? NumberOf(string key) => document[key] is JsonValue value && value.TryGetValue(out long number) ? number : null;
    }
}
