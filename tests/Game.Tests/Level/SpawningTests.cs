using Fernwick;

namespace Game.Tests;

public class SpawningTests
{
    const int Red = 1, Green = 2, Blue = 3, Crate = 10001, StonePot = 10002;

    /// <summary>Seven columns of one colour each, except the middle one.</summary>
    const string Wide = """
        board
          R G R . G R G
          R G R . G R G
          R G R . G R G
        """;

    static string Level(string statements, string board = Wide) => $"moves 20\ngoal R 50\n{statements}\n{board}";

    [Fact]
    public void A_level_begins_with_the_board_drawn_in_its_file()
    {
        using var level = new LevelFixture(Level("colors R G B", "board\n  # . #\n  R . B\n  * _ G"));

        Assert.Equal([111, Red], level.Column(0));
        Assert.Equal([Green, Blue], level.Column(2));
        Assert.Equal(0, level.Column(1)[0]);
        Assert.All(level.Column(1)[1..], id => Assert.InRange(id, Red, Blue));
    }

    [Fact]
    public void Elements_fall_from_hidden_cells_into_the_top_of_their_column()
    {
        using var level = new LevelFixture(Level("colors R G B", "board\n  . #\n  . .\n  . ."));

        Assert.Equal([new(1, 11), new(0, 11)], level.Board.SpawnStartCells.Select(cell => cell.Coord));
        Assert.Equal([new(1, 1), new(0, 2)], level.Board.SpawnStartCells.Select(cell => cell.ReceiverCoord));
        Assert.Equal(new Coord(1, 21), level.Board.GetCell(new(1, 20))!.SenderCoord);
        // These data are shared by all worlds, and must not have changed.
        Assert.Equal(Coord.none, level.Manager.LevelData_Board.GetCellData(new(1, 1))!.senderCoord);
    }

    /// <summary>The carnival and the arena also use the main levels, and may change their difficulty.</summary>
    [Fact]
    public void Each_colour_that_a_level_needs_falls_in_at_any_difficulty()
    {
        Parallel.ForEach(Directory.GetFiles(Content.FileOf("Levels/1")), file =>
        {
            using var level = new LevelFixture(File.ReadAllText(file));
            var (board, spawner) = (level.Board, level.Logic.Spawner);
            var wanted = level.Manager.LevelData_Brief.goalDataList!.Select(goal => ElementIDs.PieceIDToColorType(goal.ID)).ToHashSet();
            foreach (var cell in board.CellsInView)
                foreach (var element in new AElement?[] { cell.BaseElement, cell.CoverElement }) wanted.UnionWith(element?.GetNeededColors() ?? []);
            wanted.Remove(PieceColorType.None);

            var difficulties = DataManager.I.GetDatas<TryDifficultyData>()
                .Where(row => row.pieceCount == spawner.GetAvailableColorCount())
                .OrderBy(static row => row.consecutivePieceSpawnProbability).ToList();
            foreach (var difficulty in new[] { difficulties[0], difficulties[^1] })
            {
                level.Logic.Difficulty.ChangeTryDifficulty(difficulty.ID);
                var missing = wanted.ToHashSet();
                for (var i = 0; i < 100 && missing.Count > 0; i++)
                {
                    foreach (var cell in board.Cells) if (cell.BaseElement is BE_Piece) board.DestroyBaseElement(cell.Coord);
                    spawner.SpawnBaseElements();
                    foreach (var cell in board.Cells) if (cell.BaseElement is BE_Piece piece) missing.Remove(piece.PieceColorType);
                }
                Assert.True(missing.Count == 0, $"{file} at {difficulty.ID} never gets {string.Join(", ", missing)}");
            }
        });
    }

    [Theory]
    [InlineData(25, new[] { 100, 100, 100, 100, 100 }, new[] { 5, 5, 5, 5, 5 })]
    [InlineData(10, new[] { 100, 100, 100 }, new[] { 4, 3, 3 })]
    [InlineData(8, new[] { 100, 100, 100 }, new[] { 3, 3, 2 })]
    [InlineData(4, new[] { 10, 10, 10, 1000 }, new[] { 1, 1, 1, 1 })]
    [InlineData(3, new[] { 0, 0 }, new[] { 2, 1 })]
    public void The_first_board_has_each_colour_by_its_rate(int cells, int[] rates, int[] expected) =>
        Assert.Equal(expected, Spawner.GetPieceCounts([.. rates.Select(rate => new SpawnInfo { initRate = rate })], cells));

    [Theory]
    [InlineData(0, 62)]
    [InlineData(5000, 32)]
    [InlineData(9000, 7)]
    public void The_first_board_has_as_many_pairs_as_its_difficulty_wants(int connected, int isolated)
    {
        var row = string.Join("\n", Enumerable.Repeat("  . . . . . . .", 9));
        using var level = new LevelFixture(Level("colors R G B Y P", $"board\n{row}"),
            tables: _ => SetDifficulty(new() { initPieceConnection = connected }));

        Assert.InRange(level.Logic.BoardMaker.GetIsolatedCount(level.Board.CoordListInViewSortFree), isolated - 1, isolated + 1);
    }

    static void SetDifficulty(TryDifficultyData row)
    {
        (row.ID, row.pieceCount) = (7, 5);
        DataManager.I.SetTable(DataManager.Key.TryDifficultyData, row);
    }

