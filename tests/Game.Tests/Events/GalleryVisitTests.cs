using Fernwick;

namespace Game.Tests;

/// <summary>Pictures and decorations that coins finish in the gallery, and golden frames.</summary>
public sealed class GalleryVisitTests
{
    [Fact]
    public void Coins_complete_a_picture_of_the_gallery_and_it_stands_at_the_fair()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(2000));
        visitor.Tap("decoration");
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(SeasonVisitor.FindCard(visitor, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        var coins = Visitor.Player.GetCoin();
        visitor.Tap("buy");
        // The question shows the part, and what comes with it.
        var question = visitor.World.Root.Find<UIGalleryQuestion>()!.Node;
        Assert.True(question.Find("mark")!.Active);
        Assert.NotEmpty(question.FindAll<UIRewardIcon>(false));
        visitor.Tap("no");
        Assert.Equal(coins, Visitor.Player.GetCoin());

        // A bought part is seen before its present covers it, and the finished picture has no seam.
        List<(int, bool)> openParts = [];
        visitor.Opened += popup =>
        {
            if (popup == PopupID.Reward)
                openParts.Add((visitor.World.Root.FindAll<UISeasonPicturePart>().Count(static part => !part.Node.Child("wrap")!.Active),
                    visitor.World.Root.Find<Jigsaw>()!.Node.Child("closed")!.Active));
        };
        visitor.BuyParts(3, forCoins: true);
        Assert.Equal([(1, false), (2, false), (3, true)], openParts);
        // The picture is shown at the fair, and then large again.
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Tap("close");
        visitor.Wait(2);
        var picture = visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!;
        Assert.Equal("events/summer_canopy/picture", picture.Child("canvas")!.Get<Image>()!.Picture!.Path);
        visitor.LookAround();
        visitor.Tap(picture);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        Assert.Equal("summer_canopy", ((ASeasonEvent)PopupManager.I.GetCurrPopupData()!.Param!).EventData.folder);
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.InRange(Visitor.Player.GetCoin(), 1000, 1500);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Parts that were won before are kept, and the last part brings the grand prize.</summary>
    [Fact]
    public void Coins_finish_a_decoration_of_the_gallery_and_it_stands_at_the_fair()
    {
        using var visitor = SeasonVisitor.At(40);
        visitor.ComeBackWith(3);
        visitor.TakeReward();
        visitor.LookAround();
        visitor.Clock.Now = new(2027, 12, 28, 12, 0, 0);
        visitor.ComeIn();
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(1000));
        var coins = Visitor.Player.GetCoin();
        UIGallery.Open();
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(SeasonVisitor.FindCard(visitor, "winter_tree"));
        for (var part = 0; part < 2; part++)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1 && !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            visitor.Tap("buy");
            visitor.Tap("yes");
            visitor.TakeReward();
        }
        visitor.Tap("claim");
        visitor.TakeReward();
        Assert.Equal((coins - 2 * 400 + 330, true), (Visitor.Player.GetCoin(), Visitor.Player.SeasonDataList[0].IsCompletedState()));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Tap("close");
        visitor.Wait(2);
        Assert.Equal("events/winter_tree/5", visitor.World.Root.Find<FairDecoration>()!.Node.Child("leftMade")!.Get<Image>()!.Picture!.Path);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_golden_frame_from_the_gallery_is_still_there_the_next_day()
    {
        var coins = 0;
        Visitor.PlayTwice(new(new(2027, 7, 14, 12, 0, 0)), TimeSpan.FromDays(1), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(30, ContentsOpenType.SeasonPackage);
            visitor.LookAround();
            Visitor.ChangeRecord(static record =>
            {
                for (var part = 1; part <= 3; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "summer_canopy"), part);
            });
            Visitor.SetCoins(1400);
            visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>()?.Node.FindAll<Text>()
                .Exists(static text => text.Value.Contains("golden frame")) is true);
            Open(visitor);
            AskForFrame(visitor);
            Assert.Contains("100 more coins", visitor.World.Root.Find<UIGalleryQuestion>()!.Node.Find("question")!.Get<Text>()!.Value);
            visitor.Tap("no");
            Visitor.SetCoins(1600);
            AskForFrame(visitor);
            visitor.Tap("yes");
            visitor.Until(() => SeasonVisitor.FindCard(visitor, "summer_canopy").Find("golden")!.Active);
            // The host says something about the frame at the fair, and then the gallery opens again.
            visitor.Until(static () => Visitor.Popup == PopupID.FairView);
            Assert.True(visitor.World.Root.Find<UIFairView>()!.Node.Find("host")!.Active);
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery);
            coins = Visitor.Player.GetCoin();
            Assert.Equal(100, coins);
            Assert.False(SeasonVisitor.FindCard(visitor, "summer_canopy").Find("goldenFrame")!.Active);
            Assert.Empty(visitor.Errors);
        }, visitor =>
        {
            visitor.Enter();
            Assert.Equal(coins, Visitor.Player.GetCoin());
            visitor.LookAround();
            Assert.True(visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!.Child("golden")!.Active);
            Assert.Empty(visitor.Errors);
        });

        static void Open(Visitor visitor)
        {
            UIGallery.OpenAt(null);
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }

        static void AskForFrame(Visitor visitor)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
            visitor.Tap(SeasonVisitor.FindCard(visitor, "summer_canopy").Find("goldenFrame")!);
            visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
    }

    /// <summary>All places are taken by pictures that the player has put up.</summary>
    [Fact]
    public void After_buying_a_golden_frame_the_player_is_asked_which_picture_makes_room()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            SeasonVisitor.FinishPictures(record, "autumn_picture", "winter_picture", "summer_grotto", "spring_honey");
            foreach (var (place, row) in FairPlaces.FindAtFair(record, KeepsakeKind.Picture).Index())
                record.SetPlaceAtFair(row!, place + 1, isChosen: true);
            SeasonVisitor.FinishPictures(record, "summer_canopy");
        });
        visitor.LookAround();
        UIGallery.OpenAt(null);
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(SeasonVisitor.FindCard(visitor, "summer_canopy").Find("goldenFrame")!);
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryPlaces && !UIManager.IsDimmerEnabled());
        Assert.DoesNotContain(FairPlaces.FindAtFair(Visitor.Player.Record, KeepsakeKind.Picture), static row => row!.folder == "summer_canopy");
        Assert.Empty(visitor.Errors);
    }
}
