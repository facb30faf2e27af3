using Fernwick;

namespace Game.Tests;

public sealed class PrePlayVisitTests
{
    [Fact]
    public void Holding_a_finger_on_a_power_up_explains_it_and_chooses_nothing()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(30);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        var booster = visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().First(static unit => unit.Node.IsActive);
        var wasSelected = booster.IsSelected;
        visitor.World.Input.PressPointer(booster.Node.WorldPosition);
        visitor.Wait(0.5f);
        Assert.Equal(PopupID.MsgTooltip, Visitor.Popup);
        visitor.World.Input.ReleasePointer(booster.Node.WorldPosition);
        visitor.Wait(0.5f);
        Assert.Equal((PopupID.PrePlay, wasSelected), (Visitor.Popup, booster.IsSelected));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Two quick taps count as one.</summary>
    [Fact]
    public void A_chosen_power_up_stays_chosen_after_a_double_tap_and_a_look_into_the_shop()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(30);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        var line = visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().First(static unit => unit.PrePlayBoosterType == PrePlayBoosterType.Line);
        for (var i = 0; i < 2; i++)
        {
            visitor.Tap(line.Node);
            visitor.Wait(0.15f);
        }
        Assert.True(line.IsSelected);
        PopupManager.I.Push(PopupID.Shop);
        visitor.Wait(1);
        PopupManager.I.Pop();
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame);
        Assert.Equal(1, visitor.Level.StartInfo.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>In level 7 there is no power-up to take along yet.</summary>
    [Theory, InlineData(7), InlineData(9)]
    public void A_level_waits_on_its_card_until_the_player_begins_it(int level)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(5);
        Assert.Equal(PopupID.PrePlay, Visitor.Popup);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Once all pieces have landed, the player can touch them, unless a lesson or a present is there.</summary>
    [Theory]
    [InlineData(21, true, true)]
    [InlineData(29, false, true)]
    [InlineData(25, true, false)]
    [InlineData(25, false, false)]
    public void A_board_that_looks_ready_can_be_touched(int level, bool takesPowerUps, bool hasLessons)
    {
        using var visitor = new Visitor { HasLessons = hasLessons };
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        foreach (var booster in visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().Where(static unit => unit.Node.IsActive))
            if (booster.IsSelected != takesPowerUps) visitor.Tap(booster.Node);
        // Close the host's words about the card.
        if (BehaviorTreeManager.I.IsShowing) visitor.Tap(new Vector2(20, 20));
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame);

        var (seen, landed) = ("", 0.0);
        visitor.Until(() =>
        {
            var board = string.Join(' ', visitor.Level.Board.CellsInView.Select(static cell =>
                $"{cell.BaseElement?.ID} {cell.BaseElement?.View?.Node.Position}"));
            if (board != seen) (seen, landed) = (board, visitor.World.Clock.Now);
            return hasLessons ? (visitor.World.FindTag(NodeTags.Screen) ?? visitor.World.FindTag(TutorialTags.Finger)) is not null
                    || Visitor.Popup == PopupID.BoosterReward
                : visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled();
        });
        Assert.Equal(takesPowerUps, visitor.Level.Board.CellsInView.Exists(static cell => cell.BaseElement?.IsPowerUp() is true));
        Assert.InRange(visitor.World.Clock.Now - landed, 0, 0.4);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The video is offered after a lost try.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_video_ticks_its_power_up_and_saves_the_own_one(bool choosesOwn)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(31, ContentsOpenType.AdsButtons);
        Visitor.ChangeRecord(static record => record.GetUserPlayData(LevelCategory.Main).loseStreakCount = 1);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        var line = visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().First(static unit => unit.PrePlayBoosterType == PrePlayBoosterType.Line);
        var owned = Global.Player!.GetPrePlayBoosterCount(PrePlayBoosterType.Line);
        if (choosesOwn) visitor.Tap(line.Node);
        visitor.Tap("video");
        visitor.Until(() => visitor.Find("video") is null && line.IsSelected && !UIManager.IsDimmerEnabled());
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame);
        Assert.Equal((1, owned), (visitor.Level.StartInfo.GetPrePlayBoosterCount(PrePlayBoosterType.Line),
            Global.Player!.GetPrePlayBoosterCount(PrePlayBoosterType.Line)));
        Assert.Equal(PrePlayBoosterType.Line, Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType);
        Assert.Empty(visitor.Errors);
    }
}
