namespace Fernwick;

/// <summary>Winning streaks, and how hard the last wins were.</summary>
public static class WinStreaks
{
    public static WinStreakData? GetCurrWinStreakData(PlayerView? player, int levelCategoryID) =>
        player is null ? null : DataManager.I.GetWinStreakDataByStreakCount(player.GetWinStreakCountForData(levelCategoryID));

    /// <summary>First level at which a winning streak can be complete: wins count only from the level that opens streaks.</summary>
    public static int FirstFullLevel => DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)
        + (DataManager.I.GetSortedWinStreakDataList().LastOrDefault()?.streak ?? 0);

    /// <summary>Returns whether screens show the winning streak.</summary>
    public static bool IsShown(PlayerView? player) => player is not null && player.Level >= FirstFullLevel;

    /// <summary>Returns a score for how hard the last levels were to win:
    /// higher after more losses, and after losses with many things left to collect.</summary>
    public static int GetHardWinScore(PlayerRecord record, bool success)
    {
        long losses = 0, degrees = 0, tries = 0;
        foreach (var entry in record.hardWinResultDataHistory)
        {
            losses += entry.loseCount;
            degrees += entry.degreeSum;
            tries += entry.loseCount + 1;
        }
        if (!success && tries > 0) tries--;
        return tries == 0 ? 0 : (int)(losses * degrees * ConstDataManager.I.Data.hardWinScoreWeightPermyriad / tries / Numbers.Permyriad);
    }
}
