using Fernwick;
using Key = Fernwick.DataManager.Key;

namespace Game.Tests;

/// <summary>Tests single moves on the board of the first island, which is empty except for what a test puts there.</summary>
public sealed class MergeRuleTests : IDisposable
{
    const int Drop = 100001001, Cell = 100001002, Comb = 100001003, Dipper = 100001004, Mill = 310101001, SwingTree = 310102001, Present = 510001003;
    static readonly Coord _a = new(3, 3), _b = new(4, 3), _c = new(5, 3), _d = new(4, 4);

    readonly HeadlessMerge _player = new(1);

    MergeData Board => _player.MergeData;
    static MergeRules Rules => Global.MergeHost.MergeRules;

    public MergeRuleTests()
    {
        Board.mergeBaseElementDataList.Clear();
        Board.mergeCoverElementDataList.Clear();
        foreach (var cell in Board.mergeBoardData.mergeBoardCellDataList) (cell.elementUID, cell.coverElementUID) = (0, 0);
        Board.spawnerUserDataList = [new() { ID = 1001 }];
        Put(Mill, new(7, 7));
    }

    public void Dispose() => _player.Dispose();

    MergeBaseElementData Put(int id, Coord coord) => MergeRules.SetElementOnBoard(Board, id, coord)!;
    int On(Coord coord) => Board.GetMergeBaseElementData(coord)?.ID ?? 0;
    List<AAction> Tap(Coord coord) => Rules.DoActions_Touch(_player.Record, coord, Coord.none, out _, out _);
    List<AAction> Drag(Coord from, Coord to) => Rules.DoActions_Drag(_player.Record, from, to, out _);
    static MergeActionType[] Kinds(List<AAction> actions) => [.. actions.Select(static action => action.mergeActionType)];

    void Cover(int id, Coord coord)
    {
        var cover = new MergeCoverElementData { UID = Board.GenerateUID(), ID = id, coord = coord };
        Board.mergeCoverElementDataList.Add(cover);
        Board.mergeBoardData.GetCellData(coord)!.coverElementUID = cover.UID;
    }

    // ---- merging and moving

    [Theory]
    [InlineData(0, 0, MergeActionType.Move)]
    [InlineData(Dipper, 0, MergeActionType.Merge)]
    [InlineData(Comb, 0, MergeActionType.Swap)]
    [InlineData(Mill, 0, MergeActionType.None)]
    [InlineData(0, 201, MergeActionType.None)]
    [InlineData(Dipper, 201, MergeActionType.Merge)]
    [InlineData(Dipper, 202, MergeActionType.None)]
    [InlineData(Comb, 201, MergeActionType.None)]
    public void A_dragged_thing_does_what_the_cell_allows(int there, int cover, MergeActionType expected)
    {
        Put(Dipper, _a);
        if (there == Mill) Assert.Empty(Drag(_a, new(7, 7)));
        else
        {
            if (there != 0) Put(there, _b);
            if (cover != 0) Cover(cover, _b);
            Assert.Equal(expected, Drag(_a, _b).FirstOrDefault()?.mergeActionType ?? MergeActionType.None);
        }
        Assert.Equal(expected == MergeActionType.None, On(_a) == Dipper);
    }

    [Fact]
    public void A_merge_in_thin_fog_lifts_it_and_thins_what_lies_beside()
    {
        Put(Dipper, _a);
        Put(Dipper, _b);
        Cover(201, _b);
        Cover(202, _c);
        Put(Cell, _c);
        Cover(222, _d);
        Tap(_a);
        Assert.Equal((100001005, 0, 201, 221), (On(_b), CoverOn(_b), CoverOn(_c), CoverOn(_d)));
        Assert.True(Board.mergeCollectionData.IsUnlockedElementID(100001005));
        Assert.True(Board.mergeCollectionData.IsDiscoveredElementID(Cell));

        int CoverOn(Coord coord) => Board.GetMergeCoverElementData(coord)?.ID ?? 0;
    }

    // ---- building sites

