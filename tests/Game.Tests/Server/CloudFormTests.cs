using Fernwick;

namespace Game.Tests;

public class CloudFormTests
{
    static Dictionary<string, object?> Written(object record) => FireStoreExtension.MakeToDictionaryByAttribute(record)!;

    /// Both forms say everything about a record; the hints also tell absent from empty.
    static string All(ServerUserData record) => Common.ObjectToJsonWithTypeHintName(record);

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 40)];

    [Theory, MemberData(nameof(Seeds))]
    public void A_copy_is_what_writing_and_reading_gives(int seed)
    {
        var record = RichRecord.Make(seed, gaps: true);
        record.singleQuest = new BingoMissionData.MissionData { ID = 7, rewardID = 8 };
        Assert.Equal(All(FireStoreExtension.MakeFromDictionaryByAttribute<ServerUserData>(Written(record))!), All(record.Clone()));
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
