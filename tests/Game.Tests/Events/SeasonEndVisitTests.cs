using Fernwick;

namespace Game.Tests;

/// <summary>Rewards and progress that an event of a season leaves after its last day.</summary>
public sealed class SeasonEndVisitTests
{
    [Fact]
    public void An_event_may_end_while_the_player_looks_at_it()
    {
        using var visitor = SeasonVisitor.At(40, new(2027, 12, 25, 23, 59, 50));
        visitor.Tap("decoration");
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Wait(1);
        visitor.Clock.Now = visitor.Clock.Now.AddSeconds(10);
        visitor.Tap("continue");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_level_that_began_in_time_counts_for_an_event_that_has_ended()
    {
        using var visitor = SeasonVisitor.At(41, new(2027, 12, 25, 23, 0, 0));
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinWithDewDrops(() => visitor.Clock.Now = visitor.Clock.Now.AddHours(2));
        Assert.True(Visitor.Player.SeasonDataList[0].GetAllMissionProgress() > 0);
        visitor.Level.ExitInGame();
        visitor.LookAround();
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Earned_prizes_are_paid_after_the_last_day_and_then_the_event_is_gone()
    {
        using var visitor = SeasonVisitor.At(40);
        visitor.Clock.Now = new(2027, 12, 26, 12, 0, 0);
        visitor.ComeBackWith(2);
        for (var i = 0; i < 2; i++) visitor.TakeReward();
        visitor.Tap("continue");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.ComeBackWith(0);
        visitor.Wait(1);
        // The next event begins tomorrow. Until then, a picture of the gallery has its first part ready.
        Assert.Equal((PopupID.SeasonPackage, 1), (Visitor.Popup, Global.SeasonManager.Activated.Count));
        visitor.Tap("close");
        visitor.AssertNothingPresses();
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Another season has begun by then, and greets.</summary>
    [Fact]
    public void An_unpaid_grand_prize_comes_at_the_next_arrival_however_late()
    {
        using var visitor = SeasonVisitor.At(40);
        visitor.Clock.Now = visitor.Clock.Now.AddDays(80);
        visitor.ComeBackWith(5);
        visitor.LookAround();
        Assert.True(Visitor.Player.SeasonDataList[0].IsCompletedState());
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(9), InlineData(13)]
    public void Missions_of_a_past_event_stay_done_when_the_player_comes_back(int days)
    {
        using var visitor = SeasonVisitor.At(40);
        visitor.ComeBackWith(2);
        visitor.TakeReward();
        visitor.Clock.Now = visitor.Clock.Now.AddDays(days);
        visitor.LookAround();
        visitor.GoTo(40);
        Assert.Equal(2, Visitor.Player.SeasonDataList[0].missionDataList.Count(static mission => mission.isRewarded));
    }

    /// <summary>The next season has already begun. Players who had not begun the decoration aren't told.</summary>
    [Theory, InlineData(0, 0), InlineData(1, 1)]
    public void An_unfinished_decoration_says_once_where_it_can_be_finished(int progress, int times)
    {
        using var visitor = SeasonVisitor.At(40);
        Visitor.ChangeRecord(record => record.seasonDataList[0].missionDataList[0].progress = progress);
        visitor.Clock.Now = new(2027, 12, 28, 12, 0, 0);
        var told = 0;
        for (var visit = 0; visit < 4; visit++)
        {
            visitor.ComeIn();
            visitor.LookAround();
            visitor.Wait(1);
            told += visitor.World.Root.FindAll<UIMissionBubble>(false).Count(static bubble => bubble.Node.FindUp<UISeasonIcon>() is not null);
            visitor.Tap(new Vector2(20, 20));
        }
        Assert.Equal(times, told);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_part_that_was_won_can_still_be_unwrapped_when_the_picture_is_over()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 1, 12, 0, 0));
        visitor.Clock.Now = new(2027, 7, 13, 12, 0, 0);
        visitor.ComeBackWith(0, wins: 12);
        visitor.LookAround(PopupID.SeasonPackage);
        visitor.BuyParts(2);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Equal([1, 2], Visitor.Player.SeasonDataList[0].frameOrderList.Order());
        // After that, the event that has begun meanwhile greets.
        visitor.ComeBackWith(0);
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.LookAround();
        visitor.ComeBackWith(0);
        visitor.Wait(1);
        Assert.Equal(PopupID.None, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_past_picture_that_the_player_leaves_wrapped_opens_by_itself_only_once()
    {
        using var visitor = SeasonVisitor.At(30, new(2027, 7, 1, 12, 0, 0));
        visitor.Clock.Now = new(2027, 7, 13, 12, 0, 0);
        visitor.ComeBackWith(0, wins: 12);
        visitor.LookAround(PopupID.SeasonPackage);
        visitor.Tap("close");
        visitor.Opened += static popup => Assert.NotEqual(PopupID.SeasonPackage, popup);
        visitor.Clock.Now = visitor.Clock.Now.AddDays(3);
        visitor.ComeBackWith(0);
        visitor.LookAround(PopupID.SeasonEvent1);
        Assert.Equal(3, new SeasonPicture(DataManager.I.GetContentsEventData(Visitor.Player.SeasonDataList[0].ID)!).RewardCount);
        Assert.Empty(visitor.Errors);
    }
}
