using Fernwick;

namespace Game.Tests;

/// Somebody who touches on before things have come to rest.
public sealed class ImpatientVisitTests
{
    /// Seconds between two touches.
    const float Pause = 0.25f;

    [Fact]
    public void Touches_that_were_meant_for_the_board_buy_no_moves()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var coins = Visitor.Player.GetCoin();
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Until(() => visitor.Find("playOn") is not null);
        for (var time = 0f; time < 1.5f; time += Pause)
        {
            visitor.Tap(visitor.Find("playOn")!);
            visitor.Wait(Pause);
        }
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));

        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
    }

    [Fact]
    public void Who_keeps_on_refusing_more_moves_is_heard_at_the_second_press()
    {
        using var visitor = new Visitor();
        visitor.Enter();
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

    [Theory]
    [InlineData(1, 5)]
    [InlineData(12, 5.5f)]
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
