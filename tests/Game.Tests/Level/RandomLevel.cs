using System.Text;
using Fernwick;

namespace Game.Tests;

/// Writes levels that no designer would: any elements in any places, on boards of any shape.
sealed class RandomLevel
{
    const string Hole = "#", Any = ".", Taken = "_", Covered = ",";

    static readonly int[] allKinds = [.. Resources.Plain.List("Element").Select(static path => int.TryParse(path.Split('_')[^1], out var id) ? id : 0)
        .Where(IsForBoards).Order()];

    readonly Rng random;
    readonly int[] kinds;
    readonly int width, height;
    readonly string[,] board, covers;
    readonly StringBuilder signs = new();
    readonly Dictionary<int, string> signOf = [];
    
    /// How many elements bring each goal.
    readonly Dictionary<int, int> goals = [];

    /// Returns false for elements that only appear in play: sweets, combined power-ups and their placeholders.
    static bool IsForBoards(int id) =>
        id is > ElementIDs.BE_ID_PIECE_RANDOM and not (>= ElementIDs.BE_ID_POWERUP_LINE_LINE and <= ElementIDs.BE_ID_DUMMYPIECEFORAUTO)
            && ElementResManager.GetElementResource(id)!.IsReal();

    public static string Write(ulong seed, params ReadOnlySpan<int> without)
    {
        while (true)
        {
            var text = new RandomLevel(new(seed), allKinds.Except(without.ToArray())).Write();
            var faults = new List<Fault>();
            LevelText.Read("random", text, faults);
            if (faults.Count == 0) return text;
            seed += 1UL << 40;
        }
    }

    RandomLevel(Rng random, IEnumerable<int> kinds)
    {
        (this.random, this.kinds) = (random, [.. kinds]);
        (width, height) = (random.Range(3, Board.WIDTH_MAX + 1), random.Range(4, Board.HEIGHT_MAX + 1));
        (board, covers) = (new string[width, height], new string[width, height]);
    }

    bool Chance(int percent) => random.Range(0, 100) < percent;

    string Write()
    {
        var holes = Chance(50) ? random.Range(0, 25) : 0;
        for (var x = 0; x < width; x++) for (var y = 0; y < height; y++) (board[x, y], covers[x, y]) = Chance(holes) ? (Hole, Hole) : (Any, Any);
        for (var i = random.Range(1, 6); i > 0; i--) Scatter(kinds[random.Range(0, kinds.Length)]);

        var colors = "RGBYPO"[..random.Range(2, 7)];
        var text = new StringBuilder($"moves {random.Range(4, 20)}\ncolors {string.Join(' ', colors.ToArray())}\n");
        WriteGoals(text, colors);
        for (var i = random.Range(-2, 4); i > 0; i--) WriteSpawn(text);
        Draw("board", (x, y) => board[x, y]);
        Draw("covers", (x, y) => covers[x, y] == Covered ? Any : covers[x, y]);
        if (Chance(30)) Draw("boosters", (x, y) => board[x, y] == Hole ? Hole : Chance(20) ? $"{random.Range(1, 4)}" : Any);
        if (Chance(30)) Draw("first", (x, _) => Chance(70) ? Any : $"{colors[random.Range(0, colors.Length)]}");
        if (Chance(25)) DrawPortal();
        return $"{signs}{text}";

        void Draw(string name, Func<int, int, string> signAt)
        {
            text.Append($"{name}\n");
            for (var y = height - 1; y >= 0; y--) text.Append($"  {string.Join(' ', Enumerable.Range(0, width).Select(x => signAt(x, y)))}\n");
        }

        void DrawPortal()
        {
            var (from, to) = (new Coord(random.Range(0, width), random.Range(0, height)), new Coord(random.Range(0, width), random.Range(0, height)));
            Draw("portals", (x, y) => from == new Coord(x, y) ? "a>" : to == new Coord(x, y) ? ">a" : Any);
        }
    }

    // ---- elements

    void Scatter(int id)
    {
        var element = ElementResManager.GetElementResource(id)!;
        var isCover = ElementIDs.IsCoverElementID(id);
        var grid = isCover ? covers : board;
        for (var i = random.Range(1, 2 + width * height / 4); i > 0; i--)
        {
            var stage = random.Range(1, element.GetStageDataCount() + 1);
            var (x, y) = (random.Range(0, width), random.Range(0, height));
            var offsets = element.MakeCoordOffsetList(stage);
            if (!offsets.TrueForAll(offset => x + offset.x < width && y + offset.y < height && grid[x + offset.x, y + offset.y] == Any)) continue;
            foreach (var offset in offsets) grid[x + offset.x, y + offset.y] = isCover ? Covered : Taken;
            grid[x, y] = SignOf(id, element) + stage;
            // A jack-in-the-box that has thrown its pies already brings no more.
            foreach (var goal in element.offspringData.guaranteedGoals.Distinct())
                if (!Brings(element.GetStageDataCount(), goal) || Brings(stage, goal)) goals[goal] = goals.GetValueOrDefault(goal) + 1;
        }

        bool Brings(int stage, int goal) => element.MakeStageGenerateElementInfoListRecursively(stage).Any(product => product.ID == goal);
    }

    string SignOf(int id, AElement element)
    {
        if (signOf.TryGetValue(id, out var sign)) return sign;
        signOf[id] = sign = $"q{(char)('a' + signOf.Count)}";
        var parameters = element.GetElementParamIDList() ?? [];
        var what = parameters.Contains(ElementParamID.RemoteGoal)
            ? $", remote {random.Range(1, 9)}" : parameters.Contains(ElementParamID.Alphabet) && Chance(50) ? ", alphabet A" : "";
        signs.Append($"sign {sign} = {id}{what}\n");
        return sign;
    }

    void WriteGoals(StringBuilder text, string colors)
    {
        var wanted = goals.Keys.ToList();
        var count = 0;
        for (var i = random.Range(1, InGameLevelSubData_Brief.MaxGoals + 1); i > 0 && wanted.Count > 0; i--, count++)
        {
            var goal = wanted.PopAt(random.Range(0, wanted.Count));
            // A group of elements counts as one goal, so leave out its other parts.
            if (InGameGoalManager.GetGroupGoalID(goal) is > 0 and var group)
                wanted.RemoveAll(other => InGameGoalManager.GetGroupGoalID(other) == group);
            text.Append($"goal {goal} {(Chance(40) ? "all" : $"{random.Range(1, goals[goal] + 1)}")}\n");
        }
        if (count < InGameLevelSubData_Brief.MaxGoals && (count == 0 || Chance(30)))
            text.Append($"goal {colors[random.Range(0, colors.Length)]} {random.Range(5, 40)}\n");
    }

    void WriteSpawn(StringBuilder text)
    {
        var id = kinds[random.Range(0, kinds.Length)];
        if (ElementResManager.GetElementResource(id) is not ABaseElement element || !element.IsValidFalling()
            || element.MakeCoordOffsetList(1).Count > 1) return;
        text.Append($"spawn {id}: chance {random.Range(0, 60)}");
        if (Chance(30)) text.Append($", interval {random.Range(0, 4)}");
        if (Chance(40)) text.Append($", max {random.Range(1, 6)}");
        if (Chance(30)) text.Append($", min {random.Range(1, 3)}");
        if (Chance(20)) text.Append(", limitByGoal");
        if (Chance(30)) text.Append($", off {random.Range(0, width)}");
        if (Chance(30)) text.Append($", group {random.Range(1, 3)}");
        if (Chance(30)) text.Append($", counts {(SpawnMinMaxOnScreenType)random.Range(0, 3)}");
        text.Append('\n');
    }
}
