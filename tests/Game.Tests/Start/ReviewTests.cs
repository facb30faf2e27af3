using Fernwick;

namespace Game.Tests;

public sealed class ReviewTests
{
    const string Page = "https://store.example/fernwickfair";

    /// <summary>Players who say no aren't asked again by this version of the game, and nobody is asked twice on one day.</summary>
    [Fact]
    public void A_player_who_likes_the_game_is_asked_for_a_review_on_another_day()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        var constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
        ConstDataManager.I = new(constants);
        visitor.GoTo(Math.Max(constants.inAppReviewLevel_Step1, constants.inAppReviewLevel_Step2), ContentsOpenType.None);
        visitor.LookAround();
        Assert.Equal(0, Global.Notes!.review.step1Count);

        constants.reviewAddress = Page;
        ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Tap("no");
        ComeIn();
        Assert.Equal((PopupID.None, 1), (Visitor.Popup, Global.Notes.review.step1Count));

        Global.Notes.review.step1LastAppVersion = "0.1.0";
        ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.General);
        visitor.Tap("ok");
        ComeIn();
        Assert.Equal((PopupID.None, 0), (Visitor.Popup, Global.Notes.review.step2Count));

        clock.Now = clock.Now.AddDays(1);
        ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.General);
        visitor.Tap("ok");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal(Page, visitor.World.App.OpenedAddress);
        clock.Now = clock.Now.AddDays(1);
        ComeIn();
        Assert.Equal(PopupID.None, Visitor.Popup);
        Assert.Empty(visitor.Errors);

        void ComeIn()
        {
            visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
            visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
            visitor.Wait(2);
        }
    }
}
