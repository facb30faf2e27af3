using Fernwick;

namespace Game.Tests;

/// <summary>Tests the boards of all islands, as players who come from the island before find them.</summary>
public sealed class IslandTests : IDisposable
{
    readonly HeadlessMerge _player = new(1);

    public void Dispose() => _player.Dispose();

    static MergeElementData RowOf(int id) => DataManager.I.GetMergeElementData(id)!;

    [Fact]
    public void Every_cover_of_an_island_can_open()
    {
        foreach (var episode in DataManager.I.GetEpisodeDataList())
            Assert.Equal((episode.ID, ""), (episode.ID, string.Join(' ', FindShut(Begin(episode.ID)))));
    }

    [Fact]
    public void The_check_for_covers_that_cannot_open_finds_a_parcel_that_wants_too_much()
    {
        var board = Begin(1);
        var parcel = board.mergeCoverElementDataList.Find(static cover => cover.ID == 221)!;
        Assert.Empty(FindShut(board));
        parcel.ID = 223;
        foreach (var side in Sides(parcel.coord).Skip(2))
        {
            board.mergeCoverElementDataList.RemoveAll(cover => cover.coord == side);
            board.mergeBoardData.GetCellData(side)?.coverElementUID = 0;
        }
        Assert.Equal([parcel.coord], FindShut(board));
    }

    /// <summary>Some merges leave behind things that no site wants.</summary>
    [Fact]
    public void Groups_of_things_that_no_site_wants_end_in_a_treasure()
    {
        foreach (var episode in DataManager.I.GetEpisodeDataList())
        {
            var goals = Global.MergeHost.MergeChains.GetGoals(episode.ID);
            var idle = episode.elementGroupIDs.Where(group => !goals.Exists(goal => goal.Wants(group)));
            Assert.All(idle, group => Assert.Equal((episode.ID, group, episode.GetElementMaxStage(group)),
                (episode.ID, MergeIDs.GetGroupID(episode.treasureID), RowOf(episode.treasureID).Stage_Cooked)));
        }
    }

    /// <summary>The treasure is a golden key. No building of island 9 needs it, but one of island 5 does.</summary>
    [Theory, InlineData(9, 60), InlineData(5, 2)]
    public void A_treasure_pays_well_when_it_is_sold_or_left_behind(int episodeID, int coins)
    {
        const int Spade = 100011004, Key = 100011005;
        var (board, rules) = (_player.Record.mergeData = Begin(episodeID), Global.MergeHost.MergeRules);
        var cells = board.mergeBoardData.mergeBoardCellDataList.FindAll(static cell => cell.IsEmpty);
        var (key, spade) = (MergeRules.SetElementOnBoard(board, Key, cells[0].coord)!, MergeRules.SetElementOnBoard(board, Spade, cells[1].coord)!);
        Assert.Equal((coins, 1), (MergeRules.GetSellCoinCost(board, key), MergeRules.GetSellCoinCost(board, spade)));
        Assert.Equal(coins, EpisodeRules.GetClearingCoins(episodeID, Key));
        Assert.DoesNotContain(key, rules.FindLeftovers(board));
        var before = _player.Record.GetCoin();
        rules.DoActions_Dispose(_player.Record, key.UID, MergeElementDisposeType.Sell, out var errorCode, out _);
        Assert.Equal((ProtocolErrorCode.Success, before + coins), (errorCode, _player.Record.GetCoin()));
    }

