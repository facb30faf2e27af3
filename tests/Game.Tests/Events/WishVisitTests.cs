using Fernwick;

namespace Game.Tests;

/// Visitors who wish for something, as the player meets them.
public sealed class WishVisitTests
{
    [Fact]
    public void Who_got_their_wish_stays_at_the_fair_with_it_until_the_next_one_comes()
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

        clock.Now = clock.Now.AddDays(1);
        visitor.SkipLevel();
        visitor.ComeIn();
        visitor.Until(() => !standing.IsActive);
        Assert.Empty(visitor.Errors);
    }
}
