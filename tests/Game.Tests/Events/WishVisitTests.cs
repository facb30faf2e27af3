using Fernwick;

namespace Game.Tests;

/// Visitors who wish for something, as the player meets them.
public sealed class WishVisitTests
{
    [Fact]
    public void Who_got_their_wish_stays_at_the_fair_with_it_until_the_next_one_comes_and_then_writes()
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
        // The inbox shows whose letter it is, and that has something new to say.
        var letter = UILobbyInboxPanel.FindUnread(Visitor.Player)!;
        Assert.Equal(sender, letter.source);
        Assert.NotEqual(thanks, StringDataManager.I.GetString(Letters.FindTextID(sender, letter.number)!).Replace('\n', ' '));
        visitor.Until(() => visitor.Find("inbox")!.Find("writer")!.IsActive);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Who_is_asked_for_wins_hears_once_that_hard_levels_count_more()
    {
        const int WinFiveLevels = 28;
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => (record.wish!.ID, record.wish.progress) = (WinFiveLevels, 0));
        Assert.Equal([true, false], new[] { IsTold(), IsTold() });
        Assert.Empty(visitor.Errors);

        bool IsTold()
        {
            PopupManager.I.Push(PopupID.SingleQuest);
            visitor.Wait(2);
            var words = StringDataManager.I.GetString("mission.hard_counts_more");
            var isTold = visitor.World.Root.FindAll<Text>(false).Exists(text => text.Value == words);
            while (Visitor.Popup != PopupID.None)
            {
                visitor.Press(Key.Escape);
                visitor.Wait(0.5f);
            }
            return isTold;
        }
    }
}
