using Fernwick;

namespace Game.Tests;

/// <summary>Visitors who wish for something, as the player meets them.</summary>
public sealed class WishVisitTests
{
    [Fact]
    public void A_visitor_whose_wish_was_fulfilled_stays_for_the_day_and_then_writes()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        var standing = visitor.World.Root.Find<FairVisitor>()!.Node.Child("visitor")!;
        Assert.False(standing.IsActive);

        Visitor.Fulfil(static record => record.wish!);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        visitor.LookAround();
        Assert.True(Visitor.Player.Wish!.isRewarded);
        visitor.Until(() => standing.IsActive);
        visitor.Wait(1);
        visitor.Tap(standing.Rect!.WorldBox.Center);
        visitor.Until(() => visitor.World.Root.FindAll<Text>(false).Exists(static text => text.Value == UIWish.Thanks));

        var (sender, thanks) = (Visitor.Player.Wish!.GetRow()!.SenderID, UIWish.Thanks);
        clock.Now = clock.Now.AddDays(1);
        visitor.SkipLevel();
        visitor.ComeIn();
        visitor.Until(() => !standing.IsActive);
        // The inbox shows the writer of the letter, whose text is a new one.
        var letter = UILobbyInboxPanel.FindUnread(Visitor.Player)!;
        Assert.Equal(sender, letter.source);
        Assert.NotEqual(thanks, StringDataManager.I.GetString(Letters.FindTextID(sender, letter.number)!).Replace('\n', ' '));
        visitor.Until(() => visitor.Find("inbox")!.Find("writer")!.IsActive);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>One visitor has asked for the wish, and another one for the fair task.</summary>
    [Fact]
    public void Visitors_who_ask_for_something_watch_the_level_and_come_to_its_result()
    {
        const int WinSixLevels = 31, PostmansRound = 14, WinTwoForThePostman = 441;
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.BasicMission, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            (record.wish!.ID, record.wish.size, record.wish.progress) = (WinSixLevels, 0, 5);
            record.contests.face = 1;
            var task = record.basicMissionData.currentMissionData!;
            (record.basicMissionData.ID, task.ID, task.size, task.progress) = (PostmansRound, WinTwoForThePostman, 0, 1);
        });
        Global.ChangeNotes(static notes => notes.showRefreshWishUID = 0);
        visitor.StartLevel();
        visitor.Until(() => visitor.World.Root.Find<UIWishOnlooker>()!.Node.Find<Text>() is { Node.IsActive: true, Value: "5/6" });
        var sender = Visitor.Player.Wish!.GetRow()!.SenderID;
        visitor.WinLevel(0);

        visitor.Until(() => visitor.World.Root.FindAll<UIResultGuests>(false).Count > 0);
        var guests = visitor.World.Root.Find<UIResultGuests>()!.Node;
        foreach (var (side, asker) in new[] { ("left", sender), ("right", BasicMissionChain.Row.titleID) })
        {
            var guest = guests.Child(side)!;
            Assert.Equal(Portraits.WholeOf(asker), guest.Child("guest")!.Require<Image>().Picture);
            Assert.Equal((true, true), (guest.Child("guest")!.Child("thing")!.Active, guest.Child("feast")!.Active));
        }
        Assert.Equal(UIWish.Thanks, visitor.World.Root.Find<UIOpeningNews>()!.Node.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);

        // If two guests have the same face, the second one gets another.
        var twin = new ALevelProgress.State(1, 2, Picture.Get("ui/star")) { AskedBy = sender };
        guests.Require<UIResultGuests>().SetInfo(60, [twin, twin], null);
        Assert.True(guests.Child("right")!.Child("guest")!.Child("thing")!.Active);
        Assert.NotEqual(guests.Child("left")!.Child("guest")!.Require<Image>().Picture,
            guests.Child("right")!.Child("guest")!.Require<Image>().Picture);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wish_for_wins_says_once_that_hard_levels_count_more_unless_it_is_won(bool isWon)
    {
        const int WinSixLevels = 31;
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => (record.wish!.ID, record.wish.progress) = (WinSixLevels, 0));
        // The popup of the wish counts these wins while it is open.
        if (isWon) Visitor.ChangeRecord(static record => record.wish!.progress = record.wish.GetRow()!.missionGoalCount);
        Assert.Equal([!isWon, false], new[] { IsTold(), IsTold() });
        Assert.Empty(visitor.Errors);

        bool IsTold()
        {
            PopupManager.I.Push(PopupID.SingleQuest);
            visitor.Wait(4);
            var words = StringDataManager.I.GetString("mission.hard_counts_more");
            var isSeen = visitor.World.Root.FindAll<Text>(false).Exists(text => text.Value == words);
            while (Visitor.Popup != PopupID.None)
            {
                visitor.Press(Key.Escape);
                visitor.Wait(0.5f);
            }
            return isSeen;
        }
    }
}
