using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Fernwick;
using Key = Fernwick.LocalSaveManager.Key;

namespace Game.Tests;

/// <summary>Names of all fields that the game saves or has ever saved, one a line:
/// the key of the record, the way to the field, and its type.</summary>
static partial class SavedNames
{
    /// <summary>Names that the game no longer reads, grouped by the reason. Each name also stands for all names below it.</summary>
    static readonly Dictionary<string, string[]> _dropped = new()
    {
        ["A screen has shown something, or the game has told a server, and does so once more."] =
        [
            "USERINFO.allStarArenaLastServerSyncResult", "USERINFO.allStarArenaLastShownRanking", "USERINFO.calledToIslandLevel",
            "USERINFO.contentEventHistory[].isMarkedFrameDealBadge", "USERINFO.contentEventHistory[].isShownAlertBadge",
            "USERINFO.contentEventHistory[].isShownComingSoon", "USERINFO.countryRankingLastServerSyncResult",
            "USERINFO.customRewardAppearOnceAnimation", "USERINFO.dailyBonusShownDay", "USERINFO.forestLeagueLastLobbyAnimName",
            "USERINFO.forestLeagueLastServerSyncResult", "USERINFO.forestLeagueLastShownAlertTick", "USERINFO.forestLeagueLastShownCompetitorList",
            "USERINFO.forestLeagueLastShownRanking", "USERINFO.hasToldSkill", "USERINFO.inAppReviewCount", "USERINFO.inAppReviewLastStep",
            "USERINFO.inAppReviewLastStepTimeTicks", "USERINFO.inAppReviewStep1Count", "USERINFO.inAppReviewStep1LastAppVersion",
            "USERINFO.inAppReviewStep2Count", "USERINFO.inAppReviewStep2LastAppVersion", "USERINFO.lastClickedNeverEndingParadeIconTimeTicks",
            "USERINFO.lastClickedStarPathTimeTicks", "USERINFO.lastShowAllStarArenaStartPopupForLastMainLevelUID",
            "USERINFO.lastShowAppearStarPathTimeTicks", "USERINFO.loadingTipDay", "USERINFO.loadingTipsOfDay",
            "USERINFO.multiPlayLastServerSentLevel", "USERINFO.paradeWagonShownDay",
            "USERINFO.ponyRaceLastAccumulatedAttendCountForAlert", "USERINFO.ponyRaceLastAccumulatedAttendCountForAnim",
            "USERINFO.ponyRaceLastPreparingDataServerSyncTick", "USERINFO.ponyRaceLastServerSyncResult",
            "USERINFO.ponyRaceRecordList[].isReachedGoal", "USERINFO.seasonHistory[].isShownComingSoon", "USERINFO.worldRankingLastServerSyncResult",
        ],
        ["Nothing was paid in the store of the first days."] =
        [
            "IAPLOCALDATA",
        ],
        ["Accounts of the first days are gone: players sign in again."] =
        [
            "PLATFORMDATA.isLoggedInApple", "PLATFORMDATA.isLoggedInFacebook", "SERVERUSERDATA.documentID", "SERVERUSERDATA.lastServerUploadTicks",
            "SERVERUSERDATA.signInUserIDList[]",
        ],
        ["What happens in an account no longer changes the other games of a computer."] =
        [
            "SERVERUSERDATA.copyOf",
        ],
        ["Only developers had use for them."] =
        [
            "LASTSTARTINFO.autoAIPrefabPath", "LASTSTARTINFO.autoRepeatPrefabPath", "USERINFO.branchWhenAdded",
            "USERINFO.projectDirectoryWhenAdded",
        ],
    };

    public static bool IsDropped(string path) => _dropped.Values.Any(names => Array.Exists(names, name =>
        path.StartsWith(name, StringComparison.Ordinal) && (path.Length == name.Length || path[name.Length] is '.' or '[' or ' ')));

