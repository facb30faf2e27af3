using Fernwick;

namespace Game.Tests;

public class CloudFormTests
{
    static Dictionary<string, object?> Written(object record) => CloudForm.MakeToDictionaryByAttribute(record)!;

    /// <summary>Returns everything about a record as text. Type hints also distinguish absent from empty.</summary>
    static string All(PlayerRecord record) => Json.ObjectToJsonWithTypeHintName(record);

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 40)];

    [Theory, MemberData(nameof(Seeds))]
    public void A_clone_equals_a_record_that_was_written_and_read(int seed)
    {
        var record = RichRecord.Make(seed, gaps: true);
        record.wish = new BingoMissionData.MissionData { ID = 7, rewardID = 8 };
        Assert.Equal(All(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(Written(record))!), All(record.Clone()));
    }

    // ---- reading

    [Fact]
    public void Fields_missing_in_a_document_keep_their_defaults_and_null_means_none()
    {
        var record = CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(new() { ["16"] = 7L, ["52"] = 3L, ["65"] = 1.5, ["1006"] = null,
            ["2001"] = new List<object?> { 4L } })!;
        Assert.Equal((7, 1, CurrencyType.Star, 1.5f),
            (record.level, record.levelGroupID, record.lastConsumeCurrencyTypeForStartInGame, record.ltvRevenueValue));
        Assert.Null(record.csRewardData);
        Assert.Equal([4], record.endedTutorialIDList);
        Assert.NotNull(record.mergeData);
        Assert.Throws<OverflowException>(() => CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(new() { ["16"] = long.MaxValue }));
        Assert.Equal(new Coord(3, 0), CloudForm.MakeFromDictionaryByAttribute(typeof(Coord), new() { ["0"] = 3L }));
    }

    /// <summary>An older game on one of the player's computers gets the record, saves it and sends it back. Then it is updated.</summary>
    [Fact]
    public void Fields_of_a_newer_version_survive_an_older_game()
    {
        var written = new PlayerRecord { level = 9 }.ToCloud();
        (written["99998"], written["99999"]) = (7L, new List<object?> { "a" });
        ((Fields)written["1005"]!)["99997"] = "in a part";
        var here = PlayerRecord.Tidy(Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(PlayerRecord.FromCloud(written).Clone()))!);
        Assert.Equal((9L, 7L, "a"), (Convert.ToInt64(here.ToCloud()["16"]), here.ToCloud()["99998"], ((List<object?>)here.ToCloud()["99999"]!)[0]));
        Assert.Equal("in a part", ((Fields)here.ToCloud()["1005"]!)["99997"]);

        here.newerFields = """{"16":12}""";
        Assert.Equal((12, ""), PlayerRecord.Tidy(here) is var updated ? (updated.level, updated.newerFields) : default);
    }

    [Theory]
    [InlineData("""{"16":""")]
    [InlineData("""{"16":"x"}""")]
    [InlineData("""{"16":[1]}""")]
    [InlineData("[1]")]
    public void Damaged_fields_of_a_newer_version_are_dropped(string fields)
    {
        var record = PlayerRecord.Tidy(new() { level = 9, newerFields = fields });
        Assert.Equal((9, ""), (record.level, record.newerFields));
    }
}
