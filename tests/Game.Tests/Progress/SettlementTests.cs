using Fernwick;
using static Fernwick.ProtocolErrorCode;

namespace Game.Tests;

/// <summary>Everything that levels take, bring and give back, and each purchase and gift, counts once, whenever the game ends.</summary>
public sealed class SettlementTests : IDisposable
{
    const int Red = 1;

    readonly KeyValueStore _store = new();
    RulePlayer _player;

    public SettlementTests()
    {
        _player = new(_store, 1);
        _player.ComeIn();
    }

    public void Dispose() => _player.Dispose();

    static string Key => RecordKeeper.MakeKey(RulePlayer.UserID);
    static PlayerRecord Record => RecordKeeper.I.LoadRecord(Key)!;

    static void Change(Action<PlayerRecord> change)
    {
        var record = Record.Clone();
        change(record);
        RecordKeeper.I.SaveRecord(Key, record);
    }

    /// <summary>Starts again as after a power cut: only what was stored is there.</summary>
    void StartAgain()
    {
        _player.Dispose();
        _player = new(_store, 1);
        _player.ComeIn();
    }

    ProtocolErrorCode Begin(params PrePlayBoosterType[] boosters) => _player.Ask(ProtocolID.StartInGame, new Protocol_StartInGame.RequestParam
    {
        levelCategoryID = 1, consumeCurrencyType = CurrencyType.Life, releaseLevelGroupID = 1, releaseLevel = 1, fileLevelGroupID = 1, fileLevel = 1,
        consumePrePlayBoosterTypes = boosters, consumePrePlayBoosterCounts = [.. boosters.Select(static _ => 1)],
    })!.errorCode;

    Protocol_EndInGame.ResponseParam End(bool success = true, Action<Protocol_EndInGame.RequestParam>? complete = null)
    {
        var request = new Protocol_EndInGame.RequestParam { levelCategoryID = 1, releaseLevel = Record.level, fileLevelGroupID = 1, fileLevel = 1,
            success = success, failType = success ? InGameFailType.None : InGameFailType.GiveupFail, applyContents = true };
        request.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        complete?.Invoke(request);
        return (Protocol_EndInGame.ResponseParam)_player.Ask(ProtocolID.EndInGame, request)!;
    }

    // ---- boosters

