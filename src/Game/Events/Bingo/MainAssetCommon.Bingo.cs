namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Whether the board has paid all that it pays.
    public static bool IsBingoMissionRewardedMax(List<int>? rewardedLineList) =>
        rewardedLineList?.Count >= ConstDataManager.I.Data.bingoMissionLineGoalCount;

    /// Cells on the way to the last reward: those of full lines, and of the line that lacks the fewest.
    public static int GetBingoGaugeCountValue(BingoMissionData bingo)
    {
        var (goal, counts) = (ConstDataManager.I.Data.bingoMissionLineGoalCount,
            CountOpenCells(bingo).Select(static open => Common.BINGOMISSION_BOARD_SIZE - open).ToArray());
        var full = counts.Count(static count => count == Common.BINGOMISSION_BOARD_SIZE);
        return full >= goal
            ? goal * Common.BINGOMISSION_BOARD_SIZE
            : full * Common.BINGOMISSION_BOARD_SIZE + counts.Where(static count => count < Common.BINGOMISSION_BOARD_SIZE).DefaultIfEmpty().Max();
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
