using Fernwick;

namespace Game.Tests;

public sealed class BingoVisitTests
{
    static BingoMissionData Bingo => Visitor.Player.BingoMissionData!;

    static void TouchOpenSquare(Visitor visitor)
    {
        visitor.Tap(visitor.World.Root.FindAll<UIBingoMissionBoardCell>(false).Find(static cell =>
            !cell.Mission.isRewarded && cell.Mission.coord != Bingo.playingMissionCoord)!.Node);
        visitor.Wait(0.3f);
    }

    [Fact]
    public void A_square_takes_one_touch_and_pays_by_itself()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        TouchOpenSquare(visitor);
        var first = Bingo.GetPlayingMissionData()!;
        TouchOpenSquare(visitor);    // the first square has no progress yet, so the player may change it
        var chosen = Bingo.GetPlayingMissionData()!;
        Assert.NotEqual(first.coord, chosen.coord);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);

        Visitor.Fulfil(static record => record.bingoMissionData!.GetPlayingMissionData()!);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        visitor.Until(() => Bingo.missionDataList!.Exists(cell => cell.coord == chosen.coord && cell.isRewarded));
        visitor.Wait(1);
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        // The pin moves to the proposed square by itself, and to another one by a touch.
        Assert.False(Bingo.HasPlayingMission());
        visitor.Until(static () => Bingo.HasPlayingMission());
        visitor.Wait(0.5f);
        var proposed = Bingo.playingMissionCoord;
        TouchOpenSquare(visitor);
        Assert.NotEqual(proposed, Bingo.playingMissionCoord);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.True(Bingo.HasPlayingMission());
        visitor.StartLevel();
        visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        visitor.Until(() => visitor.Level.State == InGameState.End);
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(4);
        Assert.Equal(PopupID.None, Visitor.Popup);
        visitor.Tap("bingo");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Three of four rows are won. The last one turns over once the prize is taken.</summary>
    [Fact]
    public void A_won_board_shows_all_squares_as_done()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            foreach (var cell in record.bingoMissionData!.missionDataList!) cell.isAchieved = cell.coord.y < 3;
        });
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        Assert.Equal(4, CountOpen());
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal(0, CountOpen());
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Tap("bingo");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        Assert.Equal(0, CountOpen());
        Assert.Empty(visitor.Errors);

        int CountOpen() => visitor.World.Root.FindAll<UIBingoMissionBoardCell>(false).Count(static cell => cell.Node.Find("icon")!.Active);
    }

    [Fact]
    public void A_square_that_fills_a_line_is_announced_once_in_the_level_and_on_its_result()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.LookAround();
        var anyWin = Array.Find(DataManager.I.GetDatas<MissionData>(), static row =>
            row.missionGoalCount == 1 && row.GetMissionTypeData()?.missionType == MissionType.ClearLevelAtFirstTry)!;
        Visitor.ChangeRecord(record =>
        {
            var board = record.bingoMissionData!;
            foreach (var cell in board.missionDataList!) cell.isAchieved = cell.isRewarded = cell.coord.y == 0 && cell.coord.x > 0;
            (board.playingMissionCoord, board.GetMissionData(new(0, 0))!.ID) = (new(0, 0), anyWin.ID);
        });
        visitor.StartLevel();
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Null(visitor.World.Root.Find<UIBingoCall>(false));
        visitor.TapBoard();
        visitor.Until(() => visitor.World.Root.Find<UIBingoCall>(false) is not null);
        visitor.MakeLastMove();
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        visitor.Wait(1);
        Assert.Null(visitor.World.Root.Find<UIBingoCall>(false));
        visitor.WinLevel(0);
        visitor.Until(() => visitor.World.Root.Find<UIBingoShout>(false) is not null);
        visitor.LeaveResult();
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A bubble shows the prize for the line at the same time.</summary>
    [Fact]
    public void A_square_that_fills_a_line_can_be_chosen_in_place_of_one_with_progress()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.LookAround();
        Coord last = new(0, 0);
        Visitor.ChangeRecord(record =>
        {
            var board = record.bingoMissionData!;
            foreach (var cell in board.missionDataList!) cell.isAchieved = cell.isRewarded = cell.coord.y == 0 && cell.coord != last;
            board.playingMissionCoord = new(0, 1);
            board.GetPlayingMissionData()!.progress = 1;
        });
        visitor.Tap("bingo");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap(((UIBingoMission)PopupManager.I.GetCurrPopupData()!.Popup!).GetCell(last)!);
        visitor.Until(static () => Visitor.Popup == PopupID.RewardTooltip);
        visitor.Tap("select");
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Tap("yes");
        visitor.Until(() => Bingo.playingMissionCoord == last);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_icon_of_a_finished_board_has_a_full_ring()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.LookAround();
        Assert.False(IsFull());
        Visitor.ChangeRecord(static record => (record.bingoMissionData!.rewardedLineList, record.bingoMissionData.rewardedTicks) =
            ([1, 2, 3], GameTimeManager.UtcNow.Ticks));
        visitor.ComeIn();
        visitor.LookAround();
        Assert.True(IsFull());

        bool IsFull() => visitor.Find("bingo")!.Find("fill")!.Require<Image>().FillAmount == 1;
    }

    /// <summary>The day may end, or the clock be corrected, while the question is open.</summary>
    [Fact]
    public void Confirming_the_change_of_a_board_does_nothing_once_the_board_is_closed()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        Visitor.ChangeRecord(static record =>
            (record.bingoMissionData!.missionDataList![0].progress, record.bingoMissionData.playingMissionCoord) = (1, new(0, 0)));
        var (board, coins) = (Json.ObjectToJson(Bingo), Visitor.Player.GetCoin());
        visitor.Tap("refresh");
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        PopupManager.I.Pop(PopupID.BingoMission);
        visitor.Tap("yes");
        visitor.Wait(1);
        Assert.Equal((board, coins, PopupID.None), (Json.ObjectToJson(Bingo), Visitor.Player.GetCoin(), Visitor.Popup));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Closing_the_first_board_chooses_the_proposed_square()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.True(Bingo.HasPlayingMission());
        Assert.Empty(visitor.Errors);
    }
}
