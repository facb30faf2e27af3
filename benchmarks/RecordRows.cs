using System.Text.Json;
using Fernwick;
using Game.Tests;

/// What every protocol does with the player's record.
static class RecordRows
{
    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true };

    public static void Run(Bench bench)
    {
        using var world = new World(1);
        var record = RichRecord.Make();
        var changed = record.Clone();
        changed.level++;
        changed.rewardedUserAssetData.coin += 50;
        using (var json = Common.WriteJson(record)) Console.WriteLine($"record: {json.Written.Length / 1024} KB of JSON");

        bench.Row("record: copy", () => record.Clone());
        bench.Row("record: difference", () => changed.GetDiffDictWith(record));
        bench.Row("record: JSON", () => Common.WriteJson(record).Dispose(), () => JsonSerializer.SerializeToUtf8Bytes(record, withFields));
        bench.Row("record: copy, difference and JSON", () =>
        {
            var copy = record.Clone();
            copy.level++;
            copy.GetDiffDictWith(record);
            Common.WriteJson(copy).Dispose();
        });
    }
}