    /// <summary>An update may change the wishes in the tables while the player builds.</summary>
    [Fact]
    public void A_site_still_wants_what_it_asked_for_when_the_island_began()
    {
        Board.episodeMergeGoalDataList.Find(static goal => goal.siteID == SwingTree)!.consumeElementIDs = [Drop, Dipper];
        Put(SwingTree, new(9, 5));
        foreach (var id in (ReadOnlySpan<int>)[Dipper, Drop])
        {
            Put(id, _a);
            Assert.Equal(MergeActionType.Consume, Kinds(Tap(_a))[0]);
        }
        Assert.Equal(210102001, On(new(9, 5)));
    }

    [Fact]
    public void A_site_that_has_everything_becomes_its_landmark_and_leaves_a_present()
    {
        foreach (var id in (ReadOnlySpan<int>)[Cell, Comb, Cell])
        {
            Put(id, _a);
            Assert.Equal([MergeActionType.Consume], Kinds(Tap(_a)));
        }
        Put(SwingTree, new(6, 8));
        Put(Comb, _a);
        Assert.Equal([MergeActionType.Consume, MergeActionType.Change, MergeActionType.GenerateOnSiteDie, MergeActionType.RewardOnSiteDie],
            Kinds(Tap(_a)));
        Assert.Equal((210101001, 210101001, 0), (On(new(7, 7)), On(new(8, 8)), On(_a)));
        Assert.NotNull(Board.GetMergeBaseElementData(Present));
    }

    /// <summary>Also checks the number of delivered things, which the map shows.</summary>
    [Fact]
    public void The_last_building_brings_the_present_of_the_island()
    {
        var all = Episodes.CountThings(Board).All;
        Assert.Equal((all - 4, all), Episodes.CountThings(Board));
        List<AAction> actions = [];
        foreach (var id in (ReadOnlySpan<int>)[Cell, Comb, Cell, Comb])
        {
            Assert.Empty(actions.OfType<Action_RewardOnIslandReady>());
            Put(id, _a);
            actions = Tap(_a);
        }
        Assert.Equal((all, all), Episodes.CountThings(Board));
        Assert.Equal(DataManager.I.GetEpisodeData(1)!.readyRewardID, Assert.Single(actions.OfType<Action_RewardOnIslandReady>()).rewardID);
    }

    [Fact]
    public void Things_that_only_a_covered_site_wants_can_be_merged()
    {
        Cover(202, new(7, 7));
        Put(Cell, _a);
        Put(Cell, _b);
        Tap(_a);
        Assert.Equal(Comb, On(_b));
    }

    /// <summary>Two drops are enough for a wax cup (`Cell`), but have to merge first.</summary>
    [Fact]
    public void A_wished_thing_can_only_be_brought_once_it_is_made()
    {
        Put(Cell, _a);
        Put(Drop, _b);
        Put(Drop, _c);
        Assert.Equal([(false, true), (false, false)],
            MergeWish.FindAll(Board).FindAll(static wish => wish.ElementID == Cell).ConvertAll(static wish => (wish.IsLacking, wish.IsMade)));
    }

