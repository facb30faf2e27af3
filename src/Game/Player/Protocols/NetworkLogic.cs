namespace Fernwick;

/// What protocols do to the player's record, one file for each content. The rules know no screen and no request.
public static partial class NetworkLogic
{
    static ConstData Constants => ConstDataManager.I.Data;

    public static string MakeUserUID(string userID, DateTime utcNow) => $"{userID}_{utcNow.Ticks}";
    public static string MakeLevelPlayUID(DateTime utcNow) => $"{utcNow.Ticks}";

    /// Whether a start has its price. Main levels that begin with a lesson are free.
    public static bool IsConsumeCurrency(int levelCategoryID, bool useReleaseLevel, int releaseLevelGroup, int releaseLevel) =>
        levelCategoryID != Common.LEVELCATEGORYID_MAIN || !useReleaseLevel
        || DataManager.I.FindTutorialData(LevelIDType.Release, releaseLevelGroup, releaseLevel, TutorialConditionType.InGamePlayStart) is null;

    /// An index, the more often the more it weighs; -1 where nothing weighs anything.
    public static int DrawByWeight(ReadOnlySpan<int> weights)
    {
        var total = 0;
        foreach (var weight in weights) total += weight;
        if (total <= 0) return Common.INVALID_INDEX;
        var drawn = World.Current.Random.Range(0, total);
        for (var i = 0; i < weights.Length; i++)
        {
            drawn -= weights[i];
            if (drawn < 0) return i;
        }
        return Common.INVALID_INDEX;
    }
}
