using System.Text;
using Fernwick;

namespace Game.Tests;

/// <summary>Writes levels that no designer would: any elements in any places, on boards of any shape.</summary>
sealed class RandomLevel
{
    const string Hole = "#", Any = ".", Taken = "_", Covered = ",";

    static readonly int[] _allKinds = [.. Resources.Plain.List("Element")
        .Select(static path => int.TryParse(path.Split('_')[^1], out var id) ? id : 0)
        .Where(IsForBoards).Order()];

    readonly Rng _random;
    readonly int[] _kinds;
    readonly int _width, _height;
    readonly string[,] _board, _covers;
    readonly StringBuilder _signs = new();
    readonly Dictionary<int, string> _signOf = [];
    
    /// <summary>Number of elements that bring each goal.</summary>
    readonly Dictionary<int, int> _goals = [];

    /// <summary>Returns false for elements that only appear in play: sweets, combined power-ups and their placeholders.</summary>
    static bool IsForBoards(int id) =>
        id is > ElementIDs.PieceRandom and not (>= ElementIDs.PowerUpLineLine and <= ElementIDs.DummyPieceForAuto)
            && ElementResManager.GetElementResource(id)!.IsReal();

    public static string Write(ulong seed, params ReadOnlySpan<int> without)
    {
        while (true)
        {
            var text = new RandomLevel(new(seed), _allKinds.Except(without.ToArray())).Write();
            var faults = new List<Fault>();
            LevelText.Read("random", text, faults);
            if (faults.Count == 0) return text;
            seed += 1UL << 40;
        }
    }

    RandomLevel(Rng random, IEnumerable<int> kinds)
    {
        (_random, _kinds) = (random, [.. kinds]);
        (_width, _height) = (random.Range(3, Board.WidthMax + 1), random.Range(4, Board.HeightMax + 1));
        (_board, _covers) = (new string[_width, _height], new string[_width, _height]);
    }

    bool Chance(int percent) => _random.Range(0, 100) < percent;

    string Write()
    {
        var holes = Chance(50) ? _random.Range(0, 25) : 0;
        for (var x = 0; x < _width; x++) for (var y = 0; y < _height; y++) (_board[x, y], _covers[x, y]) = Chance(holes) ? (Hole, Hole) : (Any, Any);
        for (var i = _random.Range(1, 6); i > 0; i--) Scatter(_kinds[_random.Range(0, _kinds.Length)]);

        var colors = "RGBYPO"[.._random.Range(2, 7)];
        var text = new StringBuilder($"moves {_random.Range(4, 20)}\ncolors {string.Join(' ', colors.ToArray())}\n");
        WriteGoals(text, colors);
        for (var i = _random.Range(-2, 4); i > 0; i--) WriteSpawn(text);
        Draw("board", (x, y) => _board[x, y]);
        Draw("covers", (x, y) => _covers[x, y] == Covered ? Any : _covers[x, y]);
        if (Chance(30)) Draw("boosters", (x, y) => _board[x, y] == Hole ? Hole : Chance(20) ? $"{_random.Range(1, 4)}" : Any);
        if (Chance(30)) Draw("first", (x, _) => Chance(70) ? Any : $"{colors[_random.Range(0, colors.Length)]}");
        if (Chance(25)) DrawPortal();
        return $"{_signs}{text}";

        void Draw(string name, Func<int, int, string> signAt)
        {
            text.Append($"{name}\n");
            for (var y = _height - 1; y >= 0; y--) text.Append($"  {string.Join(' ', Enumerable.Range(0, _width).Select(x => signAt(x, y)))}\n");
        }

        void DrawPortal()
        {
            var (from, to) = (new Coord(_random.Range(0, _width), _random.Range(0, _height)),
                new Coord(_random.Range(0, _width), _random.Range(0, _height)));
            Draw("portals", (x, y) => from == new Coord(x, y) ? "a>" : to == new Coord(x, y) ? ">a" : Any);
        }
    }