    /// <summary>A site shows the spawner that it is built with, and asks for what that one brings.</summary>
    [Fact]
    public void Every_site_is_built_with_a_spawner_of_its_island()
    {
        foreach (var episode in DataManager.I.GetEpisodeDataList())
            foreach (var goal in Global.MergeHost.MergeChains.GetGoals(episode.ID))
                Assert.NotEqual((goal.lockedGoalElementID, 0), (goal.lockedGoalElementID, Global.MergeHost.MergeChains.GetSpawnerGroupIDForGoal(
                    episode.ID, Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID))));
    }

    /// <summary>With a single spawner, the player would hold it down for days. The harder building brings more than a parcel.</summary>
    [Fact]
    public void Large_buildings_need_several_spawners_and_bring_a_reward_of_their_own()
    {
        var tables = Global.MergeHost.MergeChains;
        foreach (var goal in DataManager.I.GetEpisodeDataList().SelectMany(episode => tables.GetGoals(episode.ID)))
        {
            if (Work(goal.consumeElementIDs) <= 256) continue;
            // Players who have few minutes a day must be able to finish the building, too.
            Assert.InRange(Work(goal.lightElementIDs), 1, Work(goal.consumeElementIDs) - 1);
            foreach (var wishes in new[] { goal.consumeElementIDs, goal.lightElementIDs }.Where(static wishes => wishes.Length > 0))
                Assert.True(wishes.Select(id => tables.FindSpawnerGroupID(goal.episodeID, MergeIDs.GetGroupID(id))).Distinct().Count() > 1,
                    $"{goal.lockedGoalElementID}");
            Assert.NotEmpty(DataManager.I.GetMergeGoalRewardData(goal.episodeID, goal.lockedGoalElementID)!.randomRewardIDs);
        }

        static int Work(int[] wishes) => wishes.Sum(static id => 1 << RowOf(id).Stage_Cooked - 1);
    }

    /// <summary>tools/landmarks.py writes the coins.</summary>
    [Fact]
    public void Buildings_that_ask_for_more_pay_more_coins()
    {
        var tables = Global.MergeHost.MergeChains;
        // Skip the very first building, which brings what the next ones need.
        var buildings = DataManager.I.GetEpisodeDataList().SelectMany(episode => tables.GetGoals(episode.ID)).Skip(1)
            .Select(goal => (goal.lockedGoalElementID, Work: goal.consumeElementIDs.Sum(static id => 1 << RowOf(id).Stage_Cooked - 1),
                Coins: DataManager.I.GetMergeGoalRewardData(goal.episodeID, goal.lockedGoalElementID)!.randomRewardIDs
                    .Sum(static id => DataManager.I.GetRewardData(id)!.gold)))
            .Where(static building => building.Coins > 0).OrderBy(static building => building.Work).ToList();
        foreach (var (less, more) in buildings.Zip(buildings.Skip(1)))
            Assert.True(less.Coins <= more.Coins, $"{less} {more}");
    }

    /// <summary>All buildings have what they want from the spawner, and no thing in thin fog waits for another one of its kind.</summary>
    [Fact]
    public void A_spawner_counts_as_useless_once_nothing_needs_it()
    {
        var (rules, tables) = (Global.MergeHost.MergeRules, Global.MergeHost.MergeChains);
        foreach (var episode in DataManager.I.GetEpisodeDataList())
            foreach (var group in episode.spawnerGroupIDs)
            {
                var (board, spawner) = (Begin(episode.ID), new MergeSpawnerUserData { ID = tables.GetSpawnerDataListOf(group)![0].ID });
                Assert.Equal((episode.ID, group, true), (episode.ID, group, rules.IsOfUse(board, spawner)));
                foreach (var site in board.mergeBaseElementDataList)
                    foreach (var wish in MergeRules.GetWishes(board, site.ID).Where(Brings)) site.SubtractConsumeElementID(wish);
                while (rules.FindLastUse(board, spawner) is { } fogged) MergeRules.SetElementOnBoard(board, 0, fogged.coord);
                Assert.Equal((episode.ID, group, false), (episode.ID, group, rules.IsOfUse(board, spawner)));

                bool Brings(int id) => tables.GetGroupsOfSpawner(group).Contains(MergeIDs.GetGroupID(id));
            }
    }

    [Theory]
    [InlineData(-1, true)]
    [InlineData(0, false)]
    public void Players_with_few_wins_have_lighter_wishes_for_the_whole_island(int more, bool isLight)
    {
        _player.Record.lastParadeWinCount = ConstDataManager.I.Data.mergeLightWinCount + more;
        EpisodeRules.RefreshEpisode(_player.Record, 3, 4, isCheat: false);
        _player.Record.lastParadeWinCount -= more * 2 + 1;
        var last = Global.MergeHost.MergeChains.GetGoals(4)[^1];
        Assert.NotEqual(last.consumeElementIDs, last.lightElementIDs);
        Assert.Equal(isLight ? last.lightElementIDs : last.consumeElementIDs, MergeRules.GetWishes(_player.MergeData, last.lockedGoalElementID));
    }

    MergeData Begin(int episodeID)
    {
        var before = new MergeData();
        foreach (var group in DataManager.I.GetEpisodeData(episodeID - 1)?.spawnerGroupIDs ?? [])
            before.spawnerUserDataList.Add(new() { ID = Global.MergeHost.MergeChains.GetSpawnerDataListOf(group)![0].ID });
        return Global.MergeHost.MergeRules.GetNewMergeData(before, episodeID, isLight: false);
    }

    static Coord[] Sides(Coord coord) => [coord.Up(), coord.Down(), coord.Left(), coord.Right()];

    /// <summary>Opens all covers that can open, and returns the cells of the others.</summary>
    static List<Coord> FindShut(MergeData board)
    {
        // A cover over a site lies on several cells.
        var covers = board.mergeCoverElementDataList.SelectMany(static cover =>
            MergeCoverElementObjectData.Find(cover.ID)!.GetCoordOffsetList().Select(offset => (Coord: cover.coord + offset, cover.ID)))
            .ToDictionary(static cover => cover.Coord, static cover => cover.ID);
        var spawners = board.spawnerUserDataList.Select(static spawner => spawner.GroupID).ToHashSet();
        var things = board.mergeBaseElementDataList.Where(element => !covers.ContainsKey(element.coord))
            .SelectMany(static element => Holds(element.ID)).ToList();
        for (var hasChanged = true; hasChanged;)
        {
            foreach (var id in things) if (RowOf(id).obtainSpawnerID is not 0 and var spawner) spawners.Add(MergeIDs.GetGroupID(spawner));
            var brought = FindBrought(board.currentEpisodeID, spawners);
            hasChanged = false;
            foreach (var coord in covers.Keys.ToArray())
                if (Opens(coord, MergeBoardCellUnlockByType.ByMerged) && CanGrow(board.GetMergeBaseElementData(coord)!.ID, brought, things))
                    Open(coord);

            bool Opens(Coord coord, MergeBoardCellUnlockByType by) =>
                covers.TryGetValue(coord, out var cover) && MergeCoverElementObjectData.Find(cover)!.unlockByType == by;

            void Open(Coord coord)
            {
                hasChanged = true;
                var next = MergeCoverElementObjectData.Find(covers[coord])!.changeElementID;
                covers.Remove(coord);
                if (next != 0) covers[coord] = next;
                if (next != 0 || board.GetMergeBaseElementData(coord) is not { } element) return;
                if (MergeIDs.IsSite(element.ID))
                {
                    foreach (var offset in RowOf(element.ID).GetCoordOffsetList()) covers.Remove(element.coord + offset);
                    return;
                }
                things.AddRange(Holds(element.ID));
                foreach (var side in Sides(coord)) if (Opens(side, MergeBoardCellUnlockByType.BySideUnlockedCell)) Open(side);
            }
        }
        return [.. covers.Keys];
    }

    /// <summary>Returns the thing itself, and all that taps can take out of it.</summary>
    static IEnumerable<int> Holds(int id) =>
        RowOf(id) is var row && MergeIDs.CanMergeElementID(id)
            ? [id] : [id, .. row.randomChangeElementIDs.Concat(row.randomGenerateElementIDs).Where(static next => next != 0).SelectMany(Holds)];

    /// <summary>Returns the groups that spawners bring, and those that their merges leave behind.</summary>
    static HashSet<int> FindBrought(int episodeID, HashSet<int> spawners)
    {
        var tables = Global.MergeHost.MergeChains;
        var groups = spawners.SelectMany(spawner => tables.GetSpawnerDataListOf(spawner)!.Take(tables.GetSpawnerMaxStage(episodeID, spawner)))
            .SelectMany(static row => DataManager.I.GetElementIDListForSpawner(row.ID)).Select(MergeIDs.GetGroupID).ToHashSet();
        for (var count = 0; count < groups.Count;)
        {
            count = groups.Count;
            groups.UnionWith(groups.SelectMany(group => tables.GetCanMergeElementDataListOf(group)!)
                .SelectMany(static row => row.randomGenerateElementIDs)
                .Where(MergeIDs.CanMergeElementID).Select(MergeIDs.GetGroupID).ToArray());
        }
        return groups;
    }

    /// <summary>Returns true if spawners bring this kind of thing, or if smaller ones that lie open can merge to it.</summary>
    static bool CanGrow(int id, HashSet<int> brought, List<int> things) =>
        brought.Contains(MergeIDs.GetGroupID(id))
            || things.Where(thing => thing <= id && MergeIDs.GetGroupID(thing) == MergeIDs.GetGroupID(id))
                .Sum(static thing => 1 << RowOf(thing).Stage_Cooked) >= 1 << RowOf(id).Stage_Cooked;
}
