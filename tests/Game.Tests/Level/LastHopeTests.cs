using Fernwick;

namespace Game.Tests;

/// <summary>Tests the end of a level whose moves are used up while the player has boosters that could win.</summary>
public sealed class LastHopeTests
{
    static readonly int _crate = LevelText.FindElementID("crate");

    /// <summary>Plays until the moves are used up. `missing`, `jars`: crates and firefly jars that are left to win.</summary>
    static Visitor RunOut(int missing, int darts, int blowers = 0, string folder = "", int balls = 0, int jars = 0)
    {
        var visitor = new Visitor(folder);
        visitor.Enter();
        visitor.GoTo(43);
        Visitor.SpendFirstRescue();
        Visitor.ChangeRecord(record =>
        {
            record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Dart, darts);
            record.rewardedUserAssetData.SetBoosterData(BoosterIDs.PartyBlower, blowers);
            record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Bowling, balls);
        });
        visitor.StartLevel();
        var (goals, boosters) = (visitor.Level.GoalManager, visitor.Level.BoosterManager);
        foreach (var goal in goals.GoalInfos)
        {
            goal.goalType = GoalType.Count;
            goals.SetGoalCount(goal.ID, goal.ID == _crate ? missing : jars);
        }
        boosters.SetBoosterInfoList([]);
        boosters.SetBoosterCount(BoosterIDs.Dart, darts);
        boosters.SetBoosterCount(BoosterIDs.PartyBlower, blowers);
        boosters.SetBoosterCount(BoosterIDs.Bowling, balls);
        goals.SetMoveCount(1);
        // Tap far above the crates.
        Assert.True(visitor.Level.InputController.Touch_NormalMode(
            visitor.Level.Board.CellsInView.First(cell => cell.Coord.y > 6 && visitor.Level.Logic.IsValidInputTouch(cell.Coord)).Coord));
        AwaitOffer(visitor);
        return visitor;
    }

    static void AwaitOffer(Visitor visitor)
    {
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        visitor.Until(static () => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue { TakesTouches: true });
        visitor.Wait(1);
    }

    static void Take(Visitor visitor, string booster)
    {
        visitor.Tap(visitor.Find("inHand")!.Find(booster)!);
        visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData is not null && !UIManager.IsDimmerEnabled());
    }

    /// <summary>Takes the booster to which the game points. It waits on its button until it is touched.</summary>
    static void TakeNext(Visitor visitor)
    {
        visitor.Until(() => FindNext(visitor) is not null && !UIManager.IsDimmerEnabled());
        visitor.Wait(3);
        Assert.Null(visitor.Level.Logic.Boosters.ReadyBoosterData);
        visitor.Tap(FindNext(visitor)!.Node);
        visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData is not null && !UIManager.IsDimmerEnabled());
    }

    static UIInGameBoosterButton? FindNext(Visitor visitor) =>
        visitor.Level.State == InGameState.Play
            ? visitor.World.Root.FindAll<UIInGameBoosterButton>(false).Find(static button => button.IsCalled) : null;

    /// <summary>Aims at a crate: darts at one of the upper row, other boosters at one of the lowest row.</summary>
    static void AimAtCrate(Visitor visitor) => Aim(visitor, cell => cell.BaseElement?.ID == _crate
        && cell.Coord.y == (visitor.Level.Logic.Boosters.ReadyBoosterData!.ID == BoosterIDs.Dart ? 1 : 0));

    static void Aim(Visitor visitor, Func<BoardCell, bool> isMeant)
    {
        var level = visitor.Level;
        visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is not null && !UIManager.IsDimmerEnabled());
        var target = level.Board.CellsInView.First(isMeant).Coord;
        visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(target)));
        visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is null);
    }

    [Theory]
    [InlineData(1, 1, 0, "dart")]
    [InlineData(2, 2, 0, "dart")]
    [InlineData(5, 1, 1, "blower")]
    [InlineData(5, 1, 1, "dart")]
    public void Boosters_in_hand_can_win_after_the_last_move_without_coins(int missing, int darts, int blowers, string first)
    {
        using var visitor = RunOut(missing, darts, blowers);
        var (level, coins, moves) = (visitor.Level, Visitor.Player.GetCoin(), visitor.Level.GoalManager.ElapsedMoveCount);
        Take(visitor, first);
        AimAtCrate(visitor);
        for (var strikes = darts + blowers - 1; strikes > 0; strikes--)
        {
            TakeNext(visitor);
            AimAtCrate(visitor);
        }
        visitor.Until(() => level.State == InGameState.End);
        Assert.Equal((ResultID.Clear, 0, moves), (level.ResultID, level.GoalManager.ContinueCount, level.GoalManager.ElapsedMoveCount));
        Assert.True(Visitor.Player.GetCoin() >= coins);
        Assert.True(level.Logic.Boosters.SavedBy > 0);
        Assert.Equal((0, 0), (level.BoosterManager.GetBoosterCount(BoosterIDs.Dart), level.BoosterManager.GetBoosterCount(BoosterIDs.PartyBlower)));
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Further_taps_after_a_booster_use_no_other_one_and_lead_back_to_the_offer(bool onBoard)
    {
        using var visitor = RunOut(missing: 5, darts: 1, blowers: 1);
        var level = visitor.Level;
        Take(visitor, "blower");
        AimAtCrate(visitor);
        visitor.Until(() => FindNext(visitor) is not null && !UIManager.IsDimmerEnabled());
        if (onBoard) visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(level.Board.CellsInView[0].Coord)));
        else visitor.Press(Key.Escape);
        AwaitOffer(visitor);
        Assert.Equal(1, level.BoosterManager.GetBoosterCount(BoosterIDs.Dart));
        Take(visitor, "dart");
        AimAtCrate(visitor);
        visitor.Until(() => level.State == InGameState.End);
        Assert.Equal(ResultID.Clear, level.ResultID);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Boosters_that_miss_lead_back_to_the_offer_at_its_price()
    {
        using var visitor = RunOut(missing: 1, darts: 1);
        var (level, coins) = (visitor.Level, Visitor.Player.GetCoin());
        Take(visitor, "dart");
        Aim(visitor, static cell => cell.BaseElement is BE_Piece);
        AwaitOffer(visitor);
        Assert.Null(visitor.Find("inHand"));
        Assert.Equal((0, coins), (level.GoalManager.ContinueCount, Visitor.Player.GetCoin()));

        var price = DataManager.I.FindContinueData(0, 0)!;
        visitor.Tap("playOn");
        visitor.Until(() => level.State == InGameState.Play);
        Assert.Equal((coins - price.needCoin, price.moveCount), (Visitor.Player.GetCoin(), level.GoalManager.MoveCount));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A double touch on the button must not use the booster on the cell below it.
    /// Without the booster, a tap on the board is no move.</summary>
    [Fact]
    public void A_booster_that_is_put_back_is_offered_again()
    {
        using var visitor = RunOut(missing: 1, darts: 1);
        var (level, button) = (visitor.Level, visitor.Find("inHand")!.Find("dart")!.WorldPosition);
        for (var taps = 0; taps < 3; taps++)
        {
            visitor.Tap(button);
            visitor.Wait(0.2f);
        }
        visitor.Wait(2);
        Assert.Equal(BoosterIDs.Dart, level.Logic.Boosters.ReadyBoosterData?.ID);

        visitor.World.Input.PressKey(Key.Escape);
        visitor.Wait(0.1f);
        var (goals, group) = (level.GoalManager, level.Board.CellsInView.First(cell => level.Logic.IsValidInputTouch(cell.Coord)).Coord);
        var moves = goals.ElapsedMoveCount;
        visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(group)));
        AwaitOffer(visitor);
        Assert.Equal((0, moves, 1), (goals.MoveCount, goals.ElapsedMoveCount, level.BoosterManager.GetBoosterCount(BoosterIDs.Dart)));
        Assert.NotNull(visitor.Find("inHand"));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_game_that_is_killed_with_a_booster_in_hand_goes_on_with_the_offer()
    {
        var folder = Directory.CreateTempSubdirectory("hope").FullName;
        using (var visitor = RunOut(missing: 1, darts: 1, folder: folder)) Take(visitor, "dart");
        using (var visitor = new Visitor(folder))
        {
            AwaitOffer(visitor);
            Take(visitor, "dart");
            AimAtCrate(visitor);
            visitor.Until(() => visitor.Level.State == InGameState.End);
            Assert.Equal(ResultID.Clear, visitor.Level.ResultID);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>Bowling balls clear the way for the jars, which have to sink.</summary>
    [Fact]
    public void Bowling_balls_bring_down_the_missing_jars()
    {
        using var visitor = RunOut(missing: 0, darts: 0, balls: 3, jars: 3);
        var level = visitor.Level;
        Take(visitor, "bowling");
        for (var strikes = 3; strikes > 0; strikes--)
        {
            if (strikes < 3) TakeNext(visitor);
            Aim(visitor, static cell => cell.BaseElement?.IsValidSink() is true);
        }
        visitor.Until(() => level.State == InGameState.End);
        Assert.Equal((ResultID.Clear, 0), (level.ResultID, level.GoalManager.ContinueCount));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The blower hits more crates than are missing, but not the other goal.</summary>
    [Fact]
    public void Boosters_that_cannot_finish_all_goals_are_not_offered()
    {
        using var visitor = RunOut(missing: 1, darts: 0, blowers: 1);
        Assert.NotNull(visitor.Find("inHand"));
        var page = visitor.World.Root.Find<UIInGameBoosterInfo>()!;
        var goals = visitor.Level.GoalManager;
        goals.SetGoalCount(goals.GoalInfos.First(goal => goal.ID != _crate).ID, 1);
        Assert.Empty(page.FindLastHope());
        // A goal that will only fall in with the next move can't be hit either.
        foreach (var goal in goals.GoalInfos) goal.remainingCount = 0;
        Assert.NotEmpty(page.FindLastHope());
        (goals.GoalInfos[0].enabled, goals.GoalInfos[0].goalType) = (true, GoalType.AllInView);
        visitor.Level.Logic.Spawner.SpawnInfos.Add(new() { possibleGoalIDListExceptAllInView = [goals.GoalInfos[0].ID] });
        Assert.Empty(page.FindLastHope());
    }
}