    // ---- elements

    void Scatter(int id)
    {
        var element = ElementResManager.GetElementResource(id)!;
        var isCover = ElementIDs.IsCoverElementID(id);
        var grid = isCover ? _covers : _board;
        for (var i = _random.Range(1, 2 + _width * _height / 4); i > 0; i--)
        {
            var stage = _random.Range(1, element.GetStageDataCount() + 1);
            var (x, y) = (_random.Range(0, _width), _random.Range(0, _height));
            var offsets = element.MakeCoordOffsetList(stage);
            if (!offsets.TrueForAll(offset => x + offset.x < _width && y + offset.y < _height && grid[x + offset.x, y + offset.y] == Any)) continue;
            foreach (var offset in offsets) grid[x + offset.x, y + offset.y] = isCover ? Covered : Taken;
            grid[x, y] = SignOf(id, element) + stage;
            // A jack-in-the-box that has already thrown its pies brings no further pies.
            foreach (var goal in element.offspringData.guaranteedGoals.Distinct())
                if (!Brings(element.GetStageDataCount(), goal) || Brings(stage, goal)) _goals[goal] = _goals.GetValueOrDefault(goal) + 1;
        }

        bool Brings(int stage, int goal) => element.MakeStageGenerateElementInfoListRecursively(stage).Any(product => product.ID == goal);
    }

    string SignOf(int id, AElement element)
    {
        if (_signOf.TryGetValue(id, out var sign)) return sign;
        _signOf[id] = sign = $"q{(char)('a' + _signOf.Count)}";
        var parameters = element.GetElementParamIDList() ?? [];
        var what = parameters.Contains(ElementParamID.RemoteGoal)
            ? $", remote {_random.Range(1, 9)}" : parameters.Contains(ElementParamID.Alphabet) && Chance(50) ? ", alphabet A" : "";
        _signs.Append($"sign {sign} = {id}{what}\n");
        return sign;
    }

    void WriteGoals(StringBuilder text, string colors)
    {
        var wanted = _goals.Keys.ToList();
        var count = 0;
        for (var i = _random.Range(1, InGameLevelSubData_Brief.MaxGoals + 1); i > 0 && wanted.Count > 0; i--, count++)
        {
            var goal = wanted.PopAt(_random.Range(0, wanted.Count));
            // A group of elements counts as one goal, so leave out its other parts.
            if (InGameGoalManager.GetGroupGoalID(goal) is > 0 and var group)
                wanted.RemoveAll(other => InGameGoalManager.GetGroupGoalID(other) == group);
            text.Append($"goal {goal} {(Chance(40) ? "all" : $"{_random.Range(1, _goals[goal] + 1)}")}\n");
        }
        if (count < InGameLevelSubData_Brief.MaxGoals && (count == 0 || Chance(30)))
            text.Append($"goal {colors[_random.Range(0, colors.Length)]} {_random.Range(5, 40)}\n");
    }

    void WriteSpawn(StringBuilder text)
    {
        var id = _kinds[_random.Range(0, _kinds.Length)];
        if (ElementResManager.GetElementResource(id) is not ABaseElement element || !element.IsValidFalling()
            || element.MakeCoordOffsetList(1).Count > 1) return;
        text.Append($"spawn {id}: chance {_random.Range(0, 60)}");
        if (Chance(30)) text.Append($", interval {_random.Range(0, 4)}");
        if (Chance(40)) text.Append($", max {_random.Range(1, 6)}");
        if (Chance(30)) text.Append($", min {_random.Range(1, 3)}");
        if (Chance(20)) text.Append(", limitByGoal");
        if (Chance(30)) text.Append($", off {_random.Range(0, _width)}");
        if (Chance(30)) text.Append($", group {_random.Range(1, 3)}");
        if (Chance(30)) text.Append($", counts {(SpawnMinMaxOnScreenType)_random.Range(0, 3)}");
        text.Append('\n');
    }
}
