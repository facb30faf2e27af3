using Fernwick;

namespace Game.Tests;

/// <summary>Offers and purchases as the player sees them: cancelled, declined, paid, or out of reach.</summary>
public sealed class ShopVisitTests
{
    [Fact]
    public void An_offer_is_only_bought_after_a_confirmation()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.LobbyDealPackage), ContentsOpenType.LobbyDealPackage);
        visitor.Until(static () => Visitor.Popup == PopupID.ShopItemPackageDetail);
        var coins = Visitor.Player.GetCoin();

        visitor.Tap("buy");
        Answer(visitor, "close");
        visitor.Wait(1);
        Assert.Equal((PopupID.ShopItemPackageDetail, coins, false), (Visitor.Popup, Visitor.Player.GetCoin(), Visitor.Player.IsRich()));

        visitor.Tap("buy");
        Answer(visitor, "pay");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        var basket = DataManager.I.GetShopItemData(ConstDataManager.I.Data.lobbyDealPackageList[0])!;
        Assert.Equal((coins + DataManager.I.GetRewardData(basket.rewardID)!.gold, 1), (Visitor.Player.GetCoin(), Visitor.Player.PocketMoney));
        visitor.Wait(2);
        Assert.False(PopupManager.I.Contains(PopupID.ShopItemPackageDetail), "It could be bought once more when this is taken");
        visitor.Press(Key.Return);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        // The next offer comes on another day.
        Assert.False(Offers.IsActiveLobbyDealPackage(Visitor.Player, out _));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(StoreKind.PocketMoney, true)]
    [InlineData(StoreKind.Practice, false)]
    public void An_offer_says_whether_its_price_is_play_money(StoreKind store, bool isPlayMoney)
    {
        using var visitor = ComeToShop(store);
        var basket = DataManager.I.GetShopItemData(ConstDataManager.I.Data.lobbyDealPackageList[0])!;
        PopupManager.I.Push(PopupID.ShopItemPackageDetail, new UIShopItemPackageDetail.Param(basket));
        visitor.Wait(1);
        var note = StringDataManager.I.GetString("pocket_money.note");
        Assert.Equal(isPlayMoney, PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false).Exists(text => text.Value == note));
    }

    [Theory]
    [InlineData("title")]
    [InlineData("first")]
    public void A_touch_anywhere_on_goods_asks_to_buy_them(string place)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        PopupManager.I.Push(PopupID.Shop);
        ScrollTo(visitor, () => visitor.Find(place));
        visitor.Tap(place);
        visitor.Until(() => visitor.World.Root.Find<UIPocketMoney>() is not null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player was at the fair when the week began, and hasn't come in since.</summary>
    [Fact]
    public void The_shop_has_the_pocket_money_of_a_new_week()
    {
        var clock = new MovedClock(new(2027, 2, 7, 23, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        var had = Visitor.Player.PocketMoney;
        clock.Now = clock.Now.AddHours(9);
        PopupManager.I.Push(PopupID.Shop);
        visitor.Wait(1);
        var has = had + ConstDataManager.I.Data.pocketMoneyPerWeek;
        Assert.Equal(has, Visitor.Player.PocketMoney);
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Value.Contains(PocketMoney.Write(has)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The offer opens at another arrival, and ignores taps that were meant for the fair.</summary>
    [Fact]
    public void A_touch_on_the_play_button_while_an_offer_arrives_leads_to_the_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.LobbyDealPackage), ContentsOpenType.LobbyDealPackage);
        visitor.Until(() => visitor.World.Root.Find<UILobbyDealPackageIcon>() is { } basket && basket.Node.Find("swinging")!.Scale.X < 1);
        visitor.Tap(visitor.Find("play")!);
        visitor.Tap(new Vector2(540, 1500));
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal([PopupID.PrePlay], opened);
        visitor.Press(Key.Escape);
        visitor.LookAround();

        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.ShopItemPackageDetail);
        visitor.Wait(0.3f);
        visitor.Tap(visitor.Find("buy")!);
        visitor.Wait(1.5f);
        Assert.Null(visitor.World.Root.Find<UIPocketMoney>());
        visitor.Tap("buy");
        visitor.Until(() => visitor.World.Root.Find<UIPocketMoney>() is not null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>If several things side by side are locked, one text names all their levels.</summary>
    [Theory]
    [InlineData(6, "Level 8–14")]
    [InlineData(9, "Level 14")]
    [InlineData(14)]
    public void Goods_that_the_player_cannot_use_yet_name_their_level(int level, params string[] marks)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        PopupManager.I.Push(PopupID.Shop);
        visitor.Wait(1);
        var basket = visitor.World.Root.Find<UIShopItemInfo_Package>()!;
        Assert.Equal(marks, basket.Node.FindAll<Text>(false).Select(static text => text.Value)
            .Where(static text => text.StartsWith("Level ", StringComparison.Ordinal)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Another computer may have spent the money meanwhile.</summary>
    [Fact]
    public void A_purchase_without_enough_money_says_that_nothing_was_bought()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var basket = DataManager.I.GetShopItemData(ConstDataManager.I.Data.lobbyDealPackageList[0])!;
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!.Clone();
        record.pocketMoney = 2000;
        Global.UpdatePlayer(record.Clone());
        record.pocketMoney = 0;
        RecordKeeper.I.SaveRecord(key, record);
        PopupManager.I.Push(PopupID.ShopItemPackageDetail, new UIShopItemPackageDetail.Param(basket));
        visitor.Wait(1);
        visitor.Tap("buy");
        Answer(visitor, "pay");
        visitor.Until(static () => Visitor.Popup == PopupID.General);
        var title = StringDataManager.I.GetString("purchase_failure.title");
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Value == title);
        Assert.Empty(Visitor.Player.PurchasedShopItemDataList);
    }

    /// <summary>The booster's button in the fair can't be seen from the shop.</summary>
    [Theory]
    [InlineData(PopupID.None, 1)]
    [InlineData(PopupID.Shop, 0)]
    public void A_booster_only_flies_to_a_visible_button(PopupID below, int flying)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        if (below != PopupID.None) PopupManager.I.Push(below);
        UIReward.Show("", new() { boosterIDs = [1], boosterCounts = [1] });
        visitor.Wait(2);
        visitor.Press(Key.Return);
        visitor.Wait(0.1f);
        Assert.Equal((below, flying), (Visitor.Popup, visitor.World.Root.FindAll<UIFlyingIcon>().Count));
    }

    /// <summary>The basket (`package`) also holds darts, so the player need not buy the pack of darts any more.</summary>
    [Theory]
    [InlineData("row/first", true)]
    [InlineData("package", false)]
    public void After_buying_coins_for_darts_the_level_goes_on_with_darts(string offer, bool isPackBought)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(DataManager.I.GetContentsOpenLevel(ContentsOpenType.InGameBooster_Dart) + 1);
        var dart = visitor.Level.BoosterManager.GetBoosterInfo(1);
        (dart.count, dart.hasFree) = (0, false);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setgold 100" });
        visitor.Tap("slot1");
        visitor.Until(static () => Visitor.Popup == PopupID.MiniNonCashShop);
        visitor.Wait(1);
        Press("large/pack/buy");
        visitor.Until(static () => Visitor.Popup == PopupID.Shop);
        visitor.Wait(1);
        Press($"{offer}/buy");
        Answer(visitor, "pay");
        // The purchase is shown, and already belongs to the player.
        visitor.Until(static () => Visitor.Popup == PopupID.General);
        Assert.True(Visitor.Player.GetCoin() > 100);
        Assert.Equal(isPackBought ? 1 : 5, PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<UIRewardIcon>().Count);
        visitor.Tap("ok");
        var start = visitor.World.Clock.Now;

        // The coins fly to the counter above, and the level goes on.
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.InRange(visitor.World.Clock.Now - start, 0, 3);
        Assert.Equal(isPackBought ? 5 : 1, dart.count);
        Assert.Equal(1, visitor.Level.Logic.Boosters.ReadyBoosterData?.ID);
        Assert.Empty(visitor.Errors);

        void Press(string path) => visitor.World.Root.FindAll<UIButton>(false).Find(button => button.Node.Path.EndsWith(path))!.Press();
    }

    [Theory]
    [InlineData(5, false, "")]
    [InlineData(10, false, "ui/energy powerups/line_h powerups/area powerups/color_purple")]
    [InlineData(19, false, "ui/energy boosters/dart boosters/party_blower powerups/line_h powerups/area powerups/color_purple")]
    [InlineData(19, true, "")]
    public void The_shelf_holds_what_the_player_can_use_unless_coins_are_missing(int level, bool isSentForCoins, string goods)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        if (isSentForCoins) Shop.OpenForCoins(1000);
        else PopupManager.I.Push(PopupID.Shop);
        visitor.Wait(1);
        Assert.Equal(goods, string.Join(' ', visitor.World.Root.FindAll<UIShelfGood>(false)
            .Select(static good => good.Node.Find("icon")!.Require<Image>().Picture!.Path)));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Coins_buy_from_the_shelf_and_too_few_lead_back_to_the_shop()
    {
        const string Dart = "boosters/dart", Energy = "ui/energy";
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(30);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(650 - record.GetCoin()));
        var (darts, energy) = (Visitor.Player.GetBoosterCount(1), Visitor.Player.GetEnergy());
        OpenShelf();

        Buy(Dart, PopupID.MiniNonCashShop, "small/pack/buy");
        Assert.Equal((610, darts + 1, $"{darts + 1}"), (Visitor.Player.GetCoin(), Visitor.Player.GetBoosterCount(1), Shown(Dart)));
        Buy(Energy, PopupID.EnergyMore, "offer/buy");
        Assert.Equal((510, energy + 60, $"{energy + 60}"), (Visitor.Player.GetCoin(), Visitor.Player.GetEnergy(), Shown(Energy)));

        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(-480));
        Buy(Dart, PopupID.MiniNonCashShop, "small/pack/buy");
        Buy(Energy, PopupID.EnergyMore, "offer/buy");
        Assert.Equal((30, darts + 1, energy + 60), (Visitor.Player.GetCoin(), Visitor.Player.GetBoosterCount(1), Visitor.Player.GetEnergy()));

        // The goods keep their places, even if the player has plenty of some now.
        Visitor.ChangeRecord(static record => record.rewardedUserAssetData.AddBoosterCount(1, 9));
        PopupManager.I.Pop();
        OpenShelf();
        Assert.Equal([Energy, Dart], Goods()[..2]);
        Assert.Empty(visitor.Errors);

        void OpenShelf()
        {
            PopupManager.I.Push(PopupID.Shop);
            ScrollTo(visitor, () => visitor.World.Root.Find<UIShelfGood>(false)?.Node);
        }

        List<string> Goods() => [.. visitor.World.Root.FindAll<UIShelfGood>(false).Select(PictureOf)];
        string PictureOf(UIShelfGood good) => good.Node.Find("icon")!.Require<Image>().Picture!.Path;
        UIShelfGood Find(string picture) => visitor.World.Root.FindAll<UIShelfGood>(false).Find(good => PictureOf(good) == picture)!;
        string Shown(string picture) => Find(picture).Node.Find("count")!.Require<Text>().Value;

        void Buy(string picture, PopupID offer, string button)
        {
            Find(picture).Node.Find<UIButton>()!.Press();
            visitor.Until(() => Visitor.Popup == offer);
            visitor.Wait(1);
            visitor.World.Root.FindAll<UIButton>(false).Find(each => each.Node.Path.EndsWith(button))!.Press();
            visitor.Until(static () => Visitor.Popup == PopupID.Shop);
            visitor.Wait(0.5f);
            Assert.Equal(1, PopupManager.I.GetStackCount());
        }
    }

    /// <summary>With lives left, the player may want to keep the coins, and the offer stays open.</summary>
    [Theory]
    [InlineData(PopupID.TicketsMore, "setticket 0", "", 1, true)]
    [InlineData(PopupID.TicketsMore, "setticket 0", "settimebaseditem Ticket 30", 0, false)]
    [InlineData(PopupID.LivesMore, "setlife 0", "", 5, true)]
    [InlineData(PopupID.LivesMore, "setlife 0", "settimebaseditem Heart 30", 0, false)]
    [InlineData(PopupID.LivesMore, "setlife 2", "", 2, false, PopupID.LivesMore)]
    public void Coins_bought_for_lives_or_tickets_are_spent_on_them_if_none_are_left(PopupID popup, string left, string gift, int owned, bool isSpent,
        PopupID last = PopupID.None)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        foreach (var line in (string[])[left, "setgold 0"]) Change(line);
        PopupManager.I.Push(popup);
        visitor.Tap("refill");
        visitor.Until(static () => Visitor.Popup == PopupID.Shop);
        Change("setgold 500");
        if (gift != "") Change(gift);
        PopupManager.I.Pop();
        visitor.Wait(1);
        visitor.Until(() => Visitor.Popup == last);
        Assert.Equal(owned, popup == PopupID.LivesMore ? Visitor.Player.GetLife() : Visitor.Player.GetTicket());
        Assert.Equal(isSpent, Visitor.Player.GetCoin() < 500);
        Assert.Empty(visitor.Errors);

        void Change(string line)
        {
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = line });
            visitor.Wait(0.3f);
        }
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("setenergy 30", false)]
    public void Coins_bought_for_energy_are_spent_on_it_unless_energy_has_come_meanwhile(string gift, bool isBought)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(20);
        visitor.LookAround();
        Change("setgold 0");
        Change("setenergy 0");
        PopupManager.I.Push(PopupID.NotEnoughEnergy);
        visitor.Tap("buy");
        visitor.Until(static () => Visitor.Popup == PopupID.Shop);
        Change("setgold 500");
        if (gift != "") Change(gift);
        PopupManager.I.Pop();
        visitor.Wait(2);
        Assert.Equal((isBought, isBought ? PopupID.None : PopupID.NotEnoughEnergy), (Visitor.Player.GetCoin() < 500, Visitor.Popup));
        Assert.Empty(visitor.Errors);

        void Change(string line)
        {
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = line });
            visitor.Wait(0.3f);
        }
    }

    /// <summary>The coins of the ladder can buy lives, and only count once they were shown.</summary>
    [Fact]
    public void Buying_the_ladder_without_lives_shows_its_content_once_and_keeps_the_offer()
    {
        // A Wednesday, when the shop sells the ladder of offers.
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 3, 3, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.StepUpPackage);
        visitor.LookAround();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setlife 0" });
        visitor.Wait(0.3f);
        var (coins, rewards) = (Visitor.Player.GetCoin(), 0);
        visitor.Opened += popup => rewards += popup == PopupID.Reward ? 1 : 0;
        PopupManager.I.Push(PopupID.LivesMore);
        visitor.Wait(1);
        visitor.World.Root.Find<UIStepUpSlot>()!.Node.FindAll<UIButton>(false).Find(static button => button.Node.Name == "buy")!.Press();
        Answer(visitor, "pay");
        visitor.Until(() =>
        {
            if (rewards == 0) Assert.Equal(coins, Visitor.Counted(CurrencyType.Coin));
            return rewards > 0 && Visitor.Popup == PopupID.LivesMore;
        });
        visitor.Wait(2);
        Assert.Equal((PopupID.LivesMore, 1, true), (Visitor.Popup, rewards, Visitor.Player.GetCoin() > coins));
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(200, true), InlineData(3, false)]
    public void The_ladder_is_only_offered_unasked_to_players_who_can_pay_for_it(int purse, bool isOffered)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 3, 3, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.StepUpPackage);
        visitor.LookAround();
        Visitor.ChangeRecord(record => record.pocketMoney = purse);
        PopupManager.I.Push(PopupID.LivesMore);
        visitor.Wait(1);
        Assert.Equal(isOffered, visitor.World.Root.Find<UIStepUpSlot>()!.Node.Find<AUIShopItemInfo>() is not null);
        Global.ChangeNotes(static notes => notes.lastForcedShownStepUpPackageTicks = 0);
        Assert.Equal(isOffered, visitor.World.Root.Find<UIStepUpPackageIcon>(true)!.IsDue(Visitor.Player));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The shop shows the ladder of offers even if the player has never seen it at the fair. Each look is saved.</summary>
    [Fact]
    public void The_ladder_is_also_shown_in_the_shop()
    {
        var clock = new MovedClock(new(2027, 3, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.StepUpPackage);
        visitor.LookAround();
        Assert.Null(Visitor.Player.GetStepUpInfo(ContentsOpenType.StepUpPackage));
        for (var i = 0; i < 2; i++)
        {
            clock.Now += TimeSpan.FromMinutes(5);
            PopupManager.I.Push(PopupID.Shop);
            ScrollTo(visitor, () => visitor.World.Root.Find<UIShopItemInfo_StepUpPackage>(false)?.Node);
            Assert.Equal(clock.Now.Ticks, Visitor.Player.GetStepUpInfo(ContentsOpenType.StepUpPackage)!.lastCheckTicks);
            PopupManager.I.Pop(PopupID.Shop);
            visitor.Wait(1);
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_doubled_reward_counts_up_to_twice_the_amount()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        UIReward.Show("", new() { gold = 30 }, new() { MultiCount = 2 });
        visitor.Wait(0.5f);
        var coins = visitor.World.Root.Find<UIRewardIcon>()!.Node.Find("count")!.Require<Text>();
        Assert.Equal("30", coins.Value);
        visitor.Wait(3);
        Assert.Equal("60", coins.Value);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Unlimited_lives_are_shown_once_they_have_flown_to_the_counter()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "settimebaseditem Heart 30" });
        visitor.Until(static () => Visitor.Player.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, GameTimeManager.UtcNow.Ticks));
        UIReward.Show("", new() { timeBasedItemTypes = [TimeBasedItemType.Heart], timeBasedItemDurationInSeconds = [30 * 60] });
        var sign = ((Component)TopBar.I.UITopBar!.GetItem(CurrencyType.Life)!).Node.Child("infinity")!;
        visitor.Wait(2);
        Assert.False(sign.Active);
        visitor.Press(Key.Return);
        visitor.Wait(2);
        Assert.True(sign.Active);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_icon_for_unlimited_lives_disappears_when_their_time_is_over()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        var record = Visitor.Player.ToRecord();
        record.isPlaying = true;
        record.SetTimeBasedData(TimeBasedItemType.Heart, GameTimeManager.UtcNow.AddSeconds(0.5).Ticks);
        Global.UpdatePlayer(record);
        var sign = ((Component)TopBar.I.UITopBar!.GetItem(CurrencyType.Life)!).Node.Child("infinity")!;
        visitor.Wait(1);
        Assert.True(sign.Active);
        clock.Now = clock.Now.AddSeconds(1);
        visitor.Wait(1);
        Assert.False(sign.Active);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Scrolls down the shop that has just opened, until this node is in sight.</summary>
    static void ScrollTo(Visitor visitor, Func<Node?> find)
    {
        visitor.Wait(1);
        for (var i = 0; find()?.Rect!.WorldBox.Center.Y is not (> 200 and < 1600); i++)
        {
            Assert.True(i < 20, "The shop does not have it.");
            visitor.Drag(new(540, 600), new(0, 300), 10);
            visitor.Wait(1);
        }
    }

    static void Answer(Visitor visitor, string button)
    {
        visitor.Until(() => visitor.World.Root.Find<UIPocketMoney>() is not null);
        visitor.Wait(1);
        visitor.World.Root.Find<UIPocketMoney>()!.Node.FindAll<UIButton>().Find(each => each.Node.Name == button)!.Press();
    }

    static Visitor ComeToShop(StoreKind store)
    {
        var visitor = new Visitor();
        visitor.Until(static () => Visitor.Popup == PopupID.Welcome);
        var constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
        constants.store = store;
        ConstDataManager.I = new(constants);
        visitor.Enter();
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
        PopupManager.I.Push(PopupID.Shop);
        return visitor;
    }

    /// <summary>A purchase that an earlier visit has left open comes with the next one, and the player is thanked only once.</summary>
    [Theory]
    [InlineData("cancel", "purchase_cancel.title", 0)]
    [InlineData("decline", "purchase_failure.title", 0)]
    [InlineData("buy", "purchase_success.title", 2)]
    public void The_answer_of_a_store_outside_the_game_is_shown(string button, string titleID, int rewards)
    {
        using var visitor = ComeToShop(StoreKind.Practice);
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        List<PurchaseResultInfo>? results = null;
        Purchases.PurchaseIAP("fernwick.coins_1", true, ended => results = ended);
        visitor.Until(() => visitor.World.Root.Find<UIPracticeStore>() is not null);
        visitor.Wait(1);
        visitor.World.Root.Find<UIPracticeStore>()!.Node.FindAll<UIButton>().Find(each => each.Node.Name == button)!.Press();
        if (rewards > 1) IAPManager.I.ProcessPurchase(new() { productID = "fernwick.coins_2", transactionID = "late" });
        visitor.Until(static () => Visitor.Popup == PopupID.General);
        visitor.Wait(1);
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Value == StringDataManager.I.GetString(titleID));
        visitor.Tap("ok");
        while (results is null)
        {
            visitor.Wait(1);
            visitor.Press(Key.Return);
        }
        Assert.Equal([PopupID.General, .. Enumerable.Repeat(PopupID.Reward, rewards)], opened);
        Assert.Equal(Math.Max(rewards, 1), results.Count);
    }

    [Fact]
    public void Without_a_store_the_shop_can_be_read_and_says_why_nothing_is_sold()
    {
        using var visitor = ComeToShop(StoreKind.None);
        List<PurchaseResultInfo>? results = null;
        Purchases.PurchaseIAP("fernwick.coins_1", true, ended => results = ended);
        visitor.Wait(1);
        Assert.Equal((PopupID.General, null), (Visitor.Popup, results));
        visitor.Tap("ok");
        visitor.Until(() => results is not null);
        Assert.Equal(PurchaseResultType.Fail, Assert.Single(results!).resultType);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_fair_opens_only_one_offer_a_day_by_itself()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 3, 1, 10, 0, 0)));
        visitor.Enter();
        var offers = new List<PopupID>();
        visitor.Opened += popup =>
        {
            if (popup is PopupID.ShopItemPackageDetail or PopupID.StepUpPackage) offers.Add(popup);
        };
        visitor.GoTo(60, ContentsOpenType.LobbyDealPackage, ContentsOpenType.StepUpPackage);
        visitor.LookAround();
        visitor.GoTo(60);
        visitor.LookAround();
        Assert.Equal([PopupID.ShopItemPackageDetail], offers);
    }

    [Fact]
    public void The_basket_and_the_parade_are_offered_by_turns()
    {
        var clock = new MovedClock(new(2027, 3, 1, 10, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        var offers = new List<PopupID>();
        visitor.Opened += popup =>
        {
            if (popup is PopupID.ShopItemPackageDetail or PopupID.NeverEndingParade) offers.Add(popup);
        };
        visitor.GoTo(60, ContentsOpenType.LobbyDealPackage, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        // A parade that the player knows only opens again after the time in the table, and never without progress.
        ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime = 2880;
        var wagon = DataManager.I.GetDatas<NeverEndingParadeData>()[1];
        Visitor.ChangeRecord(record =>
            (record.paradeID, record.paradeMission) = (wagon.ID, new() { UID = 99, ID = wagon.missionID, progress = 1 }));
        foreach (var hours in new[] { 1, 49, 25 })
        {
            clock.Now = clock.Now.AddHours(hours);
            visitor.GoTo(60);
            visitor.LookAround();
        }
        Assert.Equal([PopupID.NeverEndingParade, PopupID.ShopItemPackageDetail, PopupID.NeverEndingParade], offers);
    }
}
