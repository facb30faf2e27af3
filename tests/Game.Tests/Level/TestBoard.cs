using Fernwick;

namespace Game.Tests;

/// <summary>A level in play, written and read as its drawing: "R R . / G (B) B" are two rows, and (B) is the cell to tap.
/// A piece that was not in the first drawing is a dot. Signs are those of content/Levels/signs.txt.</summary>
sealed class TestBoard : IDisposable
{
    const int MostFrames = 5000;
    const float FrameSeconds = 1 / 60f;

    readonly World _world;
    readonly HashSet<uint> _drawn = [];
    readonly Coord _marked = Coord.none;
    readonly int _width, _height;

    public InGameManager Manager { get; }
    public InGameLogic Logic => Manager.Logic;
    public Board Board => Manager.Board;
    public InGameGoalManager Goals => Manager.GoalManager;
    public int Frames { get; private set; }

    /// <summary>Statements may name moves, goals, colours and spawns. The level ends only with isJudged.</summary>
    public TestBoard(string board, string covers = "", string statements = "", bool isFast = true, bool hasViews = false, bool isJudged = false,
        ulong seed = 1, InGameStartInfo? start = null)
    {
        var rows = board.Split('/', StringSplitOptions.TrimEntries);
        (_width, _height) = (rows[0].Split(' ', StringSplitOptions.RemoveEmptyEntries).Length, rows.Length);
        for (var i = 0; i < rows.Length; i++)
            if (Array.FindIndex(rows[i].Split(' ', StringSplitOptions.RemoveEmptyEntries), static sign => sign[0] == '(') is var x and >= 0)
                _marked = new(x, _height - 1 - i);

        _world = new(seed);
        Manager = HeadlessGame.OpenBoard(_world, hasViews);
        Manager.ResultEvaluator.IsEnabled = isJudged;
        Logic.TestFastMove = isFast;
        SetLevel(Complete(statements) + Draw("board", board.Replace("(", "").Replace(")", "")) + (covers == "" ? "" : Draw("covers", covers)));

        start ??= new() { impatientInput = true };
        start.saveResult = false;
        Manager.StartInGame(start);
        // A board without a pair stays as it is drawn unless the level is judged, and all firecrackers are horizontal.
        Logic.EnabledShuffle = isJudged;
        Logic.PowerUps.FixedLineDir = LineDirType.Horizontal;
        foreach (var cell in Manager.LevelData_Board.cellDataList)
            if (cell.baseElementID != ElementIDs.PieceRandom && Board.GetBaseElement(cell.coord) is { } element) _drawn.Add(element.UID);
        Step(() => Manager.State == InGameState.Play, "The level does not begin.");
        Rest();
    }

    static string Complete(string statements)
    {
        var text = statements + "\n";
        foreach (var (word, usual) in (ReadOnlySpan<(string, string)>)[("moves", "moves 20"), ("goal", "goal R 99"), ("colors", "colors R G B Y")])
            if (!statements.Split('\n').Any(line => line.StartsWith(word))) text += usual + "\n";
        return text;
    }

    static string Draw(string name, string rows) => $"{name}\n  {rows.Replace("/", "\n  ")}\n";

    void SetLevel(string text)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read("test", text, faults);
        Assert.Empty(faults);
        Manager.SetLevelDatas(level);
    }

    // ---- play

    /// <summary>Taps the marked cell, and waits until the board rests. Returns true if that was a move.</summary>
    public bool Tap() => Tap(_marked);
    public bool Tap(int x, int y) => Tap(new Coord(x, y));

    public bool Tap(Coord coord)
    {
        var isMove = Logic.InputTouch(coord);
        Rest();
        return isMove;
    }

    /// <summary>Presses the pointer on one cell, and releases it on another one if that is given.</summary>
    public void Touch(Coord down, Coord? up = null)
    {
        TouchOnce(down, up);
        Rest();
    }

    /// <summary>Touches without waiting until the board rests.</summary>
    public void TouchOnce(Coord down, Coord? up = null)
    {
        _world.Input.PressPointer(ScreenOf(down));
        Step();
        _world.Input.MovePointer(ScreenOf(up ?? down));
        Step();
        _world.Input.ReleasePointer(ScreenOf(up ?? down));
        Step();

        Vector2 ScreenOf(Coord coord) => Manager.CameraManager.Camera_Board.ToScreen(Board.GetRawWorldPos(coord.x, coord.y));
    }

    public void Rest() =>
        Step(() => Manager.State != InGameState.Play || !Logic.IsStrictPlayingOrWaiting() && !Manager.SkillManager.IsPlaying(),
            "The board does not come to rest.");

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++) _world.Step(FrameSeconds);
        Frames += frames;
    }

    public void Step(Func<bool> isReached, string complaint)
    {
        // A movement can only be seen from the next frame on.
        Step();
        for (var left = MostFrames; !isReached(); left--)
        {
            Assert.True(left > 0, complaint);
            Step();
        }
    }

    // ---- the board as text

    public override string ToString() => Rows(static cell => cell.BaseElement, none: "_");
    public string Covers => Rows(static cell => cell.CoverElement, none: ".");

    string Rows(Func<BoardCell, AElement?> elementOf, string none)
    {
        var rows = Enumerable.Range(0, _height)
            .Select(row => string.Join(' ', Enumerable.Range(0, _width).Select(x => SignAt(new(x, _height - 1 - row)))));
        return string.Join(" / ", rows);

        string SignAt(Coord coord)
        {
            if (Board.GetCellInView(coord) is not { } cell) return "#";
            if (elementOf(cell) is not { } element) return none;
            if (element.Coord != coord) return "_";
            if (element.IsPiece() && !_drawn.Contains(element.UID)) return ".";
            return (LevelText.SignOf(element.ID) ?? $"{element.ID}") + (element.GetStage() > 1 && !element.IsPiece() ? $"{element.GetStage()}" : "");
        }
    }

    public void Dispose() => _world.Dispose();
}
