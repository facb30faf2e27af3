using System.Text.Json;
using Fernwick;

namespace Game.Tests;

public sealed class TableTests : IDisposable
{
    const DataManager.Key Fruits = DataManager.Key.BoosterData, Other = DataManager.Key.SkillData;

    sealed class Fruit : ASingleIDData_Int
    {
        public string name = "";
        public DayType[] days = [];
        public int cooked;

        public override void Cook(DataManager dataManager, StringDataManager stringDataManager, ConstDataManager constDataManager) => cooked++;
    }

    sealed class Pair : ADoubleIDData_Int_Int;

    sealed class Weekday : AData
    {
        public DayType ID;

        public override DataID GetID() => ID;
    }

    readonly string _file = Path.GetTempFileName();

    public void Dispose() => File.Delete(_file);

    DataTable Read(string text)
    {
        File.WriteAllText(_file, text);
        return DataFile.ReadTable(_file, typeof(Fruit));
    }

    static DataManager With(params Fruit[] fruits)
    {
        var manager = new DataManager();
        manager.SetTable(Fruits, fruits);
        return manager;
    }

    [Fact]
    public void A_table_is_a_list_of_rows()
    {
        var table = Read("""
            [
              // Names and trailing commas are for people.
              { "ID": 2, "name": "pear", "days": ["Monday", "Friday"] },
              { "ID": 1 },
            ]
            """);
        var rows = Assert.IsType<Fruit[]>(table.Rows);
        Assert.Equal([DayType.Monday, DayType.Friday], rows[0].days);
        Assert.Same(rows[1], table.Find(1));
        Assert.Equal("", rows[1].name);
    }

    [Theory]
    [InlineData("""{ "ID": 2, "nam": "pear" }""", ":3: ", "'nam'")]
    [InlineData("""{ "ID": 2, "name": 5 }""", ":3: name: ", "")]
    [InlineData("""{ "ID": "x" }""", ":3: ID: ", "")]
    [InlineData("""{ "ID": 2, "days": ["Mondy"] }""", ":3: days: ", "DayType has no 'Mondy'")]
    [InlineData("""{ "ID": 2, "days": "Monday" }""", ":3: days: ", "[ ]")]
    [InlineData("""{ "ID": 2, "name": "pear }""", ":3: ", "")]
    [InlineData("""{ "ID": 1 }""", ":3: ID: ", "earlier row has the ID 1")]
    [InlineData("""7""", ":3: ", "{ }")]
    public void A_broken_row_is_named_by_file_line_and_column(string row, string place, string reason)
    {
        var error = Assert.Throws<JsonException>(() => Read($"[\n{{ \"ID\": 1 }},\n{row}\n]"));
        Assert.Contains(Path.GetFileName(_file) + place, error.Message);
        Assert.Contains(reason, error.Message);
    }

    [Fact]
    public void A_row_is_only_found_by_an_ID_of_the_type_that_its_table_uses()
    {
        var manager = With(new Fruit { ID = 5 });
        manager.SetTable(Other, new Pair { ID1 = 5, ID2 = 0 });
        manager.SetTable(DataManager.Key.VersionData, new Weekday { ID = DayType.Thursday });
        Assert.NotNull(manager.GetData<Fruit>(Fruits, 5));
        Assert.Null(manager.GetData<Fruit>(Fruits, Pair.MakeID(5, 0)));
        Assert.Null(manager.GetData<Fruit>(Fruits, "5"));
        Assert.NotNull(manager.GetData<Pair>(Other, Pair.MakeID(5, 0)));
        Assert.Null(manager.GetData<Pair>(Other, 5));
        Assert.NotNull(manager.GetData<Weekday>(DataManager.Key.VersionData, DayType.Thursday));
        Assert.Null(manager.GetData<Weekday>(DataManager.Key.VersionData, (int)DayType.Thursday));
    }

    [Fact]
    public void A_test_group_sees_another_table_under_the_same_key()
    {
        var manager = With(new Fruit { ID = 1, name = "A" });
        manager.SetTable(Other, new Fruit { ID = 1, name = "B" });
        manager.SetRedirectedDataKey(new() { [Fruits] = Other });
        Assert.Equal("B", manager.GetData<Fruit>(Fruits, 1)!.name);
        Assert.Same(manager.GetDatas<Fruit>(Other), manager.GetDatas<Fruit>(Fruits));
        manager.SetRedirectedDataKey([]);
        Assert.Equal("A", manager.GetData<Fruit>(Fruits, 1)!.name);
    }

    [Fact]
    public void A_test_group_has_tables_of_its_own_in_a_folder()
    {
        using var errors = new Errors();
        using var world = new World(1);
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "DailyBonusData.json"), """[{ "ID": 7, "rewardID": 70 }]""");
            ConstDataManager.Init();
            StringDataManager.Init(LanguageID.English);
            var manager = DataManager.Init();
            var (bonuses, skills) = (manager.GetAllDailyBonusDataList(), manager.GetDatas<SkillData>());
            manager.ReadTablesOfGroup(folder.FullName);
            Assert.Equal(70, Assert.Single(manager.GetAllDailyBonusDataList()).rewardID);
            Assert.NotNull(manager.GetDailyBonusData(7));
            Assert.Same(skills, manager.GetDatas<SkillData>());

            File.WriteAllText(Path.Combine(folder.FullName, "DailyBonusData.json"), "[{");
            manager.ReadTablesOfGroup(folder.FullName);
            Assert.Equal(bonuses, manager.GetAllDailyBonusDataList());
            Assert.Single(errors.Messages);
        }
        finally
        {
            folder.Delete(true);
        }
    }

    [Fact]
    public void Asking_for_a_missing_table_is_logged_and_returns_nothing()
    {
        using var errors = new Errors();
        var manager = With(new Fruit { ID = 1 });
        Assert.Null(manager.GetData<Fruit>(Fruits, 2));
        Assert.Empty(errors.Messages);
        Assert.Null(manager.GetData<Fruit>(Other, 1));
        Assert.Empty(manager.GetDatas<Pair>(Fruits));
        Assert.Equal(["Not found data dictionary. Key : SkillData", "Not found datas. Key : BoosterData"], errors.Messages);
    }

    [Fact]
    public void Rows_are_prepared_once_for_all_worlds()
    {
        var manager = With(new Fruit { ID = 1 });
        var order = new List<int>();
        manager.OnCook += (data, _, _) => order.Add(data.GetData<Fruit>(Fruits, 1)!.cooked);
        var texts = new StringDataManager(LanguageID.English);
        for (var world = 0; world < 2; world++) manager.Cook(texts, new(new()));
        Assert.Equal([1], order);
    }
}
