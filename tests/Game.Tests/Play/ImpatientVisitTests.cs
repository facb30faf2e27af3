using Fernwick;

namespace Game.Tests;

/// <summary>Plays as players do who tap on before everything has come to rest.</summary>
public sealed class ImpatientVisitTests
{
    /// <summary>Seconds between two touches.</summary>
    const float Pause = 0.25f;

    /// <summary>Begins a level that sells more moves, which the first levels don't.</summary>
    static void BeginLevel(Visitor visitor)
    {
        visitor.Enter();
        visitor.GoTo(8);
        visitor.StartLevel();
    }

    static void TapOn(Visitor visitor, Node button, float seconds)
    {
        for (var time = 0f; time < seconds; time += Pause)
        {
            visitor.Tap(button);
            visitor.Wait(Pause);
        }
    }

    [Theory]
    [InlineData("playOn", "playOn")]
    [InlineData("video", "video")]
    [InlineData("playOn", "panel")]
    public void Further_taps_after_the_last_move_buy_no_moves_and_start_no_video(string offer, string touched)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.AdsButtons), ContentsOpenType.AdsButtons);
        Visitor.SpendFirstRescue();
        visitor.StartLevel();
        visitor.Until(static () => Videos.CanWatchVideo(ADManager.SuffixG1));
        var coins = Visitor.Player.GetCoin();
        visitor.MakeLastMove();
        visitor.Until(static () => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue);
        var button = visitor.Find(offer)!;
        TapOn(visitor, visitor.Find(touched)!, 6);
        // Right after refusing, the player doesn't mean the price: its button must not work yet.
        visitor.Tap(visitor.Find("giveUp")!);
        visitor.Wait(0.1f);
        visitor.Tap(button);
        visitor.Wait(0.6f);
        Assert.False(button.Find<UIButton>()!.Interactable);
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));
        Assert.Null(visitor.World.Root.Find<UISampleAd>());

        visitor.Wait(0.2f);
        visitor.Tap(button);
        visitor.Until(() => visitor.Level.State == InGameState.Play || visitor.World.Root.Find<UISampleAd>() is not null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>This player waits for the board before each tap.</summary>
    [Fact]
    public void Further_slow_taps_after_the_last_move_buy_nothing_before_a_pause()
    {
        const float Slowly = 1.2f;
        using var visitor = new Visitor();
        BeginLevel(visitor);
        var coins = Visitor.Player.GetCoin();
        visitor.MakeLastMove();
        for (var i = 0; i < 8; i++)
        {
            visitor.Wait(Slowly);
            visitor.Tap(visitor.Find("playOn")?.WorldPosition ?? visitor.World.Screen.Size / 2);
        }
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));

        visitor.Wait(Slowly * 1.6f);
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The second tap hits the board, where the price was.</summary>
    [Fact]
    public void A_double_tap_that_buys_moves_uses_none_of_them()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        visitor.MakeLastMove();
        visitor.Until(static () => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue { TakesTouches: true });
        visitor.Wait(1);
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        var (level, moves) = (visitor.Level, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Wait(Pause);
        visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(
            level.Board.CellsInView.Find(cell => level.Logic.IsValidInputTouch(cell.Coord))!.Coord)));
        visitor.Wait(2);
        Assert.Equal(moves, level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>Pieces of one colour lie behind the button.</summary>
    [Fact]
    public void A_double_tap_that_ends_a_pause_makes_no_move()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        var board = visitor.Level.Board;
        foreach (var cell in board.CellsInView) board.ChangeBaseElement(1, cell.Coord);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Wait(1);
        var place = visitor.Find("playOn")!.WorldPosition;
        for (var taps = 0; taps < 2; taps++)
        {
            visitor.Tap(place);
            visitor.Wait(Pause);
        }
        visitor.Wait(2);
        Assert.Equal((PopupID.None, 0), (Visitor.Popup, visitor.Level.GoalManager.ElapsedMoveCount));
        visitor.Tap(place);
        visitor.Wait(2);
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>The shop opens under the finger, and so does the question whether to pay.</summary>
    [Fact]
    public void Further_taps_without_enough_coins_pay_no_money()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        Visitor.SpendFirstRescue();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setgold 0" });
        visitor.MakeLastMove();
        visitor.Tap("playOn");
        visitor.Until(static () => Visitor.Popup == PopupID.Shop);
        var money = Visitor.Player.PocketMoney;
        Assert.True(money >= 199);
        var coins = visitor.World.Root.FindAll<UIButton>(false).Find(static button => button.Node.Path.EndsWith("row/second/buy"))!.Node;
        TapOn(visitor, coins, 3);
        Assert.Null(visitor.World.Root.Find<UIPocketMoney>());

        visitor.Wait(1);
        visitor.Tap(coins);
        visitor.Until(() => visitor.World.Root.Find<UIPocketMoney>() is not null);
        visitor.Wait(0.3f);
        var pay = visitor.World.Root.Find<UIPocketMoney>()!.Node.Find("pay")!;
        Assert.False(pay.Rect!.WorldBox.Contains(visitor.World.Input.PointerPosition));
        TapOn(visitor, pay, 3);
        Assert.Equal((0, money), (Visitor.Player.GetCoin(), Visitor.Player.PocketMoney));

        visitor.Wait(1);
        visitor.Tap(pay);
        visitor.Until(() => Visitor.Player.PocketMoney < money);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_free_booster_can_be_taken_at_once_by_quick_taps()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.InGameBooster_Dart), ContentsOpenType.InGameBooster_Dart);
        visitor.StartLevel();
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward);
        var start = visitor.World.Clock.Now;
        // The button never looks disabled.
        Assert.True(visitor.Find("claim")!.Find<UIButton>()!.Interactable);
        while (Visitor.Popup == PopupID.BoosterReward && visitor.World.Clock.Now - start < 5)
        {
            visitor.Tap(visitor.Find("claim")!);
            visitor.Wait(Pause);
        }
        Assert.InRange(visitor.World.Clock.Now - start, 0, 1.3);
    }

    /// <summary>The bar of the fair lies below the button.</summary>
    [Fact]
    public void A_late_second_tap_on_a_claimed_reward_presses_nothing_below_it()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(30, ContentsOpenType.Bingo);
        visitor.LookAround();
        UIReward.Show("", new() { boosterIDs = [1], boosterCounts = [1] });
        visitor.Until(() => visitor.Find("claim") is not null);
        var inbox = visitor.Find("inbox")!.Rect!.WorldBox;
        var place = new Vector2(inbox.Right - 10, visitor.Find("claim")!.Rect!.WorldBox.Center.Y);
        Assert.True(inbox.Contains(place));
        visitor.Tap(place);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Wait(0.5f);
        visitor.Tap(place);
        visitor.Wait(1);
        Assert.Equal(PanelID.LobbyMain, ((UINewLobby)PageManager.I.GetCurrPageData()!.Page!).GetFocusedPanelID());
        visitor.Tap(place);
        visitor.Wait(1);
        Assert.Equal(PanelID.LobbyInbox, ((UINewLobby)PageManager.I.GetCurrPageData()!.Page!).GetFocusedPanelID());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Further_taps_on_the_button_for_giving_up_only_count_after_a_moment()
    {
        using var visitor = new Visitor();
        BeginLevel(visitor);
        visitor.MakeLastMove();
        visitor.Until(() => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue { IsTweening: false });
        TapOn(visitor, visitor.Find("giveUp")!, 0.5f);
        Assert.Equal(PopupID.Continue, Visitor.Popup);
        TapOn(visitor, visitor.Find("giveUp")!, 0.75f);
        Assert.NotEqual(PopupID.Continue, Visitor.Popup);
    }

    /// <summary>A double tap only shows what would be lost. The next tap in the same place gives up.</summary>
    [Fact]
    public void Giving_up_takes_one_more_tap_if_something_would_be_lost()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevelWithStreak();
        visitor.MakeLastMove();
        visitor.Tap("giveUp");
        var place = visitor.World.Input.PointerPosition;
        visitor.Wait(0.1f);
        visitor.Tap(place);
        Assert.Equal(PopupID.Continue, Visitor.Popup);
        visitor.Wait(0.35f);
        visitor.Tap(place);
        visitor.Wait(0.1f);
        Assert.Equal(PopupID.LevelFail, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The price is neither where the player has just pressed, nor where the next try begins.</summary>
    [Theory]
    [InlineData("close")]
    [InlineData("giveUp")]
    public void Further_taps_after_refusing_more_moves_buy_nothing(string refusal)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevelWithStreak();
        visitor.MakeLastMove();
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
        // Further quick taps don't begin another try, which would cost a life.
        var retry = visitor.Find("retry")!;
        TapOn(visitor, retry, 2);
        Assert.Equal((PopupID.LevelFail, coins), (Visitor.Popup, Visitor.Player.GetCoin()));
        Assert.True(place.Min.Y >= retry.Rect!.WorldBox.Max.Y, $"{place} {retry.Rect.WorldBox}");
        visitor.Wait(0.75f);
        visitor.Tap(retry);
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The back key shows what would be lost, and then the board and the question by turns.</summary>
    [Fact]
    public void The_back_key_never_gives_up_a_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevelWithStreak();
        visitor.MakeLastMove();
        for (var i = 0; i < 6; i++)
        {
            visitor.Wait(1);
            visitor.Press(Key.Escape);
        }
        Assert.Equal(PopupID.Continue, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Further_taps_after_a_win_still_let_all_left_moves_go_off()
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

    [Theory, InlineData(0.2f), InlineData(0.6f)]
    public void A_tap_after_a_win_shows_the_whole_result_and_a_double_tap_does_not_go_on(float secondsBetween)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Level.GoalManager.SetMoveCount(11);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Until(() => visitor.Level.State == InGameState.BonusTime);
        visitor.Wait(1);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Wait(0.8f);
        var next = visitor.Find("next")!.Rect!.WorldBox.Center;
        Assert.Equal(InGameState.End, visitor.Level.State);

        visitor.Tap(next);
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Until(() => visitor.Level.State == InGameState.BonusTime);
        visitor.Wait(1);
        visitor.Tap(next);
        visitor.Wait(secondsBetween);
        visitor.Tap(next);
        visitor.Wait(0.5f);
        Assert.Equal((PageID.InGame, InGameState.End), (Visitor.Page, visitor.Level.State));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(1, 6.5f)]
    [InlineData(12, 8.5f)]
    public void Repeated_taps_lead_from_one_level_into_the_next_within_seconds(int level, float most)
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
