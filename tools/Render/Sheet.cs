using Fernwick;

namespace Render;

/// Levels beside their neighbours, as they stand before the first move.
static class Sheet
{
    public static byte[] Draw(string levels, Vector2 size)
    {
        var ends = Array.ConvertAll(levels.Split('-'), int.Parse);
        using var strip = new Strip(size, ends[^1] - ends[0] + 1);
        for (var number = ends[0]; number <= ends[^1]; number++)
        {
            using var world = new World(1);
            world.Screen.Size = size;
            var level = HeadlessGame.OpenBoard(world, hasViews: true);
            level.SetLevelDatas(Read($"Levels/1/{number}.txt"));
            level.StartInGame(new() { saveResult = false });
            Strip.ShowWhole(level, size);
            strip.Add(world, Describe(number, level.GoalManager));
        }
        return strip.ToPng();
    }

    static InGameLevelData_Editor Read(string file)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read(file, File.ReadAllText(Content.FileOf(file)), faults);
        return faults.Count == 0 ? level : throw new FormatException(string.Join('\n', faults));
    }

    static string Describe(int number, InGameGoalManager goals) =>
        $"{number}: {string.Join(", ", goals.GoalInfos.Select(static goal => $"{goal.remainingCount} {ElementResManager.GetElementResource(goal.ID)?.ElementName}"))} in {goals.MoveCount}";
}
