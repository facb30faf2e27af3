using Fernwick;

namespace Game.Tests;

/// <summary>Finished pictures and decorations in their places at the fair.</summary>
public sealed class FairDecorationVisitTests
{
    [Fact]
    public void The_player_chooses_what_the_fair_shows()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 2, 12, 0, 0));
        visitor.LookAround();
        Finish(3, "summer_picture", "spring_picture", "spring_honey", "summer_grotto");
        visitor.Until(() => Hung() == "summer_picture spring_picture spring_honey summer_grotto");
        visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>() is not null);
        visitor.Press(Key.Escape);
        // A later picture replaces the oldest one.
        visitor.Wait(1);
        Finish(3, "summer_beach");
        visitor.Until(() => Hung() == "summer_beach spring_picture spring_honey summer_grotto");
        visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>() is not null);
        visitor.Press(Key.Escape);

        UIGallery.Open();
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        // All places are taken, so the player is asked which picture makes room. The others stay where they are.
        visitor.Tap("putUp");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryPlaces && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("place2");
        visitor.Until(() => Hung() == "summer_beach summer_picture spring_honey summer_grotto");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Tap(SeasonVisitor.FindCard(visitor, "summer_picture").Find("putAway")!);
        visitor.Until(() => !visitor.World.Root.Find<FairDecoration>()!.Node.Find("right")!.Active);
        Assert.True(SeasonVisitor.FindCard(visitor, "summer_picture").Find("putUp")!.Active);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Wait(2);
        Assert.Equal(PopupID.None, Visitor.Popup);

        // There is room for three decorations, too.
        Finish(5, "summer_lemonade", "autumn_fireplace", "spring_wreath");
        visitor.Until(() => Shown("leftMade", "rightMade", "pathMade") == "summer_lemonade autumn_fireplace spring_wreath");
        Assert.Empty(visitor.Errors);

        static void Finish(int parts, params string[] folders) => Visitor.ChangeRecord(record =>
        {
            foreach (var folder in folders)
                for (var part = 1; part <= parts; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder && row.startYear == 2027), part);
        });

        string Hung() => Shown("left/canvas", "right/canvas", "roof/high/canvas", "lights/low/canvas");

        string Shown(params string[] places) => string.Join(' ', places.Select(place =>
            visitor.World.Root.Find<FairDecoration>()!.Node.Find(place)!.Get<Image>()!.Picture?.Path.Split('/')[1]));
    }

    [Fact]
    public void A_picture_that_coins_complete_takes_the_place_of_the_oldest()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            foreach (var (folder, parts) in new[] { ("autumn_picture", 3), ("winter_picture", 3), ("summer_grotto", 3), ("spring_honey", 3),
                ("summer_canopy", 2) })
                for (var part = 1; part <= parts; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder), part);
        });
        visitor.LookAround();
        visitor.Wait(1);
        UIGallery.OpenAt(ASeasonEvent.FindGallery().Find(static season => season.EventData.folder == "summer_canopy"));
        visitor.BuyParts(1, forCoins: true);
        // The gallery closes to show the picture at the fair.
        visitor.Until(() => visitor.World.Root.FindAll<Text>(false)
            .Exists(static text => text.Value == StringDataManager.I.GetString("gallery.can_change")));
        Assert.Equal("summer_canopy winter_picture summer_grotto spring_honey",
            string.Join(' ', FairPlaces.FindAtFair(Visitor.Player.Record, KeepsakeKind.Picture).Select(static row => row?.folder)));
        Assert.Equal(5, SeasonRules.FindWhole(Visitor.Player.Record, KeepsakeKind.Picture).Count());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The daily bonus may bring the last part of a picture, for example.</summary>
    [Fact]
    public void A_picture_that_a_present_has_finished_is_welcomed_at_the_fair()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 14, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(static record => SeasonVisitor.FinishPictures(record, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless);
        Assert.Contains(StringDataManager.I.GetString("season.summer_canopy.done"),
            visitor.World.Root.Find<UIMsgModeless>()!.Node.FindAll<Text>(false).Select(static text => text.Value));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The fair has room for four pictures, and this is the fifth.</summary>
    [Fact]
    public void The_bubble_about_a_new_picture_points_at_it()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 14, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
            SeasonVisitor.FinishPictures(record, "autumn_picture", "winter_picture", "summer_grotto", "spring_honey"));
        visitor.Wait(2);
        Visitor.ChangeRecord(static record => SeasonVisitor.FinishPictures(record, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless);
        visitor.Wait(1);
        var bubble = visitor.World.Root.Find<UIMsgModeless>()!.Node.Rect!.WorldBox;
        var picture = visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!.Rect!.WorldBox;
        Assert.InRange(bubble.Min.Y - picture.Max.Y, -picture.Height / 2, picture.Height / 2);
        Assert.Empty(visitor.Errors);
    }
}
