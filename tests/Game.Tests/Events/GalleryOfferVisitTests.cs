using Fernwick;

namespace Game.Tests;

/// <summary>Things of the gallery that the shop, the greeting and the coin counter offer.</summary>
public sealed class GalleryOfferVisitTests
{
    /// <summary>The gallery is longer than the screen, and scrolls to this picture.</summary>
    [Fact]
    public void The_shop_offers_the_picture_that_lacks_the_fewest_parts()
    {
        using var visitor = SeasonVisitor.At(60, new(2027, 12, 28, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            SeasonVisitor.OwnSmallThings(record);
            var row = DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "summer_grotto" && row.startYear == 2027);
            record.KeepInGallery(row, 1);
            record.KeepInGallery(row, 3);
        });
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
        Assert.Equal("The cool cave", visitor.World.Root.Find<UISeasonPicture>()!.Node.Find("title")!.Get<Text>()!.Value);
        visitor.BuyParts(1, forCoins: true);
        visitor.Wait(0.5f);
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        Assert.Contains("The cool cave",
            visitor.World.Root.FindAll<UIGalleryCard>(false).Select(static card => card.Node.Find("name")!.Get<Text>()!.Value));
        // Each popup closes once, and uncovers the one below.
        foreach (var below in (PopupID[])[PopupID.SeasonPackage, PopupID.Shop, PopupID.None])
        {
            visitor.Press(Key.Escape);
            visitor.Until(() => Visitor.Popup == below && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            if (below != PopupID.Shop) continue;
            // The shop below the picture offers the next one now.
            visitor.Tap("good1");
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            Assert.NotEqual("The cool cave", visitor.World.Root.Find<UISeasonPicture>()!.Node.Find("title")!.Get<Text>()!.Value);
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>All past events are complete here. The player has got parts of coming events as presents.</summary>
    [Fact]
    public void The_shop_offers_a_golden_frame_if_no_parts_are_for_sale_and_owned_parts_are_never_locked()
    {
        using var visitor = SeasonVisitor.At(60, new(2026, 12, 30, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            SeasonVisitor.OwnSmallThings(record);
            record.AddCoin_Rewarded(2000);
            foreach (var row in DataManager.I.GetAllContentEventDatas().Where(static row => row.IsOver(GameTimeManager.UtcNow)))
                for (var part = 1; part <= 5; part++) record.KeepInGallery(row, part);
            for (var part = 1; part <= 3; part++) record.KeepInGallery(Find("winter_springs"), part);
            record.KeepInGallery(Find("spring_rainbow"), 1);
        });
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        UIGallery.Open(ASeasonEvent.Make(Find("spring_rainbow")));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        Assert.Equal(["done", "date", "lock date"], new[] { "winter_springs", "spring_rainbow", "spring_storybook" }.Select(folder =>
            string.Join(' ', new[] { "lock", "price", "now", "done", "putUp", "date" }
                .Where(name => SeasonVisitor.FindCard(visitor, folder).Find(name)!.Active))));
        Assert.Empty(visitor.Errors);

        static ContentsEventData Find(string folder) => DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder);
    }

    /// <summary>Small things cost less, and are offered first.</summary>
    [Theory]
    [InlineData(399, false, "Pinwheel")]
    [InlineData(399, true, null)]
    [InlineData(400, true, "A picture of autumn")]
    public void A_past_picture_is_only_offered_once_the_coins_pay_for_a_part(int coins, bool hasSmallThings, string? offered)
    {
        using var visitor = SeasonVisitor.At(23, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(record =>
        {
            record.rewardedUserAssetData.coin = 0;
            record.AddCoin_Rewarded(coins);
            if (hasSmallThings) SeasonVisitor.OwnSmallThings(record);
        });
        var season = ASeasonEvent.FindForSale(Visitor.Player);
        Assert.Equal(offered, season is null ? null : StringDataManager.I.GetString(season.EventData.mainPopupTitleStrID));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Two parts of one picture are missing.</summary>
    [Theory]
    [InlineData(399, null)]
    [InlineData(400, "<b>The cool cave</b>\nYou can afford the next part!")]
    [InlineData(800, "<b>The cool cave</b>\nYou can afford it now!")]
    public void The_greeting_says_what_the_players_coins_are_enough_for(int coins, string? words)
    {
        using var visitor = SeasonVisitor.At(60, new(2027, 12, 28, 12, 0, 0));
        Visitor.ChangeRecord(record =>
        {
            record.rewardedUserAssetData.coin = 0;
            record.AddCoin_Rewarded(coins);
            SeasonVisitor.OwnSmallThings(record);
            record.KeepInGallery(DataManager.I.GetAllContentEventDatas()
                .First(static row => row.folder == "summer_grotto" && row.startYear == 2027), 1);
        });
        var progress = Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().OfType<GalleryProgress>().Single();
        Assert.Equal(words, progress.FindGoal(Visitor.Player)?.Words);
    }

    /// <summary>Newcomers who get the pinwheel as a present tomorrow (`comesOvernight`) aren't told that they can buy it.
    /// The goodbye never names it.</summary>
    [Theory]
    [InlineData(150, false, "events/small_pinwheel/1")]
    [InlineData(149, false, null)]
    [InlineData(150, true, null)]
    public void The_greeting_and_the_coin_counter_show_what_the_player_can_afford(int coins, bool comesOvernight, string? picture)
    {
        using var visitor = SeasonVisitor.At(20, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        if (comesOvernight) Visitor.ChangeRecord(static record => record.overnightPresentDays = [Calendar.Today]);
        Visitor.SetCoins(coins);
        visitor.Wait(0.1f);
        var counter = visitor.World.Root.Find<UILobbyCoin>()!.Node;
        Assert.Equal((picture, picture is null), (counter.Child("savedFor")!.Require<Image>().Picture?.Path, counter.Child("plus")!.Active));
        Assert.Equal(picture is not null, GoalAhead.FindNearest(GoalAhead.FindAll(Visitor.Player), [])!.Subject == "gallery");
        Assert.NotEqual("gallery", GoalAhead.FindForGoodbye(Visitor.Player)!.Subject);
        Assert.Empty(visitor.Errors);
    }
}