    /// <summary>Class of the record under each key. A record that is stored as text within another one stands under the name of its class.</summary>
    static readonly Dictionary<string, Type> _records = new()
    {
        [Key.ServerUserData] = typeof(PlayerRecord), [Key.UserInfo] = typeof(PlayerNotes), [Key.UserIDListInfo] = typeof(UserIDListInfo),
        ["RECORDNOTES"] = typeof(RecordNotes), [Key.UsedBoosterInfo] = typeof(UsedBoosterInfo), [Key.KeptBoosterInfo] = typeof(UsedBoosterInfo),
        [Key.BegunLevel] = typeof(BegunLevel), [Key.WaitingLevel] = typeof(WaitingLevel), [Key.RestingLevels] = typeof(RestingLevel.Shelf),
        [Key.LastStartInfo] = typeof(InGameStartInfo), [Key.LapseOfDate] = typeof(ContestManager.LapseOfDate),
        [Key.PlatformData] = typeof(PlatformData),
        [Key.ResourceThemeShowInfo] = typeof(UserResourceThemeShowInfo), [Key.LogLocalData] = typeof(LocalLogData),
        [Key.AlertBadge] = typeof(UIAlertManager.AlertData),
        [nameof(InGameSnapshot)] = typeof(InGameSnapshot), [nameof(AElementParam)] = typeof(AElementParam),
        [nameof(AMergeElementParam)] = typeof(AMergeElementParam),
    };

    /// <summary>Returns the name under which the record with this key is listed, or null for a plain value.
    /// The key may contain the player's ID.</summary>
    public static string? FindRecord(string key) => Array.Find(key.Split('_'), _records.ContainsKey);
    public static Type GetType(string record) => _records[record];

    public static string FileOf(string name) => Path.Combine(AppContext.BaseDirectory, "Foundation", "Saves", name);
    public static string SourceOf(string name, [CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, name);

    // ---- the names of today

    public static IEnumerable<string> OfToday() => _records.SelectMany(static record => Walk(record.Key, record.Value, [])).Distinct();

    static IEnumerable<string> Walk(string path, Type type, Type[] outer)
    {
        if (type.IsArray) return Walk($"{path}[]", type.GetElementType()!, outer);
        if (type.IsGenericType) return Walk($"{path}[]", type.GetGenericArguments()[0], outer);
        if (type == typeof(string)) return [$"{path} text"];
        if (type == typeof(bool)) return [$"{path} flag"];
        if (type.IsPrimitive) return [$"{path} number"];
        if (type.IsEnum) return [$"{path} number", .. Enum.GetNames(type).Select(name => $"{type.Name}.{name} = {(int)Enum.Parse(type, name)}")];
        if (outer.Contains(type)) return [];
        Type[] inner = [.. outer, type];
        var kinds = type.GetCustomAttributes<JsonDerivedTypeAttribute>(false)
            .SelectMany(kind => WalkFields($"{path}<{kind.TypeDiscriminator}>", kind.DerivedType, inner));
        return type.IsAbstract ? kinds : WalkFields(path, type, inner).Concat(kinds);
    }

    static IEnumerable<string> WalkFields(string path, Type type, Type[] outer) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(static field => !field.IsDefined(typeof(JsonIgnoreAttribute)))
            .SelectMany(field => Walk($"{path}.{field.Name}", field.FieldType, outer));

    // ---- reading saved values

    /// <summary>Returns true if the game still reads this field: two different values then give two different records.</summary>
    public static bool IsRead(string line)
    {
        var end = line.LastIndexOf(' ');
        var (path, type) = (line[..end], line[(end + 1)..]);
        var key = Steps().Split(path)[0];
        var steps = Steps().Matches(path[key.Length..]).Select(static step => step.Value).ToArray();
        var (one, other) = type switch { "flag" => ("false", "true"), "text" => ("\"1\"", "\"2\""), _ => ("1", "2") };
        return _records.TryGetValue(key, out var record) && Read(one) != Read(other);

        string Read(string value) => Rewrite(Write(steps, value), record, withKinds: true);
    }

    /// <summary>Returns the text of a record as the game would write it again.</summary>
    public static string Rewrite(string json, Type record, bool withKinds)
    {
        var read = typeof(Json).GetMethod(nameof(Json.JsonToObject), [typeof(string)])!.MakeGenericMethod(record).Invoke(null, [json])!;
        return withKinds ? Json.ObjectToJsonWithTypeHintName(read) : Json.ObjectToJson(read);
    }

    [GeneratedRegex(@"\.\w+|\[\]|<[^>]+>")]
    private static partial Regex Steps();

    /// <summary>Writes a record that holds only this value.</summary>
    static string Write(ReadOnlySpan<string> steps, string value) => steps switch
    {
        [] => value,
        ["[]", .. var rest] => $"[{Write(rest, value)}]",
        [['<', .. var kind, '>'], var field, .. var rest] => $$"""{"__type":"{{kind}}","{{field[1..]}}":{{Write(rest, value)}}}""",
        [var field, .. var rest] => $$"""{"{{field[1..]}}":{{Write(rest, value)}}}""",
    };
}
