using Fernwick;

namespace Game.Tests;

/// Somebody who touches on before things have come to rest.
public sealed class ImpatientVisitTests
{
    /// Seconds between two touches.
    const float Pause = 0.25f;

    /// One that sells more moves: the first ones don't.
    static void BeginLevel(Visitor visitor)
    {
        visitor.Enter();
        visitor.GoTo(8);
        visitor.StartLevel();
    }

    [Fact]
    public void Touches_that_were_meant_for_the_board_buy_no_moves()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        var coins = Visitor.Player.GetCoin();
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Until(() => visitor.Find("playOn") is not null);
        for (var time = 0f; time < 3; time += Pause)
        {
            visitor.Tap(visitor.Find("playOn")!);
            visitor.Wait(Pause);
        }
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));
        var price = visitor.Find("playOn")!.Find<UIButton>()!;
        Assert.False(price.Interactable);

        visitor.Until(() => price.Interactable);
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
    }

    [Fact]
    public void What_is_free_comes_to_a_hasty_hand_at_once()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.InGameBooster_Dart), ContentsOpenType.InGameBooster_Dart);
        visitor.StartLevel();
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward);
        var start = visitor.World.Clock.Now;
        Assert.False(visitor.Find("claim")!.Find<UIButton>()!.Interactable);
        while (Visitor.Popup == PopupID.BoosterReward && visitor.World.Clock.Now - start < 5)
        {
            visitor.Tap(visitor.Find("claim")!);
            visitor.Wait(Pause);
        }
        Assert.InRange(visitor.World.Clock.Now - start, 0, 1.3);
    }

    [Fact]
    public void Who_keeps_on_refusing_more_moves_is_heard_at_the_second_press()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Until(() => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue { IsTweening: false });
        visitor.Tap(visitor.Find("giveUp")!);
        visitor.Wait(Pause);
        Assert.Equal(PopupID.Continue, Visitor.Popup);
        visitor.Tap(visitor.Find("giveUp")!);
        visitor.Wait(Pause);
        Assert.NotEqual(PopupID.Continue, Visitor.Popup);
    }

    /// Neither where they have just pressed nor where they will try again.
    [Theory]
    [InlineData("close")]
    [InlineData("giveUp")]
    public void Who_refuses_more_moves_and_presses_on_pays_nothing_for_what_they_would_lose(string refusal)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak), ContentsOpenType.WinningStreak);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
        visitor.StartLevel();
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Tap(refusal);
        var pressed = visitor.World.Input.PointerPosition;
        visitor.Until(() => visitor.Find("playOnAfterAll") is not null);
        var price = visitor.Find("playOnAfterAll")!;
        var coins = Visitor.Player.GetCoin();
        visitor.Tap(price);
        visitor.Press(Key.Return);
        visitor.Wait(0.1f);
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));
        var place = price.Rect!.WorldBox;
        Assert.False(place.Contains(pressed));
        visitor.Tap("giveUp");
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        visitor.Wait(1);
        var retry = visitor.Find("retry")!.Rect!.WorldBox;
        Assert.True(place.Min.Y >= retry.Max.Y, $"{place} {retry}");
        Assert.Equal(coins, Visitor.Player.GetCoin());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Who_taps_on_after_the_last_move_sees_all_moves_that_are_left_go_off()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var launched = 0;
        visitor.Level.Logic.PowerUps.OnPowerUpLaunched += _ => launched++;
        visitor.Level.GoalManager.SetMoveCount(11);
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(() => visitor.Level.State == InGameState.BonusTime);
        while (visitor.Level.State == InGameState.BonusTime)
        {
            visitor.Tap(visitor.World.Screen.Size / 2);
            visitor.Wait(Pause);
        }
        Assert.InRange(launched, 1, 10);
        Assert.DoesNotContain(visitor.Level.Board.CellsInView, static cell => cell.BaseElement is ABE_PowerUp);
    }

    [Theory]
    [InlineData(1, 6.5f)]
    [InlineData(12, 8.5f)]
    public void From_one_level_into_the_next_touches_lead_within_seconds(int level, float most)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        if (level > 1)
        {
            visitor.GoTo(level, ContentsOpenType.Bingo);
            visitor.StartLevel();
        }
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        var end = visitor.World.Clock.Now + most;
        while (!IsInNext() && visitor.World.Clock.Now < end)
        {
            if ((visitor.Find("next") ?? visitor.Find("play")) is { } way) visitor.Tap(way);
            else visitor.Tap(visitor.World.Screen.Size / 2);
            visitor.Wait(Pause);
        }
        Assert.True(IsInNext(), $"{Visitor.Page} {Visitor.Popup} {visitor.Level.State}");
        Assert.Empty(visitor.Errors);

        bool IsInNext() => visitor.Level is { State: InGameState.Play } && visitor.Level.StartInfo.releaseLevel > level;
    }
}
