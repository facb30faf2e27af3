using Fernwick;

namespace Game.Tests;

/// <summary>Small things that coins buy for the fair, and great ones that grow part by part.</summary>
public sealed class SmallThingVisitTests
{
    /// <summary>The gallery sells small things from the first day on, long before the player's first season.</summary>
    [Fact]
    public void A_small_thing_from_the_gallery_stands_at_the_fair_at_once()
    {
        using var visitor = SeasonVisitor.At(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        var coins = Visitor.Player.GetCoin();
        UIGallery.Open();
        UIGalleryCard.Look(ASeasonEvent.FindGallery()[0]);
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        // The gallery moves out of the way until the thing stands at the fair.
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Wait(1.5f);
        var place = FindSmallThing(visitor, "pinwheel");
        Assert.True(place.IsActive);
        Assert.Equal("Look how it spins! I’m quite dizzy.",
            visitor.World.Root.Find<UIFairView>()!.Node.Find("bubble")!.Child("text")!.Get<Text>()!.Value);
        Assert.False(visitor.World.Root.Find<UIGallery>()!.Node.Rect!.WorldBox.Contains(place.Rect!.WorldBox.Center));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        Assert.True(visitor.World.Root.Find<UIGallery>()!.Node.Rect!.WorldBox.Contains(place.Rect.WorldBox.Center));
        visitor.Wait(3);
        Assert.Equal(PopupID.Gallery, Visitor.Popup);
        var card = visitor.World.Root.FindAll<UIGalleryCard>(false).Find(static card => card.Node.Find("name")!.Get<Text>()!.Value == "Pinwheel")!;
        Assert.True(card.Node.Find("done")!.Active);
        Assert.Equal(coins - 150, Visitor.Player.GetCoin());
        Assert.StartsWith("1 of ", visitor.World.Root.Find<UIGallery>()!.Node.Find("count")!.Get<Text>()!.Value);
        while (Visitor.Popup != PopupID.None)
        {
            visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
        Assert.Equal("events/small_pinwheel/1", FindSmallThing(visitor, "pinwheel").Get<Image>()!.Picture!.Path);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The fair shows where the thing lands, and then the shop is open again.</summary>
    [Fact]
    public void A_small_thing_from_the_shop_stands_at_the_fair_at_once()
    {
        using var visitor = SeasonVisitor.At(42, new(2026, 12, 30, 19, 0, 0));
        visitor.LookAround();
        Visitor.SetCoins(1907);
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Wait(3);
        Assert.Equal(PopupID.FairView, Visitor.Popup);
        var place = FindSmallThing(visitor, "pinwheel");
        Assert.Equal("events/small_pinwheel/1", place.Get<Image>()!.Picture!.Path);
        var large = place.Rect!.WorldBox;
        Assert.True(large.Min.Y > visitor.World.Root.Find<UIFairView>()!.Node.Find("bubble")!.Rect!.WorldBox.Max.Y, "The host stands before it");
        Assert.DoesNotContain(visitor.World.Root.FindAll<AUILobbyIcon>(false), icon => icon.Node.Rect!.WorldBox.Contains(large.Center));
        // The thing has the same place in a window of another size.
        visitor.World.Screen.Size /= 2;
        Assert.Equal(large.Width / 2, place.Rect.WorldBox.Width, 0.5f);
        visitor.World.Screen.Size *= 2;
        // A touch anywhere closes the view of the fair.
        visitor.Tap(large.Center);
        visitor.Wait(1);
        Assert.Equal(PopupID.Shop, Visitor.Popup);
        Assert.InRange(large.Width / place.Rect.WorldBox.Width, 2, 3);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Each small thing has a place of its own. Only the next two are for sale.</summary>
    [Fact]
    public void All_small_things_stand_at_the_fair_together()
    {
        using var visitor = SeasonVisitor.At(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Assert.Equal([150, 250], ASeasonEvent.FindGallery().Select(static season => season.EventData.coinPrice).Where(static price => price > 0));
        Visitor.ChangeRecord(SeasonVisitor.OwnSmallThings);
        visitor.Wait(1);
        foreach (var folder in DataManager.I.GetAllContentEventDatas().Select(static row => row.folder)
            .Where(static folder => folder.StartsWith("small_")))
        {
            var place = FindSmallThing(visitor, folder["small_".Length..]);
            Assert.True(place.IsActive, folder);
            Assert.Equal($"events/{folder}/1", (place.Child("building") ?? place).Get<Image>()!.Picture?.Path);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The parts are sold one after the other. A part that hangs on another one is sold after that one.</summary>
    [Fact]
    public void Large_things_grow_at_the_fair_part_by_part()
    {
        using var visitor = SeasonVisitor.At(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Visitor.SetCoins(100_000);
        var deck = DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "great_deck");
        Assert.Equal(0, SeasonSales.CountForSale(Visitor.Player.Record, deck, GameTimeManager.UtcNow));
        List<string> bought = [];
        while (ASeasonEvent.FindGallery()[0] is { EventData: { IsSmall: true } row, IsCollected: false } next)
        {
            Buy(row);
            visitor.Wait(1);
            Assert.True(next.IsCollected, row.folder);
            bought.Add(row.folder);
            if (row.folder.StartsWith("great_"))
                Assert.Contains(visitor.World.Root.FindAll<Image>(false), image => image.Picture?.Path.StartsWith($"events/{row.folder}/") is true);
        }
        Assert.Equal(["great_gondolas", "great_deck", "great_crown"], bought[^3..]);
        Assert.Equal(13, bought.Count);
        Assert.Empty(visitor.Errors);

        static void Buy(ContentsEventData row) => ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = row.ID, startTicks = row.GetStartTime().Ticks },
            static _ => { }, static _ => { });
    }

    static Node FindSmallThing(Visitor visitor, string name) => visitor.World.Root.Find<FairDecoration>()!.Node.Parent!.Parent!.Find(name)!;
}
