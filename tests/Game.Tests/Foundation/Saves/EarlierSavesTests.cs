using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Nodes;
using Fernwick;
using Key = Fernwick.LocalSaveManager.Key;

namespace Game.Tests;

/// <summary>Reads saves of earlier versions, a file for each day. Each file holds all stored rows of several players: a new one, one with something
/// of everything, one in the carnival, and some with an interrupted level.</summary>
public sealed class EarlierSavesTests
{
    /// <summary>Time at which the player comes back, some minutes after the saves were written.</summary>
    static readonly DateTime _time = new(2026, 12, 24, 12, 15, 0);

    public static TheoryData<string> Days =>
        [.. Directory.GetFiles(SavedNames.FileOf(""), "*.gz").Select(static file => Path.GetFileName(file)[..^".json.gz".Length])];

    static JsonObject Read(string day)
    {
        using var file = new GZipStream(File.OpenRead(SavedNames.FileOf($"{day}.json.gz")), CompressionMode.Decompress);
        return JsonNode.Parse(file)!.AsObject();
    }

    [Theory]
    [MemberData(nameof(Days))]
    public void Each_value_of_an_earlier_save_is_read(string day)
    {
        var lost = new List<string>();
        foreach (var (_, rows) in Read(day))
            foreach (var (key, value) in rows!.AsObject())
                if (SavedNames.FindRecord(key) is { } record) Compare(record, value!.GetValue<string>(), lost);
                else Assert.True(SavedNames.IsDropped(key) || key is Key.BirthTime or Key.Language or Key.NextSampleAd, key);
        Assert.Equal([], lost.Distinct());
    }

    static void Compare(string record, string text, List<string> lost)
    {
        var fresh = SavedNames.Rewrite(text, SavedNames.GetType(record), withKinds: text.StartsWith("{\"__type\""));
        Compare(record, JsonDocument.Parse(text).RootElement, JsonDocument.Parse(fresh).RootElement, lost);
    }

    /// <summary>Adds the paths of all values that the new record lacks to `lost`. A field may have another name in the new record.</summary>
    static void Compare(string path, JsonElement old, JsonElement fresh, List<string> lost)
    {
        if (old.ValueKind == JsonValueKind.Object && fresh.ValueKind == JsonValueKind.Object)
        {
            var left = fresh.EnumerateObject().ToDictionary(static field => field.Name, static field => field.Value);
            var renamed = new List<JsonProperty>();
            foreach (var field in old.EnumerateObject())
                if (field.Name == "__type") continue;
                else if (left.Remove(field.Name, out var value)) Compare($"{path}.{field.Name}", field.Value, value, lost);
                else renamed.Add(field);
            foreach (var field in renamed)
                if (left.FirstOrDefault(other => IsSame(field.Value, other.Value)).Key is { } name) left.Remove(name);
                else if (!IsEmpty(field.Value) && !SavedNames.IsDropped($"{path}.{field.Name}")) lost.Add($"{path}.{field.Name}");
        }
        else if (old.ValueKind == JsonValueKind.Array && fresh.ValueKind == JsonValueKind.Array && old.GetArrayLength() == fresh.GetArrayLength())
            foreach (var (item, other) in old.EnumerateArray().Zip(fresh.EnumerateArray())) Compare($"{path}[]", item, other, lost);
        else if (old.GetRawText() != fresh.GetRawText()) lost.Add($"{path}: {old.GetRawText()} is {fresh.GetRawText()} now");
        else if (path.EndsWith(".board") && old.GetString() is ['{', ..] board) Compare(nameof(InGameSnapshot), board, lost);
    }

    static bool IsSame(JsonElement old, JsonElement fresh)
    {
        var lost = new List<string>();
        Compare("", old, fresh, lost);
        return lost.Count == 0;
    }

    static bool IsEmpty(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Object => value.EnumerateObject().All(static field => IsEmpty(field.Value)),
        JsonValueKind.Array => value.GetArrayLength() == 0,
        _ => value.GetRawText() is "0" or "false" or "null" or "\"\"",
    };

    /// <summary>The players come back in the middle of a level, except those of the first version,
    /// in which leaving a level meant losing it.</summary>
    [Theory]
    [MemberData(nameof(Days))]
    public void Earlier_players_go_on_with_all_that_they_had(string day)
    {
        foreach (var (player, rows) in Read(day).Where(static player => !player.Key.StartsWith("level")))
        {
            var store = new KeyValueStore();
            foreach (var (key, value) in rows!.AsObject())
                if (value!.GetValueKind() == JsonValueKind.Number) store.Set(key, value.GetValue<int>());
                else store.Set(key, value.GetValue<string>());
            var before = Json.JsonToObject<PlayerRecord>(store.GetText(store.FindKeys(Key.ServerUserData)[0]))!;
            var hasLevel = store.FindKeys(Key.WaitingLevel).Length > 0;
            if (player == "full") Assert.Equal(day != "2026-12-23", hasLevel);

            using var errors = new Errors();
            using var visit = new HeadlessVisit(store, new MovedClock(_time));
            // The level of this player has been replaced since.
            if (player == "carnival" && hasLevel && string.CompareOrdinal(day, "2026-12-30") < 0)
            {
                visit.Enter();
                Assert.Equal(PageID.NewLobby, HeadlessVisit.Page);
                Assert.Empty(errors.Messages);
                continue;
            }
            if (hasLevel) visit.Until(() => HeadlessVisit.Popup != PopupID.None || visit.World.Find<InGameManager>() is { State: InGameState.Play });
            else visit.Enter();
            if (hasLevel) Assert.Equal((PageID.InGame, 3), (HeadlessVisit.Page, visit.Level.GoalManager.ElapsedMoveCount));
            Assert.Equal(Describe(before), Describe(HeadlessVisit.Player.Record));
            if (player == "full")
                Assert.All(Enum.GetValues<TimeBasedItemType>().Where(static type => type != TimeBasedItemType.None),
                    static type => Assert.InRange(new TimeSpan(HeadlessVisit.Player.GetTimeLeft(type)).TotalHours, 9.9, 13));
            Assert.Empty(errors.Messages);
        }
    }

    static string Describe(PlayerRecord record) => string.Join('\n',
        $"level {record.level}, coins {record.GetCoin()}, lives {record.GetLife()}, tickets {record.GetTicket()}, energy {record.GetEnergy()}",
        $"stars {record.star}, letters {record.surplusLifeDataList!.Count}, coins in a letter {record.csRewardData.coin}",
        $"boosters {string.Join(' ', Enumerable.Range(1, 4).Select(record.GetBoosterCount))}",
        $"power-ups {string.Join(' ', Enum.GetValues<PrePlayBoosterType>().Select(record.GetPrePlayBoosterCount))}",
        $"purchases {record.purchasedShopItemDataList!.Count}",
        $"skills {string.Join(' ', record.userSkillData!.userSkillGroupDataList.Select(static skill => skill.ID))}",
        $"island {record.mergeData.currentEpisodeID}",
        $"things {string.Join(' ', record.mergeData.mergeBaseElementDataList.Select(static thing => thing.ID))}");
}