    [Fact]
    public void Boosters_that_never_reached_the_board_come_back()
    {
        Change(static record => record.rewardedUserAssetData.SetPrePlayBoosterData(PrePlayBoosterType.Line, 3));
        Begin(PrePlayBoosterType.Line);
        Assert.Equal(2, Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
        StartAgain();
        Assert.Equal(3, Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
        StartAgain();
        Assert.Equal(3, Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
    }

    [Fact]
    public void Boosters_used_in_a_level_are_taken_once()
    {
        Change(static record => record.rewardedUserAssetData.SetBoosterData(1, 5));
        Begin();
        var used = new UsedBoosterInfo();
        used.AddUsedBoosterCount(1, 2, false, false);
        LevelNotes.SaveUsedBoosterInfo(used);
        End(success: false);
        Assert.Equal(3, Record.GetBoosterCount(1));
        StartAgain();
        Assert.Equal(3, Record.GetBoosterCount(1));
    }

    [Fact]
    public void Lives_refill_although_the_clock_was_years_ahead_when_the_last_was_spent()
    {
        var now = GameTimeManager.UtcNow;
        var record = new PlayerRecord { lastLifeFillTicks = now.AddYears(10).Ticks };
        var protocol = new Protocol_SetLastLobbyUpdateTime();
        LevelFare.Life.Refill(record, now);
        Assert.Equal(0, record.GetLife());
        LevelFare.Life.Refill(record, now.AddTicks(LevelFare.Life.Period));
        Assert.Equal(1, record.GetLife());
    }

    // ---- missions

    static void Give(int missionID) => Change(record =>
    {
        record.openContentsDataList.Add(new() { contentsOpenType = ContentsOpenType.SingleQuest });
        record.wish = new() { UID = 7, ID = missionID, addedTicks = GameTimeManager.UtcNow.Ticks };
    });

    [Theory]
    [InlineData(1, 30)]     // red pieces
    [InlineData(2, 0)]      // green pieces
    [InlineData(5, 5)]      // firecrackers of both directions
    public void A_won_level_counts_for_the_wish(int missionID, int progress)
    {
        Give(missionID);
        var response = End(complete: static request =>
        {
            (request.destroyedElementIDs, request.destroyedElementCounts) = ([Red, 3], [30, 8]);
            (request.generatedPowerUpIDs, request.generatedPowerUpCounts) = ([101, 102], [2, 3]);
        });
        Assert.Equal((progress, false), (Record.wish!.progress, Record.wish.isAchieved));
        Assert.Equal([(7u, progress)], response.missionOriginObtainedInfoList);
    }

    [Fact]
    public void A_streak_doubles_progress_but_the_shown_number_of_pieces_stays()
    {
        Give(1);
        Change(static record => (record.level, record.GetUserPlayData(1).winStreakCount) = (60, 3));
        var response = End(complete: static request => (request.useWinningStreak, request.destroyedElementIDs, request.destroyedElementCounts) =
            (true, [Red], [70]));
        Assert.Equal(2, response.rewardRate);
        var (wish, counted) = (Record.wish!, response.missionOriginObtainedInfoList);
        Assert.Equal((wish.GetRow()!.missionGoalCount, true, 70),
            (wish.progress, wish.isAchieved, counted.Find(mission => mission.UID == wish.UID).count));
    }

    [Fact]
    public void Pieces_that_a_mission_of_an_event_does_not_need_count_for_the_next_one()
    {
        Global.SeasonManager.RunningIDs.Add(5);
        Change(static record =>
            record.seasonDataList = [new() { ID = 5,
                missionDataList = [new() { UID = 1, ID = 101 }, new() { UID = 2, ID = 102 }, new() { UID = 3, ID = 103 }] }]);
        End(complete: static request => (request.destroyedElementIDs, request.destroyedElementCounts) = ([Red], [45]));
        Assert.Equal([DataManager.I.GetMissionData(101)!.missionGoalCount, 45, 0],
            Record.seasonDataList[0].missionDataList.Select(static mission => mission.progress));
    }

    // ---- rewards

    [Fact]
    public void A_gift_of_the_support_is_paid_once()
    {
        Change(static record => (record.csRewardData.coin, record.csRewardData.energy) = (50, 2));
        var coins = Record.GetCoin();
        Assert.Equal(Success, _player.Ask(ProtocolID.GetCSReward, new Protocol_GetCSReward.RequestParam())!.errorCode);
        Assert.Equal(NotFoundRewardData, _player.Ask(ProtocolID.GetCSReward, new Protocol_GetCSReward.RequestParam())!.errorCode);
        Assert.Equal(coins + 50, Record.GetCoin());
    }

    [Fact]
    public void A_video_brings_a_life_to_a_player_without_any()
    {
        Change(static record => (record.rewardedUserAssetData.life, record.lastLifeFillTicks) = (0, GameTimeManager.UtcNow.Ticks));
        _player.Ask(ProtocolID.RewardVideo, new Protocol_RewardVideo.RequestParam { rewardType = RewardVideoType.PreBooster });
        Assert.Equal(1, Record.GetLife());
        Assert.Equal(NotOpenedContents,
            _player.Ask(ProtocolID.RewardVideo, new Protocol_RewardVideo.RequestParam { rewardType = RewardVideoType.LobbyAdReward })!.errorCode);
    }

    // ---- purchases

    [Theory]
    [InlineData("pack", 2, 2)]       // can be bought again
    [InlineData("starter", 1, 1)]    // can be bought once; a second purchase costs nothing
    [InlineData("unknown", 0, 0)]      // stays open at the store
    public void Purchases_are_delivered_and_unknown_products_stay_open_at_the_store(string product, int purchases, int rewards)
    {
        DataManager.I.SetTable(DataManager.Key.InAppPurchaseData,
            new InAppPurchaseData { ID = 1, productID = "pack", isConsumable = true, priceInUSD = "1.99" },
            new InAppPurchaseData { ID = 2, productID = "starter", priceInUSD = "free" });
        DataManager.I.SetTable(DataManager.Key.ShopItemData, new ShopItemData { ID = 11, iapID = 1, rewardID = 444 },
            new ShopItemData { ID = 12, iapID = 2, rewardID = 444 });
        var answers = new List<Protocol_PurchaseShopItem.ResponseParam>();
        for (var i = 0; i < 2; i++)
            answers.Add((Protocol_PurchaseShopItem.ResponseParam)_player.Ask(ProtocolID.PurchaseShopItem,
                new Protocol_PurchaseShopItem.RequestParam { productID = product, transactionID = $"{i}" })!);
        Assert.Equal((purchases, rewards * DataManager.I.GetRewardData(444)!.gold),
            (Record.purchasedShopItemDataList?.Count ?? 0, Record.purchasedUserAssetData.coin));
        Assert.Equal(rewards, answers.Count(static answer => answer.rewardData is not null));
        Assert.Equal(product == "unknown", answers.TrueForAll(static answer => answer.errorCode == Fail));
    }

    [Theory]
    [InlineData(CurrencyType.Coin, 5, Success, 0)]
    [InlineData(CurrencyType.Coin, 6, NotEnoughGold, 5)]
    [InlineData(CurrencyType.Star, 5, Success, 0)]
    [InlineData(CurrencyType.Star, 6, NotEnoughStar, 5)]
    [InlineData(CurrencyType.Energy, 1, Fail, 5)]
    public void An_item_is_paid_in_its_own_currency(CurrencyType currency, int price, ProtocolErrorCode answer, int left)
    {
        Change(static record => (record.purchasedUserAssetData.coin, record.rewardedUserAssetData.coin, record.star) = (2, 3, 5));
        DataManager.I.SetTable(DataManager.Key.GameRewardData,
            new GameRewardData { ID = 1, prePlayBoosterTypes = [PrePlayBoosterType.Line], prePlayBoosterCounts = [1] });
        DataManager.I.SetTable(DataManager.Key.NonCashShopData,
            new NonCashShopData { ID = 1, priceCurrencyType = currency, price = price, rewardID = 1 });
        var boosters = Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line);
        Assert.Equal(answer,
            _player.Ask(ProtocolID.PurchaseNonCashShopItem, new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = 1 })!.errorCode);
        Assert.Equal((left, boosters + (answer == Success ? 1 : 0)),
            (currency == CurrencyType.Star ? Record.star : Record.GetCoin(), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line)));
    }
}
