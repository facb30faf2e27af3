namespace Fernwick;

/// <summary>Finds the files of levels in the special groups `Modified` and `ElementTest`. Returns -1 if there is none.</summary>
public static class SpecialLevels
{
    public static int GetModifiedLevelGroupID(int level, bool printError) => FindModifiedLevel(level, printError).levelGroup;
    public static int GetModifiedLevel(int level, bool printError) => FindModifiedLevel(level, printError).levelID;
    public static int GetElementTestLevelGroupID(int level, bool printError) => FindElementTestLevel(level, printError).levelGroup;
    public static int GetElementTestLevel(int level, bool printError) => FindElementTestLevel(level, printError).levelID;

    internal static (int levelGroup, int levelID) FindModifiedLevel(int level, bool printError)
    {
        var found = Resources.Current.Load<ModifiedLevelData>(nameof(ModifiedLevelData))?.GetLevel(level) ?? (-1, -1);
        if (found.levelGroup == -1 && printError) Log.Error("Level", $"Not found ModifiedLevelData. Level : {level}");
        return found;
    }

    internal static (int levelGroup, int levelID) FindElementTestLevel(int level, bool printError)
    {
        var found = ElementTestLevelManager.I?.GetLevel(level) ?? (-1, -1);
        if (found.levelGroup == -1 && printError) Log.Error("Level", $"Not found ElementTestLevelData. Level : {level}");
        return found;
    }
}
