using Fernwick;

namespace Game.Tests;

public class MergeJourneyTests
{
    const int MostMovesForAnIsland = 10_000;

    /// <summary>Seed and rate of mistakes of each player. The first player makes none, the second one only mistakes.
    /// A higher `Malice` adds more players.</summary>
    public static IEnumerable<object[]> Players =>
        Enumerable.Range(0, Malice.Times(2)).Select(static i => new object[] { (ulong)i + 1, i % 3 == 2 ? 0.3f : i % 3 });

    /// <summary>The players begin with an empty record, and play until the last building. The board must be sound after every move.</summary>
    [Theory, MemberData(nameof(Players))]
    public void All_islands_can_be_built_despite_mistakes(ulong seed, float slips)
    {
        using var errors = new Errors();
        using var player = new HeadlessMerge(seed, slips);
        var (moves, islands) = (0, DataManager.I.GetDatas<EpisodeData>().Length);
        for (var waits = 0; waits < 2; moves++)
        {
            var deed = player.Play();
            waits = deed == MergeDeed.Nothing ? waits + 1 : 0;
            if (deed == MergeDeed.Nothing)
            {
                player.Now += TimeSpan.FromHours(8);
                player.Record.AddEnergy_Rewarded(20);
            }
            AssertSound(player.MergeData);
            Assert.InRange(moves, 0, MostMovesForAnIsland * islands);
        }
        Assert.Equal(islands, player.MergeData.currentEpisodeID);
        Assert.True(Episodes.CheckComplete(player.MergeData));
        var coins = player.Record.GetCoin();
        Assert.Equal([true, false], new[] { EpisodeRules.TidyLastIsland(player.Record), EpisodeRules.TidyLastIsland(player.Record) });
        Assert.True(player.Record.GetCoin() > coins);
        Assert.All(player.MergeData.mergeBaseElementDataList, static element => Assert.True(MergeIDs.IsLandmark(element.ID)));
        AssertSound(player.MergeData);
        Assert.Equal(0,
            player.Record.GetEpisodePuzzleData(player.MergeData.currentEpisodeID)!.PuzzlePieceIndexListInCell.Count(static piece => piece < 0));
        Assert.Empty(errors.Messages);
    }

    /// <summary>Every element stands in its own cells and in no others, or lies in the bag.</summary>
    static void AssertSound(MergeData mergeData)
    {
        var cells = mergeData.mergeBoardData.mergeBoardCellDataList.ToDictionary(static cell => cell.coord);
        foreach (var element in mergeData.mergeBaseElementDataList)
        {
            var stands = cells.Values.Where(cell => cell.elementUID == element.UID).Select(static cell => cell.coord).ToHashSet();
            if (mergeData.mergeElementInventoryData.ContainsMergeElementDataUID(element.UID)) Assert.Empty(stands);
            else Assert.Equal(DataManager.I.GetMergeElementData(element.ID)!.GetCoordOffsetList()
                .Select(offset => element.coord + offset).ToHashSet(), stands);
        }
        Assert.Equal(mergeData.mergeBaseElementDataList.Select(static element => element.UID)
            .Distinct().Count(), mergeData.mergeBaseElementDataList.Count);
        foreach (var cell in cells.Values) Assert.True(cell.elementUID == 0 || mergeData.GetMergeBaseElementData(cell.elementUID) is not null);
        Assert.True(mergeData.mergeBaseElementDataList.TrueForAll(element => element.UID < mergeData.curUID));
    }
}
