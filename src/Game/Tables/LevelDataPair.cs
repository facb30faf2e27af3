namespace Fernwick;

/// <summary>The file of a level.</summary>
public readonly record struct LevelDataPair(int levelGroup, int levelID);

static class LevelDataPairs
{
    public static (int levelGroup, int levelID) GetLevel(this List<LevelDataPair> pairs, int displayLevel) =>
        displayLevel < 1 || displayLevel > pairs.Count ? (-1, -1) : (pairs[displayLevel - 1].levelGroup, pairs[displayLevel - 1].levelID);
}
