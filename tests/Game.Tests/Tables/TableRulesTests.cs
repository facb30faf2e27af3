using Fernwick;

namespace Game.Tests;

public class TableRulesTests
{
    const DataManager.Key Prizes = DataManager.Key.ConstData;

    sealed class Prize : ASingleIDData_Int
    {
        public int stall, shelf;
    }

    public sealed class Booth : ASingleIDData_Int
    {
        [Dependency(Prizes, NoneValue = 0)] public int prize;
        [Dependency(Prizes, RelatedDataFieldName = "shelf")] public int[] shelves = [];
        [Dependency(Prizes, RelatedDataFieldName = "stall", Group = 1, NoneValue = 0)] public int stall;
        [Dependency(Prizes, RelatedDataFieldName = "shelf", Group = 1, NoneValue = 0)] public int shelf;
        [SubDependency(Prizes, "opens", DayType.Sunday)] public int sundayPrize;
        [ArrayGroup(1)] public int[] kinds = [];
        [ArrayGroup(1)] public int[] counts = [];
        [StringDataID] public string nameID = "none";
        public DayType opens;

        public override string CustomValidation(DataManager dataManager) => ID < 0 ? "below 0\nso no booth\n" : "";
    }

    static string[] FaultsOf(Booth booth)
    {
        var tables = new DataManager();
        tables.SetTable(Prizes, new Prize { ID = 1, stall = 1, shelf = 2 }, new Prize { ID = 2, stall = 3, shelf = 4 });
        var rules = new TableRules(tables, new(LanguageID.English));
        rules.CheckRow(booth, (column, message) => rules.Faults.Add($"{column}: {message}"));
        return [.. rules.Faults];
    }

    public static TheoryData<string, Action<Booth>> Faults => new()
    {
        { "prize: ConstData has no ID 3.", b => b.prize = 3 },
        { "shelves: ConstData has no shelf 3.", b => b.shelves = [2, 3] },
        { "stall, shelf: ConstData has no row with 1, 4.", b => (b.stall, b.shelf) = (1, 4) },
        { "sundayPrize: ConstData has no ID 0.", b => b.opens = DayType.Sunday },
        { "kinds, counts: These must be equally long.", b => b.kinds = [1] },
        { "nameID: There is no text 'Booth'.", b => b.nameID = "Booth" },
        { "opens: 9 has no name.", b => b.opens = (DayType)9 },
        { "row: below 0; so no booth", b => b.ID = -1 },
    };

    [Theory]
    [MemberData(nameof(Faults))]
    public void Each_broken_rule_is_found(string fault, Action<Booth> spoil)
    {
        var booth = new Booth { prize = 1, shelves = [2, 4], stall = 3, shelf = 4, kinds = [1, 2], counts = [5, 5], nameID = "common.button_ok",
            opens = DayType.Monday };
        Assert.Empty(FaultsOf(booth));
        spoil(booth);
        Assert.Equal([fault], FaultsOf(booth));
    }
}
