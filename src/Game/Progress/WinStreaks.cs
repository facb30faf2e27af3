namespace Fernwick;

/// Victories in a row, and how hard they were.
public static class WinStreaks
{
    public static WinStreakData? GetCurrWinStreakData(PlayerView? player, int levelCategoryID) =>
        player is null ? null : DataManager.I.GetWinStreakDataByStreakCount(player.GetWinStreakCountForData(levelCategoryID));

    /// The first level that can begin with all that a streak brings. Until then the wins that count are fewer than the player has.
    public static int FirstFullLevel => DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)
        + (DataManager.I.GetSortedWinStreakDataList().LastOrDefault()?.streak ?? 0);

    /// From there on the screens tell how far it is.
    public static bool IsShown(PlayerView? player) => player is not null && player.Level >= FirstFullLevel;

    /// How hard the last levels were won. It grows with the tries they took and with how clearly those were lost.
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
        return tries == 0 ? 0 : (int)(losses * degrees * ConstDataManager.I.Data.hardWinScoreWeightPermyriad / tries / Numbers.PERMYRIAD);
    }
}
