using System.Text.Json;
using Fernwick;
using Game.Tests;

/// <summary>Time of the work that every protocol does with a record, for a player whose record has about 100 KB.</summary>
static class RecordRows
{
    static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };

    public static void Run(Bench bench)
    {
        using var world = new World(1);
        var record = RichRecord.Make();
        record.episodePuzzleDataList.Clear();
        var folder = Directory.CreateTempSubdirectory("fernwick").FullName;
        using (var store = new KeyValueStore(folder)) bench.AtMostOnce("record: copied and stored", 0.8, () =>
        {
            var copy = record.Clone();
            copy.level++;
            using var json = Json.WriteJson(copy);
            store.Set("record", json.Written);
        });
        Directory.Delete(folder, true);
        var player = new PlayerView();
        GameApp.Prepare(world);
        DataManager.Init();
        ConstDataManager.Init();
        bench.AtMost("record: the copy that screens see", 0.5, () => player.SetInfo(record));
        bench.Beside("record: JSON, beside a general serializer", 0.5, () => Json.WriteJson(record).Dispose(),
            () => JsonSerializer.SerializeToUtf8Bytes(record, _withFields));
    }
}
