using Fernwick;

namespace Game.Tests;

public class CloudFormTests
{
    static Dictionary<string, object?> Written(object record) => CloudForm.MakeToDictionaryByAttribute(record)!;

    /// Both forms say everything about a record; the hints also tell absent from empty.
    static string All(PlayerRecord record) => Json.ObjectToJsonWithTypeHintName(record);

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 40)];

    [Theory, MemberData(nameof(Seeds))]
    public void A_copy_is_what_writing_and_reading_gives(int seed)
    {
        var record = RichRecord.Make(seed, gaps: true);
        record.singleQuest = new BingoMissionData.MissionData { ID = 7, rewardID = 8 };
        Assert.Equal(All(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(Written(record))!), All(record.Clone()));
        Assert.Empty(record.Clone().GetDiffDictWith(Written(record.Clone())));
    }

    [Theory, MemberData(nameof(Seeds))]
    public void Comparing_records_and_comparing_dictionaries_find_the_same(int seed)
    {
        var before = RichRecord.Make(seed, gaps: true);
        var other = RichRecord.Make(seed + 1000, gaps: true);
        var now = before.Clone();
        now.level++;
        now.multiPlayData = other.multiPlayData;
        now.mergeData = other.mergeData;
        now.basicMissionData = new() { ID = seed };
        now.episodePuzzleDataList?.Clear();
        now.bingoMissionData = other.bingoMissionData;
        now.rewardedUserAssetData?.boosterDataList?.Add(new() { ID = 99 });

        AssertSame(now.GetDiffDictWith(Written(before)), now.GetDiffDictWith(before));
        AssertSame(before.GetDiffDictWith(Written(now)), before.GetDiffDictWith(now));
    }

    // ---- reading

    [Fact]
    public void What_a_document_lacks_keeps_its_default_and_null_means_none()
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

    [Theory]
    [InlineData("level", "16")]
    [InlineData("documentID", "2")]
    [InlineData("lastFutureTimeTick", "5")]
    [InlineData("nothing", "")]
    public void A_field_is_known_by_its_number(string name, string number) => Assert.Equal(number, PlayerRecord.GetCachedFieldValue(name));

    // ---- uploads

    [Fact]
    public void An_upload_names_what_changed_and_takes_lists_whole()
    {
        var before = new PlayerRecord { freeBoosterDataList = [new() { ID = 1 }, new() { ID = 2 }] };
        var now = before.Clone();
        now.freeBoosterDataList[1].count = 5;
        now.rewardedUserAssetData.coin = 3;
        now.singleQuest = new();
        now.csRewardData = null!;
        var change = now.GetDiffDictWith(before);
        Assert.Equal(["105", "1004", "1006", "2008"], change.Keys);
        Assert.Equal(new Dictionary<string, object?> { ["0"] = 3 }, change["1004"]);
        Assert.Equal(2, ((List<object?>)change["2008"]!).Count);
        Assert.Null(change["1006"]);
    }

    [Fact]
    public void Of_two_uploads_the_later_one_holds()
    {
        List<object?> same = [1, 2], other = [1, 9];
        var earlier = new Dictionary<string, object?> { ["1"] = 5, ["3"] = same, ["7"] = new Dictionary<string, object?> { ["1"] = 1, ["2"] = 2 },
            ["8"] = 0 };
        var later = new Dictionary<string, object?> { ["1"] = 6, ["3"] = other, ["4"] = true, ["7"] = new Dictionary<string, object?> { ["2"] = 3 },
            ["8"] = null };
        AssertSame(new Dictionary<string, object?>
        {
            ["1"] = 6,
            ["3"] = other,
            ["4"] = true,
            ["7"] = new Dictionary<string, object?> { ["1"] = 1, ["2"] = 3 },
            ["8"] = null,
        }, CloudForm.MergeDictionary(earlier, later));
    }

    [Fact]
    public void A_value_can_be_put_deep_into_a_document() =>
        AssertSame(new Dictionary<string, object?> { ["5"] = new Dictionary<string, object?> { ["1"] = new Dictionary<string, object?> { ["0"] = 2,
            ["1"] = 3 } } },
            CloudForm.Chain([], new Coord(2, 3), 5, 1));

    static void AssertSame(object? expected, object? actual)
    {
        if (expected is not Dictionary<string, object?> map)
        {
            if (expected is List<object?> list) AssertSameItems(list, Assert.IsType<List<object?>>(actual));
            else Assert.Equal(expected, actual);
            return;
        }
        var other = Assert.IsType<Dictionary<string, object?>>(actual);
        Assert.Equal(map.Keys.Order(), other.Keys.Order());
        foreach (var (key, value) in map) AssertSame(value, other[key]);
    }

    static void AssertSameItems(List<object?> expected, List<object?> actual)
    {
        Assert.Equal(expected.Count, actual.Count);
        for (var i = 0; i < expected.Count; i++) AssertSame(expected[i], actual[i]);
    }
}