    [Fact]
    public void A_column_gets_as_many_elements_as_it_lacks()
    {
        using var level = new LevelFixture(Level("colors R G B"));
        Assert.False(level.Logic.Spawner.SpawnBaseElements());

        level.Clear(new(0, 2), new(0, 1), new(1, 2), new(2, 0));

        var spawnLock = level.Board.LockSpawn(SpawnLockID.AutoPlay);
        Assert.False(level.Logic.Spawner.SpawnBaseElements());
        spawnLock.Dispose();
        Assert.True(level.Logic.Spawner.SpawnBaseElements());
        // The last column gets nothing yet: the piece above its empty cell falls into that cell first.
        Assert.Equal([2, 1, 0], new[] { 0, 1, 2 }.Select(x => level.Waiting(x).Length));
        // The missing elements are on their way.
        Assert.False(level.Logic.Spawner.SpawnBaseElements());
    }

    [Fact]
    public void Elements_that_the_level_lists_fall_in_first()
    {
        using var level = new LevelFixture(Level("colors R", $"{Wide}\nfirst\n  S2 # # # # # #\n  B # # # # # #"));

        level.Clear(new(0, 2), new(0, 1), new(0, 0));
        level.Logic.Spawner.SpawnBaseElements();

        Assert.Equal([Blue, StonePot, Red], level.Waiting(0).Select(element => element.ID));
        Assert.Equal([1, 2, 1], level.Waiting(0).Select(element => element.GetStage()));
    }

    /// <summary>A blocker may appear in the column before these elements have fallen in.</summary>
    [Fact]
    public void Elements_sent_back_above_the_board_keep_their_order()
    {
        using var level = new LevelFixture(Level("colors R", $"{Wide}\nfirst\n  S # # # # # #\n  G # # # # # #\n  B # # # # # #"));
        level.Clear(new(0, 0), new(0, 1), new(0, 2));
        level.Logic.Spawner.SpawnBaseElements();
        Assert.Equal([Blue, Green, StonePot], level.Waiting(0).Select(static element => element.ID));

        level.Board.SetBaseElement(Crate, new(0, 1));
        Assert.True(level.Board.ValidateFalling(0));
        Assert.Equal([Green, StonePot], level.Board.ReservedSpawns[new(0, Board.SpawnStartY)].Select(static spawn => spawn.beID));
    }

    [Fact]
    public void A_letter_that_falls_in_is_the_one_in_the_level_file()
    {
        using var level = new LevelFixture(Level("colors R\nsign LQ = plain letter, alphabet Q", $"{Wide}\nfirst\n  LQ # # # # # #"));

        level.Clear(new Coord(0, 2));
        level.Logic.Spawner.SpawnBaseElements();

        Assert.Equal(AlphabetID.Q, ((BE_Alphabet)level.Waiting(0).Single()).AlphabetID);
    }

    [Theory]
    [InlineData("chance 0, min 2, max 2", 2)]
    [InlineData("chance 0, min 2, max 2, off 0 1 2 3 4 5", 1)]
    [InlineData("chance 0, min 2, max 2, interval 3", 0)]
    [InlineData("chance 0, min 4, max 4, limitByGoal", 3)]
    [InlineData("chance 100000000, max 2", 2)]
    [InlineData("chance 100000000, limitByGoal", 3)]
    [InlineData("chance 100000000, interval 3", 0)]
    public void Blockers_spawn_within_their_limits(string limits, int expected)
    {
        using var level = new LevelFixture(Level($"goal stone pot 3\ncolors R\nspawn stone pot: {limits}"));
        level.Manager.GoalManager.PreDecreaseMoveCount();

        for (var x = 0; x < 7; x++) level.Clear(new Coord(x, 2));
        level.Logic.Spawner.SpawnBaseElements();

        Assert.Equal(expected, level.Board.GetElementCount(StonePot));
    }

    /// <summary>With the group, the limit allows two pots, two drums, or one of each.</summary>
    [Theory]
    [InlineData(", group 1", 2)]
    [InlineData("", 4)]
    public void Blockers_of_a_group_share_one_limit(string group, int expected)
    {
        using var level = new LevelFixture(
            Level($"colors R\nspawn stone pot: chance 0, min 2, max 2{group}\nspawn drum: chance 0, min 2, max 2{group}"));
        level.Manager.GoalManager.PreDecreaseMoveCount();
        for (var x = 0; x < 7; x++) level.Clear(new Coord(x, 2));
        level.Logic.Spawner.SpawnBaseElements();
        Assert.Equal(expected, level.Board.Elements.Count(static element => !element.IsPiece()));
    }

    [Theory]
    [InlineData(10000, true)]
    [InlineData(0, false)]
    public void Pieces_spawn_beside_their_own_colour_or_avoid_it(int probability, bool same)
    {
        using var level = new LevelFixture(Level("colors R G B Y P"),
            tables: _ =>
            SetDifficulty(new() { consecutivePieceSpawnProbability = probability, consecutivePieceSpawnProbabilityToBoard = probability }));

        int[] columns = [0, 1, 2, 4, 5, 6];
        foreach (var x in columns)
        {
            level.Clear(new Coord(x, 2));
            ((BE_Piece)level.Board.GetBaseElement(new(x, 1))!).SetConnectedCount(2);
        }
        level.Logic.Spawner.SpawnBaseElements();

        Assert.All(columns, x => Assert.Equal(same, level.Waiting(x)[0].ID == level.Column(x)[0]));
    }
}
