using Fernwick;

namespace Game.Tests;

/// <summary>A decoration that grows with each mission.</summary>
public sealed class SeasonDecorationVisitTests
{
    [Fact]
    public void A_decoration_grows_with_each_mission_and_ends_with_the_grand_prize()
    {
        using var visitor = SeasonVisitor.At(40);
        var coins = Visitor.Player.GetCoin();
        visitor.ComeBackWith(5);
        for (var i = 0; i < 5; i++) visitor.TakeReward();
        visitor.Tap("claim");
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal((coins + 410, true), (Visitor.Player.GetCoin(), Visitor.Player.SeasonDataList[0].IsCompletedState()));
        visitor.AssertNothingPresses();
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Progress_made_before_a_decoration_is_introduced_is_paid_after_that()
    {
        using var visitor = SeasonVisitor.At(42);
        Global.ChangeNotes(static notes =>
        {
            notes.toldContents.Clear();
            notes.seasonHistory.Clear();
        });
        LocalSaveManager.I.SetObject(LocalSaveManager.Key.ResourceThemeShowInfo, new UserResourceThemeShowInfo());
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.ChangeRecord(static record => record.seasonDataList![0].missionDataList[0].progress = 1000);
        PlayerRecord.MissionData Step() => Visitor.Player.SeasonDataList[0].missionDataList[0];
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.LookAround();
        Assert.False(Step().isRewarded);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.ResourceThemeShow);
        var done = StringDataManager.I.GetString("mission.done", Step().GetRow()!.GetDescription());
        Assert.Contains(PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false),
            text => text.Value.EndsWith(done, StringComparison.Ordinal));
        visitor.LookAround();
        Assert.False(Step().isRewarded);

        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Until(() => Step().isRewarded);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The gauge goes on moving while the gallery covers it, and starts again when the gallery closes.</summary>
    [Theory, InlineData(0.1f), InlineData(0.5f), InlineData(1)]
    public void A_look_into_the_gallery_while_the_gauge_moves_costs_no_prize(float seconds)
    {
        using var visitor = SeasonVisitor.At(40);
        Visitor.ChangeRecord(static record => record.seasonDataList[0].missionDataList[0].progress = 1000);
        PopupManager.I.Push(PopupID.SeasonEvent1, Global.SeasonManager.FindRunning<SeasonDecoration>());
        visitor.Wait(0.4f);
        UIGallery.Open();
        visitor.Wait(seconds);
        PopupManager.I.Pop(PopupID.Gallery);
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1 && !UIManager.IsDimmerEnabled());
        visitor.Wait(3);
        Assert.NotNull(visitor.Find("play"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A touch anywhere takes the prize. The popup doesn't open again for the next mission.</summary>
    [Fact]
    public void After_a_prize_a_bubble_names_the_next_mission_of_the_decoration()
    {
        using var visitor = SeasonVisitor.At(40);
        Global.ChangeNotes(static notes => notes.toldContents.Add(ContentsOpenType.SeasonEvent1));
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.ComeBackWith(1);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Wait(0.3f);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.TakeReward();
        Assert.Equal(PopupID.None, Visitor.Popup);
        visitor.Until(() => !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.SeasonEvent1, PopupID.Reward], opened);
        visitor.Wait(1);
        Assert.Single(visitor.World.Root.FindAll<UIMissionBubble>(false));
        visitor.Tap(new Vector2(20, 20));
        Assert.Empty(visitor.World.Root.FindAll<UIMissionBubble>(false));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A bubble that the player opens stays until the next touch.</summary>
    [Fact]
    public void The_grand_prize_shows_its_content_for_a_moment_by_itself()
    {
        using var visitor = new SeasonVisitor();
        visitor.GoTo(40, ContentsOpenType.SeasonEvent3);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.Until(static () => Visitor.Popup == PopupID.RewardTooltip);
        visitor.Wait(2.5f);
        Assert.Equal(PopupID.SeasonEvent1, Visitor.Popup);
        visitor.Tap("grandPrize");
        visitor.Wait(2.5f);
        Assert.Equal(PopupID.RewardTooltip, Visitor.Popup);
        // The icons have their full size, however many there are.
        Assert.All(visitor.World.Root.Find<UIRewardTooltip>()!.Node.FindAll<UIRewardIcon>(false),
            static icon => Assert.Equal(1, icon.Node.Scale.X));
        Assert.Empty(visitor.Errors);
    }
}
