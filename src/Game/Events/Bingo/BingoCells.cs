namespace Fernwick;

/// Cells of the bingo board that are worth a try.
public static class BingoCells
{
    /// Cells on the way to the last reward: those of full lines, and of the line that lacks the fewest.
    public static int GetBingoGaugeCountValue(BingoMissionData bingo)
    {
        var (goal, counts) = (ConstDataManager.I.Data.bingoMissionLineGoalCount,
            CountOpenCells(bingo).Select(static open => BingoRules.BOARD_SIZE - open).ToArray());
        var full = counts.Count(static count => count == BingoRules.BOARD_SIZE);
        return full >= goal
            ? goal * BingoRules.BOARD_SIZE
            : full * BingoRules.BOARD_SIZE + counts.Where(static count => count < BingoRules.BOARD_SIZE).DefaultIfEmpty().Max();
    }

    /// Rows first, then columns.
    static IEnumerable<int> CountOpenCells(BingoMissionData bingo) => LinesOf(bingo).Select(static line => line.Count(IsOpen));

    static IEnumerable<BingoMissionData.MissionData[]> LinesOf(BingoMissionData bingo) =>
    [
        .. (bingo.missionDataList ?? []).GroupBy(static cell => cell.coord.y).Select(static row => row.ToArray()),
        .. (bingo.missionDataList ?? []).GroupBy(static cell => cell.coord.x).Select(static column => column.ToArray()),
    ];

    static bool IsOpen(BingoMissionData.MissionData cell) => !cell.isRewarded && !cell.IsAchieved();

    /// What a player without a plan could try next: something easy, where a line lacks the fewest.
    public static BingoMissionData.MissionData? FindRecommendedCell(BingoMissionData bingo, Rng random)
    {
        var cells = bingo.missionDataList ?? [];
        var open = LinesOf(bingo).Select(static line => Array.FindAll(line, IsOpen)).Where(static line => line.Length > 0).ToList();
        var nearest = cells.TrueForAll(IsOpen)
            ? cells : [.. open.Where(line => line.Length == open.Min(static other => other.Length)).SelectMany(static line => line)];
        if (nearest.Count == 0) return null;
        var easiest = nearest.Min(DifficultyOf);
        var best = nearest.FindAll(cell => DifficultyOf(cell) == easiest);
        return best[random.Range(0, best.Count)];

        static MissionDifficultyType DifficultyOf(BingoMissionData.MissionData cell) =>
            DataManager.I.GetMissionData(cell.ID)?.difficulty ?? MissionDifficultyType.Hard;
    }
}
