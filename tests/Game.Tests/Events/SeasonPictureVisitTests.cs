using Fernwick;

namespace Game.Tests;

/// <summary>A picture that the player unwraps part by part.</summary>
public sealed class SeasonPictureVisitTests
{
    [Fact]
    public void A_picture_is_unwrapped_part_by_part_for_levels_that_were_won()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 6, 22, 12, 0, 0));
        visitor.Tap("picture");
        foreach (var name in new[] { "frame1", "frame2", "frame3" })
        {
            if (name != "frame1")
            {
                visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
                visitor.Tap("close");
                visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
                // The picture opens by itself.
                visitor.ComeBackWith(0, wins: 5);
            }
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Root.FindAll<UISeasonPicturePart>()
                .First(unit => unit.Node.Name == name).Node.Child("wrap")!.Child("buy")!.Rect!.WorldBox.Center);
            visitor.TakeReward();
        }
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal([1, 2, 3], Visitor.Player.SeasonDataList[0].frameOrderList);
        visitor.AssertNothingPresses();
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The second touch comes while the first part is unwrapped, or when its present lies over the picture.</summary>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(3)]
    public void Two_parts_touched_one_after_the_other_are_both_unwrapped(float seconds)
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 1, 12, 0, 0));
        visitor.ComeBackWith(0, wins: 12);
        visitor.LookAround(PopupID.SeasonPackage);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        var buttons = visitor.World.Root.FindAll<UISeasonPicturePart>(false).Select(static part => part.Node.Find("buy")!)
            .Where(static button => button.IsActive).Select(static button => button.Rect!.WorldBox.Center).Take(2).ToArray();
        visitor.Tap(buttons[0]);
        visitor.Wait(seconds);
        visitor.Tap(buttons[1]);
        for (var present = 0; present < 2; present++) visitor.TakeReward();
        Assert.Equal(2, Visitor.Player.SeasonDataList[0].frameOrderList.Count);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The gallery has the first part from another year. During the event, until 27 June, that part is wrapped again,
    /// and coins open none.</summary>
    [Theory]
    [InlineData("2027-06-23", "2027-07-14")]
    [InlineData("2027-07-14", "2027-06-23")]
    public void A_button_from_before_a_change_of_the_clock_asks_for_nothing(string shown, string touched)
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 6, 22, 12, 0, 0));
        var picture = Global.SeasonManager.FindRunning<SeasonPicture>()!;
        Visitor.ChangeRecord(record => record.KeepInGallery(picture.EventData, 1));
        visitor.Clock.Now = DateTime.Parse(shown);
        visitor.LookAround();
        PopupManager.I.Push(PopupID.SeasonPackage, picture);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Clock.Now = DateTime.Parse(touched);
        visitor.Wait(0.1f);
        visitor.Tap("buy");
        visitor.Wait(1);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_part_unwrapped_in_the_gallery_is_also_open_in_the_popup_below()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 2, 12, 0, 0));
        visitor.LookAround();
        var picture = Global.SeasonManager.FindRunning<SeasonPicture>()!;
        PopupManager.I.Push(PopupID.SeasonPackage, picture);
        Open(() => visitor.Find("gallery")!, PopupID.Gallery);
        Open(Card, PopupID.SeasonPackage);
        visitor.Tap("buy");
        visitor.TakeReward();
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery);
        visitor.Wait(0.5f);
        var (whole, missing) = (Card().Find("picture")!.Rect!.WorldBox, Card().Find("missing2")!.Rect!.WorldBox);
        Assert.Equal((whole.Min.Y, whole.Min.Y + whole.Size.Y * 2 / 3), (missing.Min.Y, missing.Max.Y), ((float, float) a, (float, float) b) =>
            Math.Abs(a.Item1 - b.Item1) < 1 && Math.Abs(a.Item2 - b.Item2) < 1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        Assert.Equal(2, visitor.World.Root.FindAll<UISeasonPicturePart>(false).Count(static part => part.Node.Child("wrap")!.Active));
        Assert.Empty(visitor.Errors);

        Node Card() => visitor.World.Root.FindAll<UIGalleryCard>()
            .First(card => card.DataIndex == ASeasonEvent.FindGallery().FindIndex(season => season.ID == picture.ID)).Node;

        void Open(Func<Node> button, PopupID popup)
        {
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            visitor.Tap(button());
            visitor.Until(() => Visitor.Popup == popup && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
    }
}