    /// <summary>Progress is counted in things of the first stage: the mill wants two wax cups (`Cell`) and two
    /// honeycombs (`Comb`), which are twelve.</summary>
    [Fact]
    public void Each_thing_counts_once_for_the_first_wish_that_it_fulfils()
    {
        Put(SwingTree, new(9, 5));
        Put(Drop, _a);
        Cover(201, _a);
        Put(Cell, _b);
        Cover(202, _b);
        Put(Comb, new(6, 4));
        Cover(201, new(6, 4));
        Put(Dipper, _c);
        for (var i = 0; i < 2; i++)
        {
            var stored = Put(Drop, _d);
            MergeRules.TakeOffBoard(Board, stored);
            Board.mergeElementInventoryData.AddMergeElementDataUIDList(stored.UID);
        }
        Assert.Equal([(Cell, 2), (Cell, 1), (Comb, 0), (Comb, 0)],
            MergeWish.FindAll(Board).FindAll(static wish => wish.ElementID <= Comb).ConvertAll(static wish => (wish.ElementID, wish.Owned)));
        Put(Comb, _d);
        Tap(_d);
        var mill = Board.GetMergeBaseElementData(Mill)!;
        Assert.Equal((7, 12), MergeWish.CountFor(Board, mill));

        // The fountain wants honey as well, but nothing that the mill wants, too.
        var fountain = Put(310104001, new(3, 7));
        Assert.Null(MergeWish.FindBefore(Board, fountain.UID));
        fountain.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [Cell, Cell, Cell, Cell, Cell] });
        Assert.Null(MergeWish.FindBefore(Board, mill.UID));
        var first = MergeWish.FindBefore(Board, fountain.UID)!;
        Assert.Equal((mill.UID, Cell), (first.SiteUID, first.ElementID));
    }

    [Fact]
    public void A_thing_is_of_use_if_a_building_wants_the_result_of_its_merges()
    {
        const int HoneyShop = 310105001;
        Assert.Equal((true, false), (Rules.IsOfUse(Board, Drop), Rules.IsOfUse(Board, Dipper)));
        // Merges of dippers leave the sweets that the honey shop asks for.
        Put(HoneyShop, new(9, 5));
        Assert.True(Rules.IsOfUse(Board, Dipper));
        MergeRules.SetElementOnBoard(Board, 0, new(9, 5));
        Put(100001006, _a);
        Cover(202, _a);
        Assert.True(Rules.IsOfUse(Board, Dipper));
    }

    /// <summary>The greenhouse makes buds, which merge into pots. It is needed while a site wants a pot, or while some buds and another site still
    /// lie in fog.</summary>
    [Fact]
    public void A_spawner_is_of_use_until_no_building_wants_anything_of_it()
    {
        const int Bud = 100002001, Pot = 100002006;
        MergeSpawnerUserData hive = new() { ID = 1001 }, greenhouse = new() { ID = 2001 };
        Assert.Equal((true, false), (Rules.IsOfUse(Board, hive), Rules.IsOfUse(Board, greenhouse)));
        Board.GetMergeBaseElementData(Mill)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [Comb, Pot] });
        Assert.True(Rules.IsOfUse(Board, greenhouse));
        Put(Pot, _a);
        Tap(_a);
        Assert.Equal((true, false), (Rules.IsOfUse(Board, hive), Rules.IsOfUse(Board, greenhouse)));

        // The comb is made, and has only to be brought.
        Assert.Null(Rules.FindServed(Board, hive));
        Put(Comb, _d);
        Assert.Equal(Mill, Rules.FindServed(Board, hive)?.ID);

        Put(Bud, _b);
        Cover(201, _b);
        Assert.False(Rules.IsOfUse(Board, greenhouse));
        Cover(202, new(7, 7));
        Assert.Equal((true, Bud), (Rules.IsOfUse(Board, greenhouse), Rules.FindLastUse(Board, greenhouse)?.ID));
        Assert.Null(Rules.FindLastUse(Board, hive));
        // Only merges in neighbouring cells open such fog.
        Cover(202, _b);
        Assert.False(Rules.IsOfUse(Board, greenhouse));
    }

    // ---- things that are opened

    [Fact]
    public void A_thing_with_another_one_inside_is_replaced_by_that_when_it_is_opened()
    {
        const int Nut = 530001001;
        DataManager.I.SetTable(Key.MergeElementData,
            [.. DataManager.I.GetDatas<MergeElementData>(), new() { ID = Nut, randomGenerateElementIDs = [Drop] },
            new() { ID = Nut + 1 }]);
        Put(Nut, _a);
        Put(Nut + 1, _b);
        Tap(_a);
        Assert.Empty(Tap(_b));
        Assert.Equal((Drop, Nut + 1), (On(_a), On(_b)));
    }

    [Fact]
    public void A_thing_can_count_how_much_it_still_brings()
    {
        var drop = Put(Drop, _a);
        Assert.Equal(-1, drop.AddRemainGenerateCount(1));
        drop.InitRemainGenerateCount(3);
        drop.InitRemainGenerateCount(9);
        Assert.Equal(2, drop.AddRemainGenerateCount(-1));
        Assert.Equal((true, false), (drop.RemoveRemainGenerateCountProperty(), drop.RemoveRemainGenerateCountProperty()));
    }

    // ---- spawners, energy and coins: a refusal costs nothing

    [Fact]
    public void A_spawner_asks_for_energy_and_a_free_cell_and_rests_after_its_work()
    {
        var row = DataManager.I.GetMergeSpawnerData(1001)!;
        _player.Record.AddEnergy_Rewarded(row.spawnCountForCooltimeStart + 1);
        for (var i = 0; i < row.spawnCountForCooltimeStart; i++)
        {
            Assert.Equal(ProtocolErrorCode.Success, Rules.Spawn(_player.Record, 0, _player.Now, out var spawned));
            MergeRules.SetElementOnBoard(Board, 0, spawned!.coord);
        }
        var energy = _player.Record.GetEnergy();
        Assert.Equal(ProtocolErrorCode.EnergyCooltime, Rules.Spawn(_player.Record, 0, _player.Now, out _));
        _player.Now = _player.Now.AddSeconds(row.spawnCooltimeSecond + 1);
        MergeRules.DoActions_SkipSpawnerCooltime(_player.Record, 0, out var errorCode, out _);
        Assert.Equal(ProtocolErrorCode.CooltimeFinished, errorCode);
        foreach (var cell in Board.mergeBoardData.mergeBoardCellDataList.FindAll(static cell => cell.IsEmpty)) Cover(202, cell.coord);
        Assert.Equal(ProtocolErrorCode.FullMergeBoard, Rules.Spawn(_player.Record, 0, _player.Now, out _));
        Assert.Equal(energy, _player.Record.GetEnergy());
        _player.Record.ConsumeEnergy(energy);
        Assert.Equal(ProtocolErrorCode.NotEnoughEnergy, Rules.Spawn(_player.Record, 0, _player.Now, out _));
    }

    [Fact]
    public void A_thing_with_a_waiting_time_opens_after_that_or_for_coins()
    {
        const int Bowl = 510006001, Dough = 510006002;
        var row = DataManager.I.GetMergeElementData(Dough)!;
        _player.Record.ConsumeEnergy(_player.Record.GetEnergy());
        _player.Record.AddCoin_Rewarded(1000);
        foreach (var coord in new[] { _a, _d })
        {
            Put(Bowl, coord);
            Tap(coord);
            Assert.Empty(Tap(coord));
            Assert.Equal(Dough, On(coord));
        }
        Assert.Equal(MergeDeed.Nothing, _player.Play());

        // The price is that of the time which is left.
        _player.Now = _player.Now.AddSeconds(row.cooltimeSecond * 0.45);
        Rules.DoActions_Dispose(_player.Record, Board.GetMergeBaseElementData(_a)!.UID, MergeElementDisposeType.SkipCooltime, out var errorCode,
            out _);
        Assert.Equal(1000 - Math.Ceiling(row.skipCoinCost * 0.55), _player.Record.GetCoin());
        Tap(_a);
        Tap(_d);
        Assert.Equal((ProtocolErrorCode.Success, row.randomChangeElementIDs[0], Dough), (errorCode, On(_a), On(_d)));
        _player.Now = _player.Now.AddSeconds(row.cooltimeSecond);
        Assert.Equal(0, MergeRules.GetSkipElementUnlockTimeCoinCost(Board.GetMergeBaseElementData(_d)!, _player.Now.Ticks));
        Tap(_d);
        Assert.Equal(row.randomChangeElementIDs[0], On(_d));
    }

    /// <summary>The time of the thing would stand still in the bag.</summary>
    [Fact]
    public void A_thing_that_still_needs_time_cannot_go_into_the_bag()
    {
        const int Dough = 510006002;
        using var world = new RuleWorld().WithPlayer(_player.Record);
        Put(Dough, _a);
        Assert.True(Store(world, _a).canNotStoreElement);
        Assert.Equal((Dough, 0), (On(_a), Board.mergeElementInventoryData.GetFilledSlotCount()));

        world.Now = world.Now.AddSeconds(DataManager.I.GetMergeElementData(Dough)!.cooltimeSecond);
        Assert.False(Store(world, _a).canNotStoreElement);
        var record = RuleWorld.Record.mergeData;
        Assert.Equal((null, 1), (record.GetMergeBaseElementData(_a), record.mergeElementInventoryData.GetFilledSlotCount()));
    }

    [Fact]
    public void A_thing_stays_on_the_board_if_the_bag_is_full()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        var bag = Board.mergeElementInventoryData;
        while (!bag.IsFullList()) bag.AddMergeElementDataUIDList(Put(Comb, _b).UID);
        Put(Dipper, _a);
        Assert.True(Store(world, _a).isFullInventory);
        Assert.Equal(Dipper, RuleWorld.Record.mergeData.GetMergeBaseElementData(_a)?.ID);
    }

    /// <summary>Another version of the game may have brought these things.</summary>
    [Fact]
    public void Things_unknown_to_this_version_stay_in_the_bag_and_beside_the_board()
    {
        const int Unknown = 999999001, Dough = 510006002;
        using var world = new RuleWorld().WithPlayer(_player.Record);
        Put(Comb, _a);
        Store(world, _a);
        var board = RuleWorld.Record.mergeData;
        board.mergeBaseElementDataList.Find(static element => element.ID == Comb)!.ID = Unknown;
        board.mergeElementRewardInventoryData.mergeElementRewardDataList = [new() { ID = Unknown }, new() { ID = Dough }];

        Assert.Equal(ProtocolErrorCode.Fail, world.Ask<AResponseParam>(ProtocolID.MergeSystem_OutFromElementInventory,
            new Protocol_MergeSystem_OutFromElementInventory.RequestParam { slotIndex = 0 }).errorCode);
        var taken = world.Ask<Protocol_MergeSystem_OutFromRewardElementInventory.ResponseParam>(
            ProtocolID.MergeSystem_OutFromRewardElementInventory, new Protocol_MergeSystem_OutFromRewardElementInventory.RequestParam()).UID;

        board = RuleWorld.Record.mergeData;
        Assert.Equal((1, Unknown), (board.mergeElementInventoryData.GetFilledSlotCount(),
            board.GetMergeBaseElementData(board.mergeElementInventoryData.GetSlotData(0))?.ID));
        // A thing that waited beside the board needs no more time.
        Assert.Equal((Dough, false), (board.GetMergeBaseElementData(taken)!.ID, board.GetMergeBaseElementData(taken)!.IsWaiting(world.Now.Ticks)));
        Assert.Equal([Unknown], board.mergeElementRewardInventoryData.mergeElementRewardDataList.Select(static reward => reward.ID));
    }

    static Protocol_MergeSystem_InsertToElementInventory.ResponseParam Store(RuleWorld world, Coord coord) =>
        world.Ask<Protocol_MergeSystem_InsertToElementInventory.ResponseParam>(ProtocolID.MergeSystem_InsertToElementInventory,
            new Protocol_MergeSystem_InsertToElementInventory.RequestParam { coord = coord });

    [Fact]
    public void A_thing_can_only_be_sold_exchanged_or_thrown_away_if_that_is_offered()
    {
        var (drop, dipper) = (Put(Drop, _a), Put(Dipper, _b));
        Assert.Equal(ProtocolErrorCode.InvalidMergeElementDispose, Dispose(drop, MergeElementDisposeType.Exchange));
        Assert.Equal(ProtocolErrorCode.InvalidMergeElementDispose, Dispose(Board.GetMergeBaseElementData(Mill)!, MergeElementDisposeType.Discard));
        Assert.Equal(ProtocolErrorCode.Success, Dispose(drop, MergeElementDisposeType.Discard));
        Assert.Equal(ProtocolErrorCode.Success, Dispose(dipper, MergeElementDisposeType.Sell));
        Assert.Equal((0, 0, 1), (On(_a), On(_b), _player.Record.GetCoin()));

        // Things that no site of the dunes wants any more can be exchanged or sold.
        Board.currentEpisodeID = 7;
        var (camel, coins) = (Put(100015009, _a), _player.Record.GetCoin());
        Assert.Equal(ProtocolErrorCode.Success, Dispose(Put(100015009, _b), MergeElementDisposeType.Sell));
        Assert.Equal(ProtocolErrorCode.Success, Dispose(camel, MergeElementDisposeType.Exchange));
        Assert.Equal((100014009, 0, coins + 40), (On(_a), On(_b), _player.Record.GetCoin()));

        ProtocolErrorCode Dispose(MergeBaseElementData element, MergeElementDisposeType type)
        {
            Rules.DoActions_Dispose(_player.Record, element.UID, type, out var errorCode, out _);
            return errorCode;
        }
    }

    /// <summary>The beehive has two stages in the second episode, and three in the first.</summary>
    [Theory]
    [InlineData(1, 1003)]
    [InlineData(2, 1002)]
    public void A_spawner_grows_by_merges_as_far_as_the_island_lets_it(int episodeID, int last)
    {
        Board.currentEpisodeID = episodeID;
        for (var i = 0; i < 3; i++)
        {
            Board.spawnerUserDataList[0].curExp = DataManager.I.GetMergeSpawnerData(Board.spawnerUserDataList[0].ID)!.demandExp;
            Put(Drop, _a);
            Put(Drop, _b);
            Tap(_a);
            MergeRules.SetElementOnBoard(Board, 0, _b);
        }
        Assert.Equal(last, Board.spawnerUserDataList[0].ID);
    }

    [Fact]
    public void Experience_beyond_a_stage_of_a_spawner_counts_for_the_next_one()
    {
        var spawner = Board.spawnerUserDataList[0];
        spawner.curExp = DataManager.I.GetMergeSpawnerData(spawner.ID)!.demandExp + 7;
        Put(Drop, _a);
        Put(Drop, _b);
        Tap(_a);
        Assert.Equal(1002, spawner.ID);
        Assert.InRange(spawner.curExp, 7, 50);
    }

    [Fact]
    public void Energy_costs_more_with_each_purchase_of_a_day()
    {
        var evening = new DateTime(2026, 1, 1, 23, 50, 0, DateTimeKind.Utc);
        var costs = ConstDataManager.I.Data.mergeEnergyShopPurchaseCoinCosts;
        Assert.Equal([costs[0], costs[1], costs[^1], costs[0]], (int[])[Price(0, 0), Price(1, 0), Price(9, 0), Price(9, 20)]);

        int Price(int count, int minutesLater) => MergeRules.GetEnergyPurchaseCoinCost(count, evening.Ticks,
            evening.AddMinutes(minutesLater), out _);
    }

    [Fact]
    public void Each_purchase_of_energy_is_paid_and_counted()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        RuleWorld.Record.AddCoin_Rewarded(10_000);
        var costs = ConstDataManager.I.Data.mergeEnergyShopPurchaseCoinCosts;
        Assert.Equal(costs[..3], new[] { 0, 0, 0 }.Select(_ =>
        {
            var (coins, energy) = (RuleWorld.Record.GetCoin(), RuleWorld.Record.GetEnergy());
            var bought = world.Ask<Protocol_MergeSystem_PurchaseEnergy.ResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy,
                new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
            Assert.Equal(energy + bought.addedEnergy, RuleWorld.Record.GetEnergy());
            return coins - RuleWorld.Record.GetCoin();
        }));
    }

    [Fact]
    public void Buying_energy_ends_the_rest_of_all_spawners()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        RuleWorld.Record.AddCoin_Rewarded(1000);
        RuleWorld.Record.mergeData.spawnerUserDataList.ForEach(static spawner =>
            (spawner.spawnCooltimeEndTicks, spawner.spawnCountForCooltime) = (GameTimeManager.UtcNow.AddHours(1).Ticks, 9));
        world.Ask<AResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
        Assert.All(RuleWorld.Record.mergeData.spawnerUserDataList, static spawner =>
            Assert.Equal((true, 0), (spawner.spawnCooltimeEndTicks <= GameTimeManager.UtcNow.Ticks, spawner.spawnCountForCooltime)));
    }

    /// <summary>Full energy only begins to refill when some of it is spent.</summary>
    [Fact]
    public void Energy_that_was_just_spent_does_not_come_back_at_once()
    {
        _player.Record.ConsumeEnergy(_player.Record.GetEnergy());
        _player.Record.AddEnergy_Rewarded(Refillable.Energy.GetMax(_player.Record));
        _player.Record.lastEnergyFillTicks = _player.Now.AddDays(-1).Ticks;
        Rules.Spawn(_player.Record, 0, _player.Now, out _);
        Refillable.Energy.Refill(_player.Record, _player.Now);
        Assert.Equal(Refillable.Energy.GetMax(_player.Record) - 1, _player.Record.GetEnergy());
    }

    [Fact]
    public void A_purchase_of_energy_brings_all_that_its_row_says()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        RuleWorld.Record.AddCoin_Rewarded(1000);
        var boosters = RuleWorld.Record.GetBoosterCount(1);
        world.With(new GameRewardData { ID = ConstDataManager.I.Data.mergeEnergyShopRewardID, energy = 60, boosterIDs = [1], boosterCounts = [2] });
        var bought = world.Ask<Protocol_MergeSystem_PurchaseEnergy.ResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy,
            new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
        Assert.Equal((60, 2), (bought.addedEnergy, RuleWorld.Record.GetBoosterCount(1) - boosters));
    }

    // ---- episodes and damage

    [Fact]
    public void A_new_player_has_the_puzzle_of_the_first_island()
    {
        var (puzzle, all) = (_player.Record.GetEpisodePuzzleData(1)!, DataManager.I.GetEpisodeData(1)!.puzzleSequence.Length);
        Assert.Equal((all, 0), (puzzle.PuzzlePieceIndexListInCell.Count, puzzle.GetPuzzlePieceCount()));
    }

    [Fact]
    public void Every_move_is_stored_at_once()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        Put(Drop, _a);
        world.Ask<Protocol_MergeSystem_DragBoard.ResponseParam>(ProtocolID.MergeSystem_DragBoard,
            new Protocol_MergeSystem_DragBoard.RequestParam { touchCoord = _a, releaseCoord = _b });
        Assert.Equal(Drop,
            LocalSaveManager.I.GetObject<PlayerRecord>(RecordKeeper.MakeKey("guest2"))!.mergeData.GetMergeBaseElementData(_b)?.ID);
    }

    [Fact]
    public void Each_place_in_the_bag_costs_more()
    {
        using var world = new RuleWorld().WithPlayer(_player.Record);
        RuleWorld.Record.AddCoin_Rewarded(1000);
        Assert.Equal([50, 100, 150], new[] { 0, 0, 0 }.Select(_ =>
            world.Ask<Protocol_MergeSystem_AddElementInventorySlot.ResponseParam>(ProtocolID.MergeSystem_AddElementInventorySlot,
                new Protocol_MergeSystem_AddElementInventorySlot.RequestParam()).coinCost));
        Assert.Equal(1000 - 300, RuleWorld.Record.GetCoin());
    }

    [Fact]
    public void Leaving_the_last_island_pays_nothing()
    {
        Put(Present, _a);
        Board.currentEpisodeID = Episodes.GetLastEpisodeID();
        Assert.False(EpisodeRules.StartNextEpisode(_player.Record));
        Assert.Equal((0, Present), (_player.Record.GetCoin(), On(_a)));
    }

    /// <summary>The player has gone on there with a newer version, on another computer.</summary>
    [Fact]
    public void An_island_of_a_newer_version_is_not_cleared()
    {
        Put(Present, _a);
        Board.currentEpisodeID = Episodes.GetLastEpisodeID() + 1;
        Assert.False(EpisodeRules.TidyLastIsland(_player.Record));
        Assert.Equal(Present, On(_a));
    }

    [Fact]
    public void A_damaged_board_is_repaired_and_keeps_its_things()
    {
        var (twice, lost, moved) = (Put(Drop, _a), Put(Cell, _b), Put(Comb, _c));
        var cells = Board.mergeBoardData;
        (cells.GetCellData(_d)!.elementUID, cells.GetCellData(_b)!.elementUID, moved.coord) = (twice.UID, 999, new(1, 3));
        Board.mergeBaseElementDataList.Add(null!);
        Board.mergeElementInventoryData.AddMergeElementDataUIDList(12345);
        MergeRepair.FixMerge(_player.Record);
        Assert.Equal((Drop, 0, Comb, _c), (On(_a), On(_d), On(_c), moved.coord));
        Assert.Equal(lost, Board.GetMergeBaseElementData(lost.coord));
        Assert.Equal(0, Board.mergeElementInventoryData.GetFilledSlotCount());
    }

    /// <summary>The book shows both stages beside each other.</summary>
    [Fact]
    public void A_spawner_brings_better_things_at_its_next_stage()
    {
        foreach (var row in DataManager.I.GetDatas<MergeSpawnerData>().Where(static row => row.NextSpawnerID_Cooked != 0))
        {
            var (now, next) = (DataManager.I.GetElementSharesOfSpawner(row.ID), DataManager.I.GetElementSharesOfSpawner(row.NextSpawnerID_Cooked));
            Assert.Equal((100, 100), (now.Sum(static share => share.Percent), next.Sum(static share => share.Percent)));
            Assert.True(next[0].ID == now[0].ID && next[0].Percent < now[0].Percent, $"{row.ID}");
        }
    }
}
