using System.IO.Compression;
using Fernwick;

namespace Game.Tests;

public class LevelTextTests
{
    const string Statements = "moves 20\ncolors R G B\ngoal R 10\n";

    static InGameLevelData_Editor Read(string text)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read("Levels/1/7.txt", text, faults);
        Assert.Empty(faults);
        return level;
    }

    [Fact]
    public void A_level_is_read_from_its_text()
    {
        var level = Read("""
            // A small one.
            moves 12
            colors R G
            spawn B: chance 5, interval 2, max 3, limitByGoal, off 0 2, counts GuaranteedGoal
            goal Red piece 10
            goal * all
            board
              # . #
              R * _     // the lowest row
            first
              . . G
              . B .
            boosters
              . 2 .
              1 . .
            """);

        Assert.Equal(12, level.briefData!.moveCount);
        Assert.Equal([(1, GoalType.Count, 10), (111, GoalType.AllInView, 1)],
            level.briefData.goalDataList!.Select(goal => (goal.ID, goal.goalType, goal.count)));
        Assert.Equal([1, 2, 3], level.propertyData!.baseElementSpawnDataList!.Select(row => row.ID));
        var row = level.propertyData.GetBaseElementSpawnData(3)!;
        Assert.Equal((5, 2, 3, true, SpawnMinMaxOnScreenType.GuaranteedGoal),
            (row.chance, row.interval, row.maxOnScreen, row.limitByGoal, row.minMaxOnScreenType));
        Assert.Equal([false, true, false], new[] { 0, 1, 2 }.Select(row.CanSpawn));
        Assert.Equal([true, true, true, false], new[] { 1, 3, 111, 10001 }.Select(level.ContainsElement));

        // Changes to a copy leave the level as it is.
        level.propertyData.Clone().GetBaseElementSpawnData(3)!.offXList!.Clear();
        level.briefData.Clone().GetGoalData(111, 0)!.count = 9;
        Assert.Equal((2, 1), (row.offXList!.Count, level.briefData.GetGoalData(111)!.count));

        Assert.Equal([(0, 0, 1), (1, 0, 111), (2, 0, 0), (1, 1, 10)],
            level.boardData!.cellDataList.Select(cell => (cell.coord.x, cell.coord.y, cell.baseElementID)));
        Assert.Equal(new Coord(1, 1), level.boardData.GetCellData(new(1, 0))!.senderCoord);
        Assert.Equal([-1, -2, 0], new Coord[] { new(0, 0), new(1, 1), new(1, 0) }.Select(level.boardData.GetPrePlayBoosterPriority));
        // Below the green piece, the column begins as usual.
        Assert.Equal([(1, 0, 3), (2, 0, 10), (2, 1, 2)],
            level.firstSpawnData!.cellDataList.Select(cell => (cell.coord.x, cell.coord.y, cell.baseElementID)));
    }

    [Fact]
    public void A_large_element_counts_once_in_a_goal_for_all_of_its_kind()
    {
        var goal = Read("moves 20\ncolors R G B Y\ngoal ring of letters all\nboard\n  _ _ _ _\n  RA _ RA _").briefData!.goalDataList![0];

        Assert.Equal((GoalType.Count, 2), (goal.goalType, goal.count));
    }

    /// <summary>The goal "lying log" counts both kinds of logs, the goal "standing log" only standing ones.</summary>
    [Theory, InlineData("lying log", 3), InlineData("standing log", 1)]
    public void A_goal_for_all_elements_of_a_kind_counts_only_those_that_can_fulfil_it(string log, int count)
    {
        var level = Read($"moves 20\ncolors R G B Y\ngoal {log} all\nboard\n  _ . . . .\n  SL LL _ LL _");
        Assert.Equal(count, level.briefData!.goalDataList![0].count);
    }

    [Fact]
    public void A_sign_defined_in_the_level_gives_its_element_parameters()
    {
        var board = Read($"{Statements}sign U = cannon (up), remote 3 2\nsign A = plain letter, alphabet F\nboard\n  U A").boardData!;

        var cannon = Json.JsonToObjectWithTypeHintName<AElementParam>(board.cellDataList[0].baseElementParamList![0]);
        Assert.Equal([3, 2], Assert.IsType<EP_RemoteGoal>(cannon).remoteGoalCountList);
        var letter = Json.JsonToObjectWithTypeHintName<AElementParam>(board.cellDataList[1].baseElementParamList![0]);
        Assert.Equal(AlphabetID.F, Assert.IsType<EP_Alphabet>(letter).alphabetID);
    }

    [Fact]
    public void Pieces_that_fall_into_a_portal_come_out_in_another_column()
    {
        var board = Read($"{Statements}board\n  . .\n  . .\nportals\n  . >a\n  a> .").boardData!;

        Assert.Equal(new Coord(1, 1), board.GetCellData(Coord.zero)!.receiverCoord);
        Assert.Equal(Coord.zero, board.GetCellData(new(1, 1))!.senderCoord);
    }

    [Fact]
    public void A_level_can_import_parts_of_another_one_without_their_ID()
    {
        var from = Read("moves 9\ncolors G B\ngoal G 10\ncopied 1/12 2026-05-30\nboard\n  . .\nafter\n  _ C");
        Assert.Equal((12, new DateTime(2026, 5, 30).Ticks),
            (from.editorData.levelCopyHistoryDataList[0].fileLevel, from.editorData.levelCopyHistoryDataList[0].addedTicks));
        Assert.True(from.ContainsElement(LevelText.FindElementID("C")));

        var level = Read($"{Statements}board\n  .");
        var (uid, property) = (level.briefData!.UID, level.propertyData);
        var parts = from.ToInGameLevelDataExternal();
        parts.has_propertyData = false;
        level.FromInGameLevelDataExternal(parts);
        Assert.Equal((uid, 9, 2), (level.briefData.UID, level.briefData.moveCount, level.boardData!.cellDataList.Count));
        Assert.Same(property, level.propertyData);
        Assert.NotEqual(uid, from.briefData!.UID);
    }

    [Theory]
    [InlineData("copied 1/12\nboard\n  .", 1, "'1/12' is no level and day")]
    [InlineData("moves 20", 1, "The level has no drawing 'board'.")]
    [InlineData("moves twenty\nboard\n  .", 1, "'twenty' is no number above 0.")]
    [InlineData("jumps 3\nboard\n  .", 1, "'jumps' is none of moves, goal")]
    [InlineData("goal grat 3\nboard\n  .", 1, "There is no element 'grat'.")]
    [InlineData("spawn B: often\nboard\n  .", 1, "'often' is none of chance N")]
    [InlineData("colors R *\nboard\n  .", 1, "'*' is no plain piece.")]
    [InlineData("board\n  . .\n  . . .", 3, "The row has 3 cells instead of 2.")]
    [InlineData("board\n  . .\n  . Q", 3, "Cell (1, 0), 'Q': No element has this sign.")]
    [InlineData("sign Q = sweet\nboard\n  . Q", 3, "Cell (1, 0), 'Q': It never lies on a board.")]
    [InlineData("status ready\nboard\n  .", 1, "'ready' is no status")]
    [InlineData("board\n  . R2", 2, "Cell (1, 0), 'R2': There is no stage 2, the element has 1.")]
    [InlineData("board\n  # .\ncovers\n  R .", 4, "Cell (0, 0), 'R': The board has a hole here.")]
    [InlineData("board\n  . .\ncovers\n  . R", 4, "Cell (1, 0), 'R': This is no cover.")]
    [InlineData("board\n  # .\nfirst\n  R .", 1, "FirstSpawnData has element in invalid X")]
    [InlineData("board\n  . .\nfirst\n  R .\n  # .", 4, "Cell (0, 1), 'R': It never falls in: there is a hole below it.")]
    [InlineData("board\n  . .\nportals\n  . >a", 4, "Cell (1, 0), '>a': A portal has two ends, like 'a>' and '>a'.")]
    [InlineData("board\n  .\n  .\nportals\n  >a\n  a>", 5, "Cell (0, 1), '>a': Whatever falls in here comes back for ever.")]
    [InlineData("board\n  . .\n  . .\nportals\n  a> .\n  . >a", 3, "Cell (0, 0): Nothing falls into it. A portal has cut its column.")]
    [InlineData("sign R = bomb\nboard\n  .", 1, "'R' stands for something already.")]
    [InlineData("goal R 1\ngoal Red piece 2\nboard\n  .", 2, "'Red piece' is a goal already.")]
    [InlineData("sign U = bomb, remote 3\nboard\n  .", 1, "The element takes no RemoteGoal.")]
    [InlineData("board\n  RL .\n  . .", 2, "Cell (0, 1): 'ring of lamps' needs the cell (1, 1) too, and it is not free.")]
    [InlineData("goal drum 2\nboard\n  .", 1, "Nothing in the level brings this goal.")]
    [InlineData("colors R G B O\nboard\n  _ _\n  RA _", 1, "'ring of letters' needs Yellow, too.")]
    [InlineData("colors R G\nsign RO = roof of 2 by 2, remote 3\nboard\n  . .\n  . .\ncovers\n  . .\n  RO .", 1, "'roof of 2 by 2' needs Blue, too.")]
    [InlineData("colors R G B Y P\ngoal R 1\ngoal G 1\ngoal B 1\ngoal Y 1\ngoal P 1\nboard\n  .", 1, "Too many goalDataList. Count : 5")]
    public void A_fault_is_named_by_line_and_cell(string text, int line, string message)
    {
        // Add missing statements at the end, where they change no line number.
        foreach (var statement in Statements.Split('\n')) if (!text.Contains(statement.Split(' ')[0])) text += $"\n{statement}";
        var faults = new List<Fault>();

        LevelText.Read("Levels/1/7.txt", text, faults);

        var fault = Assert.Single(faults);
        Assert.StartsWith($"Levels/1/7.txt:{line}: {message}", $"{fault}");
    }

    [Fact]
    public void Packed_levels_match_their_texts_and_no_number_is_missing()
    {
        var file = Path.GetTempFileName();
        var leftOut = new List<Fault>();
        Assert.Empty(LevelBundle.Pack(file, leftOut));
        var packed = File.ReadAllBytes(file);
        var (texts, archive) = (LevelBundle.FromTexts(), LevelBundle.FromArchive(file));

        Assert.NotEmpty(texts.Names);
        Assert.Equal(texts.Names.Count - 2 * leftOut.Count, archive.Names.Count);
        foreach (var name in archive.Names)
        {
            var level = texts.Load<AInGameLevelData_Build>(name)!;
            Assert.Equal(Json.ObjectToJson(level), Json.ObjectToJson(archive.Load<AInGameLevelData_Build>(name)));
            Assert.Equal(level.name, Path.GetFileNameWithoutExtension(name));
        }
        using var world = new World(1);
        Assert.All(DataManager.Init().GetDatas<ReleaseLevelData>(), level =>
            Assert.NotNull(archive.Load<InGameLevelData_Build_Brief>(LevelLoader.GetBriefPath(level.fileGroup, level.fileLevel))));
        LevelBundle.Pack(file, []);
        Assert.Equal(packed, File.ReadAllBytes(file));
        File.Delete(file);
    }

    /// <summary>Faults in such a level don't stop the build.</summary>
    [Theory]
    [InlineData("status invalid\ndescription The moose gets stuck.\nboard\n  . Q", 0)]
    [InlineData("status invalid\ndescription The moose gets stuck.\ntags moose, summer\nboard\n  . .", 0)]
    [InlineData("tags moose, summer\nboard\n  . .", 2)]
    public void A_level_marked_as_invalid_does_not_ship(string text, int files)
    {
        var (faults, leftOut, bytes) = (new List<Fault>(), new List<Fault>(), new MemoryStream());
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            LevelBundle.Pack(archive, 1, 7, Statements + text, faults, leftOut);

        Assert.Empty(faults);
        Assert.Equal(files, new ZipArchive(bytes).Entries.Count);
        if (files == 0) Assert.Equal("Levels/1/7.txt:1: Status : Invalid. The moose gets stuck.", $"{Assert.Single(leftOut)}");
    }

    [Fact]
    public void The_loader_finds_levels_by_group_and_number()
    {
        using var world = new World(1);
        Assert.Null(LevelLoader.LoadAllBriefData(1));

        LevelLoader.Initialize();

        Assert.True(LevelLoader.IsLoaded);
        var briefs = LevelLoader.LoadAllBuildBriefData(1)!;
        Assert.Equal(Enumerable.Range(1, briefs.Count), briefs.Select(brief => int.Parse(brief.name)));
        Assert.Same(briefs[1], LevelLoader.LoadBuildBriefData(1, 2));
        Assert.Equal(briefs.Count, LevelLoader.LoadAllBuildExceptBriefData(1)!.Count);
        Assert.Null(LevelLoader.LoadBuildExceptBriefData(1, 98765));
        LevelLoader.Unload();
        Assert.Null(LevelLoader.LoadAllBriefData(1));
    }

    [Fact]
    public void Lists_of_levels_are_counted_from_one()
    {
        var levels = new ModifiedLevelData();
        levels.Add(1, 5);
        levels.Add(2, 9);

        Assert.Equal([(-1, -1), (1, 5), (2, 9), (-1, -1)], Enumerable.Range(0, 4).Select(levels.GetLevel));

        levels.Add(1, 3);
        using var world = new World(1);
        levels.SortByReleaseLevel(DataManager.Init());
        Assert.Equal([(1, 3), (1, 5), (2, 9)], Enumerable.Range(1, 3).Select(levels.GetLevel));
    }
}
