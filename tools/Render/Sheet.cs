using Fernwick;

namespace Render;

/// <summary>Draws levels side by side, as they are before the first move.</summary>
static class Sheet
{
    public static byte[] Draw(string levels, Vector2 size)
    {
        var numbers = Find(levels);
        using var strip = new Strip(size, numbers.Length);
        foreach (var number in numbers)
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

    /// <summary>Returns the levels of a range such as "121-140", or all that contain an element.</summary>
    static int[] Find(string levels)
    {
        if (LevelText.FindElementID(levels) is not 0 and var id)
            return [.. Enumerable.Range(1, Directory.GetFiles(Content.FileOf("Levels/1")).Length)
                .Where(number => Read($"Levels/1/{number}.txt").ContainsElement(id))];
        var ends = Array.ConvertAll(levels.Split('-'), int.Parse);
        return [.. Enumerable.Range(ends[0], ends[^1] - ends[0] + 1)];
    }

    static InGameLevelData_Editor Read(string file)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read(file, File.ReadAllText(Content.FileOf(file)), faults);
        return faults.Count == 0 ? level : throw new FormatException(string.Join('\n', faults));
    }

    static string Describe(int number, InGameGoalManager goals)
    {
        var wanted = goals.GoalInfos.Select(static goal => $"{goal.remainingCount} {ElementResManager.GetElementResource(goal.ID)?.ElementName}");
        return $"{number}: {string.Join(", ", wanted)} in {goals.MoveCount}";
    }
}
