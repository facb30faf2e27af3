using Fernwick;

namespace Game.Tests;

public sealed class BingoTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 40, nextMissionUID = 1, surplusLifeDataList = [] });

    public BingoTests()
    {
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.Bingo, openLevel = 30 },
                new() { ID = 2, contentsOpenType = ContentsOpenType.SingleQuest },
                new() { ID = 3, contentsOpenType = ContentsOpenType.NeverEndingParade },
                new() { ID = 4, contentsOpenType = ContentsOpenType.WinningStreak })
            .With([.. Enumerable.Range(1, 4).Select(static i => new GameRewardData { ID = i, gold = i == 4 ? 1 : 100 * i })]);
        (_world.Constants.bingoLineRewardList, _world.Constants.bingoMissionLineGoalCount, _world.Constants.bingoMissionCellRewardID) =
            ([1, 2, 3], 3, 4);
    }

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;
    static BingoMissionData Bingo => Record.bingoMissionData!;

    /// <summary>Sets up a board: its rows from the top, with an x for each finished mission.</summary>
    void Play(string cells)
    {
        Record.rewardedUserAssetData.coin = 0;
        BingoRules.RefreshFirstBingoMission(Record, _world.Now, RefreshMissionType.None);
        Mark(cells);
        foreach (var cell in Bingo.missionDataList!) cell.rewardID = 4;
    }

    static void Mark(string cells)
    {
        cells = cells.Replace(" ", "");
        for (var i = 0; i < cells.Length; i++) Bingo.missionDataList![i].isAchieved = cells[i] == 'x';
    }

    (int coins, ProtocolErrorCode code) Claim()
    {
        var before = Record.GetCoin();
        var response = _world.Ask<Protocol_ClaimBingoMissionReward.ResponseParam>(ProtocolID.ClaimBingoMissionReward,
            new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = Bingo.UID });
        return (Record.GetCoin() - before, response.errorCode);
    }

    [Fact]
    public void Every_new_line_pays_and_the_last_one_pays_for_all_cells()
    {
        Play("xxxx x... .x.. ...x");
        Assert.Equal((104, ProtocolErrorCode.Success), Claim());
        Assert.Equal((0, ProtocolErrorCode.NotEnoughMissionGoal), Claim());
        Mark("xxxx xxxx xx.. xx.x");
        Assert.Equal((200 + 300 + 9, ProtocolErrorCode.Success), Claim());
        Assert.Equal(1, Record.contests.bingoClearCount);
        Assert.Equal([0, 1, ~0, ~1], Bingo.rewardedLineList!);
        Assert.Equal((0, ProtocolErrorCode.NotEnoughMissionGoal), Claim());
    }

    [Fact]
    public void A_cell_pays_once_alone_or_with_its_line()
    {
        Play("xxx. .... .... ....");
        Assert.Equal([1, 1, 1], new[] { 0, 0, 3 }.Select(ClaimCell));
        Mark("xxxx .... .... ....");
        Assert.Equal((100 + 3, ProtocolErrorCode.Success), Claim());
        Assert.Equal(104, ClaimCell(1));

        int ClaimCell(int x)
        {
            _world.Ask<Protocol_ClaimBingoMissionCellReward.ResponseParam>(ProtocolID.ClaimBingoMissionCellReward,
                new Protocol_ClaimBingoMissionCellReward.RequestParam { bingoMissionUID = Bingo.UID, coord = new(x, 0) });
            return Record.GetCoin();
        }
    }

    [Fact]
    public void A_finished_board_is_replaced_at_the_players_midnight()
    {
        _world.Zone = TimeZoneInfo.FindSystemTimeZoneById("Asia/Tokyo");
        _world.Now = new(2027, 3, 1, 14, 30, 0, DateTimeKind.Utc);
        Play("xxxx xxxx xxxx xxxx");
        var finished = Bingo.UID;
        Claim();
        Assert.Null(BingoRules.CheckRefreshBingoMission(Record, _world.Now, 40));
        _world.Now = _world.Now.AddHours(1);
        Assert.NotNull(BingoRules.CheckRefreshBingoMission(Record, _world.Now, 40));
        Assert.NotEqual(finished, Bingo.UID);
    }

    /// <summary>`isOpen`: true if the player already had bingo at a lower level.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Reaching_the_level_of_bingo_brings_a_new_board_unless_bingo_was_open(bool isOpen)
    {
        Play("x... .... .... ....");
        var board = Bingo.UID;
        Record.level = 30;
        if (isOpen) Record.openContentsDataList.Add(new() { contentsOpenType = ContentsOpenType.Bingo });
        BingoRules.CheckRefreshBingoMission(Record, _world.Now, oldLevel: 29);
        Assert.Equal(isOpen, Bingo.UID == board);
    }

    [Fact]
    public void Another_board_costs_coins_and_is_limited_each_day()
    {
        Play("....");
        (_world.Constants.bingoRefreshCoinPrice, _world.Constants.bingoRefreshCountMaxPerDay) = (40, 2);
        Record.rewardedUserAssetData.coin = 100;
        var codes = new List<ProtocolErrorCode>();
        for (var i = 0; i < 3; i++) codes.Add(Refresh());
        _world.Now = _world.Now.AddDays(1);
        codes.Add(Refresh());
        Record.lastLobbyUpdateTicks = _world.Now.Ticks;
        Record.SetTimeBasedData(TimeBasedItemType.FreeBingoRefresh, _world.Now.AddHours(1).Ticks);
        codes.Add(Refresh());
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Success, ProtocolErrorCode.RefreshCountMax, ProtocolErrorCode.NotEnoughGold,
            ProtocolErrorCode.Success], codes);
        Assert.Equal((20, 1), (Record.GetCoin(), Bingo.refreshCount));

        ProtocolErrorCode Refresh() =>
            _world.Ask<Protocol_RefreshBingoMission.ResponseParam>(ProtocolID.RefreshBingoMission,
                new Protocol_RefreshBingoMission.RequestParam()).errorCode;
    }

    /// <summary>All missions of this test are easy.</summary>
    [Fact]
    public void A_cell_pays_by_the_difficulty_of_its_mission()
    {
        _world.With([.. Enumerable.Range(1, 16).Select(static i => new MissionData
        {
            ID = i, missionTypeID = i, missionContentsType = MissionContentsType.Bingo, difficulty = MissionDifficultyType.Easy,
        })]);
        var rewards = DataManager.I.GetBingoMissionRewardData(MissionDifficultyType.Easy)!.rewardIDs;
        Assert.All(BingoRules.RefreshBingoMission(Record, _world.Now, RefreshMissionType.None)!.missionDataList!,
            cell => Assert.Contains(cell.rewardID, rewards));
    }

    [Fact]
    public void No_two_cells_of_a_board_ask_for_the_same()
    {
        using var errors = new Errors();
        for (var i = 0; i < 50; i++)
        {
            var cells = BingoRules.RefreshBingoMission(Record, _world.Now, RefreshMissionType.None)!.missionDataList!;
            Assert.Equal(16, cells.Select(static cell => DataManager.I.GetMissionData(cell.ID)!.missionTypeID).Distinct().Count());
            Assert.Equal(16, cells.Select(static cell => DataManager.I.GetMissionData(cell.ID)!.GetMissionTypeData()!.iconSpriteName)
                .Distinct().Count());
            Assert.Equal(16, cells.Select(static cell => cell.coord).Distinct().Count());
        }
        Assert.Empty(errors.Messages);
    }

    [Theory]
    [InlineData(3, true, 0)]
    [InlineData(3, false, 3)]
    public void Progress_of_a_half_done_cell_is_lost_when_another_is_chosen(int progress, bool isOpen, int left)
    {
        Play(isOpen ? "...." : "x...");
        (Bingo.playingMissionCoord, Bingo.missionDataList![0].progress) = (new(0, 0), progress);
        _world.Ask<Protocol_ChangePlayingBingoMissionCoord.ResponseParam>(ProtocolID.ChangePlayingBingoMissionCoord,
            new Protocol_ChangePlayingBingoMissionCoord.RequestParam { playingMissionCoord = new(2, 1) });
        Assert.Equal((left, new Coord(2, 1)), (Bingo.missionDataList![0].progress, Bingo.playingMissionCoord));
    }

    [Theory]
    [InlineData(".... .... .... ....", 0)]
    [InlineData("x... .x.. .x.. ....", 2)]
    [InlineData("xxxx ..x. .... ..x.", 4 + 3)]
    [InlineData("xxxx xxxx xxxx ....", 12)]
    public void The_gauge_counts_full_lines_and_the_done_cells_of_the_best_other_line(string cells, int value)
    {
        Play(cells);
        Assert.Equal(value, BingoCells.GetBingoGaugeCountValue(Bingo));
    }

    [Theory]
    [InlineData("xx.. .... .... x...", "")]
    [InlineData("xxx. .... x... x...", "30 01")]
    [InlineData("xxxx x... .... x...", "02")]
    public void Squares_that_fill_a_line_stand_out(string cells, string places)
    {
        Play(cells);
        Assert.Equal(places, string.Join(' ', Bingo.missionDataList!.Where(static cell => BingoCells.CompletesLine(Bingo, cell))
            .Select(static cell => $"{cell.coord.x}{cell.coord.y}")));
    }

    [Theory]
    [InlineData("xxx. .... .... ....", 3, 0)]
    [InlineData("x... x... .xxx x...", 0, 2)]    // the cell where two lines meet
    public void The_proposed_cell_is_in_the_line_that_lacks_the_fewest(string cells, int x, int y)
    {
        Play(cells);
        Assert.Equal(new Coord(x, y), BingoCells.FindRecommendedCell(Bingo, new Rng(1))!.coord);
    }

    /// <summary>After a paid line no cell is chosen. A half-done cell is then proposed even if another line lacks fewer cells.</summary>
    [Fact]
    public void A_half_done_cell_is_proposed_first()
    {
        Play("xxx. .... .... ....");
        Bingo.GetMissionData(new(1, 2))!.progress = 1;
        Assert.Equal(new Coord(1, 2), BingoCells.FindRecommendedCell(Bingo, new Rng(1))!.coord);
    }

    /// <summary>This rule is stronger than those about nearly complete lines, and about pieces that another event asks for.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("xxx. .... .... ....")]
    public void No_cell_is_proposed_for_pieces_that_the_next_level_lacks(string cells)
    {
        Play(cells);
        Record.paradeMission = new() { ID = Red };
        Global.UpdatePlayer(Record);
        World.Current.Set<ILevelFiles>(new RedLevels());
        for (var i = 0; i < 16; i++) Bingo.missionDataList![i].ID = i == 9 ? Red : Yellow;
        for (var seed = 0ul; seed < 9; seed++) Assert.Equal(9, Bingo.missionDataList!.IndexOf(BingoCells.FindRecommendedCell(Bingo, new Rng(seed))!));
    }

    [Fact]
    public void No_cell_is_proposed_for_pieces_that_another_event_asks_for()
    {
        Play("");
        Record.paradeMission = new() { ID = Yellow };
        Global.UpdatePlayer(Record);
        for (var i = 0; i < 16; i++) Bingo.missionDataList![i].ID = i == 9 ? Red : Yellow;
        for (var seed = 0ul; seed < 9; seed++) Assert.Equal(9, Bingo.missionDataList!.IndexOf(BingoCells.FindRecommendedCell(Bingo, new Rng(seed))!));
    }

    /// <summary>While the parade asks for wheels of any colour, no cell that asks for wheels is proposed, unless it completes a line.</summary>
    [Theory]
    [InlineData(AnyWheel, "xx.. .... .... ....", false)]
    [InlineData(RedWheel, "xx.. .... .... ....", false)]
    [InlineData(AnyWheel, "xxx. .... .... ....", true)]
    [InlineData(RedWheel, "xxx. .... .... ....", true)]
    public void A_rare_cell_is_not_proposed_while_another_event_asks_for_the_same(int rare, string cells, bool fillsLine)
    {
        Play(cells);
        for (var i = 0; i < 16; i++) Bingo.missionDataList![i].ID = i is 2 or 3 ? rare : Yellow;
        Assert.InRange(Propose(), 2, 3);
        Record.paradeMission = new() { ID = Wheels };
        Assert.Equal(fillsLine, Propose() is 2 or 3);

        int Propose()
        {
            Global.UpdatePlayer(Record);
            return Bingo.missionDataList!.IndexOf(BingoCells.FindRecommendedCell(Bingo, new Rng(1))!);
        }
    }

    [Fact]
    public void A_cell_that_another_event_asks_for_is_proposed_before_a_hard_one()
    {
        Play("xx.. .... .... ....");
        for (var i = 0; i < 16; i++) Bingo.missionDataList![i].ID = i is 2 or 3 ? AnyWheel : i == 15 ? Yellow : TwoBombs;
        Record.paradeMission = new() { ID = Wheels };
        Global.UpdatePlayer(Record);
        Assert.InRange(Bingo.missionDataList!.IndexOf(BingoCells.FindRecommendedCell(Bingo, new Rng(1))!), 2, 3);
    }

    [Theory]
    [InlineData("xxx. .... x... ....", "4 / 4", "line")]
    [InlineData("xx.. .... x... ....", "3 / 4", "near")]
    [InlineData("x... .... x... ....", "2 / 4", "")]
    public void A_finished_cell_tells_how_near_its_line_is(string board, string count, string news)
    {
        Play(board);
        Bingo.playingMissionCoord = new(3, 0);
        var cell = Bingo.GetPlayingMissionData()!;
        cell.ID = Yellow;
        Assert.Equal("", Tell());
        cell.progress = DataManager.I.GetMissionData(Yellow)!.missionGoalCount;
        Assert.Equal(count, Tell());
        Assert.Equal(news, new BingoProgress { LineTextID = "line", NearLineTextID = "near" }.GetDoneTextID(Global.Player!));

        static string Tell()
        {
            Global.UpdatePlayer(Record);
            return new BingoProgress().Of(Global.Player!)!.Value.Text;
        }
    }

    const int Red = 1001, Yellow = 1004, AnyWheel = 2005, RedWheel = 3004, TwoBombs = 3001, Wheels = 7;

    sealed class RedLevels : ILevelFiles
    {
        public List<int> GetFileLevelList(int fileGroup) => [];
        public bool HasPiece(int fileGroup, int fileLevel, int pieceID) => pieceID == ElementIDs.PieceRed;
        public bool HasGoal(int fileGroup, int fileLevel, int elementID) => false;
    }

    /// <summary>A hard cell may take days, even if only this one is missing in its line.</summary>
    [Fact]
    public void The_proposed_cells_complete_three_lines_without_a_hard_one()
    {
        for (var i = 0; i < 50; i++)
        {
            BingoRules.RefreshBingoMission(Record, _world.Now, RefreshMissionType.None);
            while (BingoRules.GetCompletedBingoLineCount(Bingo) < 3)
            {
                var cell = BingoCells.FindRecommendedCell(Bingo, new Rng((ulong)i))!;
                Assert.NotEqual(MissionDifficultyType.Hard, DataManager.I.GetMissionData(cell.ID)!.difficulty);
                cell.isAchieved = true;
            }
        }
    }

    [Fact]
    public void Two_boards_in_a_row_have_their_hard_cells_in_different_places()
    {
        Coord[] last = [];
        for (var i = 0; i < 50; i++)
        {
            Coord[] hard = [.. BingoRules.RefreshBingoMission(Record, _world.Now, RefreshMissionType.None)!.missionDataList!
                .Where(static cell => DataManager.I.GetMissionData(cell.ID)!.difficulty == MissionDifficultyType.Hard)
                .Select(static cell => cell.coord)];
            Assert.NotEqual(last, hard);
            last = hard;
        }
    }

    /// <summary>`pause`: minutes until the board can be changed again, but never longer than until midnight.</summary>
    [Theory]
    [InlineData(RefreshMissionType.Paid, 12, 0, 30)]
    [InlineData(RefreshMissionType.Paid, 23, 50, 10)]
    [InlineData(RefreshMissionType.Free, 23, 0, 60)]
    public void A_changed_board_cannot_be_changed_again_at_once(RefreshMissionType type, int hour, int minute, int pause)
    {
        _world.Constants.bingoMissionPaidRefreshCoolTime = 30;
        Record.rewardedUserAssetData.coin = _world.Constants.bingoRefreshCoinPrice;
        _world.Now = _world.Now.Date.AddHours(hour).AddMinutes(minute);
        var board = BingoRules.RefreshBingoMission(Record, _world.Now, type)!;
        Assert.Equal((type, _world.Now.AddMinutes(pause).Ticks), (board.lastRefreshMissionType, board.refreshAvailableTime));
    }
}
