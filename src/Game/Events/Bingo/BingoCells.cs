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

    /// Its row or its column lacks nothing else.
    public static bool CompletesLine(BingoMissionData bingo, BingoMissionData.MissionData cell) =>
        LinesOf(bingo).Any(line => line.Contains(cell) && line.Count(IsOpen) == 1) && IsOpen(cell);

    /// The player plays for a square that is all a line lacks.
    public static bool IsAtLastOfLine(PlayerView player) => player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState()
        && player.BingoMissionData is { } bingo && !bingo.IsBingoMissionRewardedMax()
        && bingo.GetPlayingMissionData() is { } cell && CompletesLine(bingo, cell);

    /// A won level has done that square.
    public static bool HasFilledLine(PlayerView before, PlayerView after) =>
        IsAtLastOfLine(before) && after.BingoMissionData?.GetMissionDataByUID(before.BingoMissionData!.GetPlayingMissionData()!.UID) is { } cell
        && !IsOpen(cell);

    /// Of its row and its column, the one that lacks less.
    public static BingoMissionData.MissionData[] FindBestLine(BingoMissionData bingo, BingoMissionData.MissionData cell) =>
        LinesOf(bingo).Where(line => line.Contains(cell)).MinBy(static line => line.Count(IsOpen)) ?? [];

    public static int CountOpen(BingoMissionData.MissionData[] line) => line.Count(IsOpen);

    static bool IsOpen(BingoMissionData.MissionData cell) => !cell.isRewarded && !cell.IsAchieved();

    /// The player goes on with this one.
    public static Wait Choose(Coord coord, Action? onDone = null)
    {
        var isFirst = Global.Player!.IsPureBingoState();
        return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ChangePlayingBingoMissionCoord,
            new Protocol_ChangePlayingBingoMissionCoord.RequestParam { playingMissionCoord = coord }, _ =>
        {
            if (isFirst) BingoLogs.SendStartBingoLog();
            onDone?.Invoke();
        });
    }

    /// What a player without a plan could try next: of all that the next level has, something easy, where a line lacks the fewest. Of several, what
    /// leaves the easiest line to fill: hard squares are for those who want them; then what nobody else asks for. Something rare that others ask for
    /// waits, unless it is all that a line lacks, or something hard would come in its place. What was begun before a line was paid goes on.
    public static BingoMissionData.MissionData? FindRecommendedCell(BingoMissionData bingo, Rng random)
    {
        var cells = bingo.missionDataList ?? [];
        if (cells.Find(static cell => cell.progress > 0 && IsOpen(cell)) is { } begun) return begun;
        var asked = Global.Player is { } player ? MissionRules.GetKindsAskedFor(player.Record) : [];
        var open = LinesOf(bingo).Select(static line => Array.FindAll(line, IsOpen)).Where(static line => line.Length > 0).ToList();
        var possible = cells.FindAll(static cell => IsOpen(cell) && IsInNextLevel(cell));
        if (possible.Count == 0) possible = cells.FindAll(IsOpen);
        var free = possible.FindAll(cell => LackOfLine(cell) == 1 || !IsAskedFor(cell) || DifficultyOf(cell) <= MissionDifficultyType.Easy);
        var best = FindNearest(free);
        if (best.TrueForAll(IsHard)) best = FindNearest(possible);
        return best.Count > 0 ? best[random.Range(0, best.Count)] : null;

        List<BingoMissionData.MissionData> FindNearest(List<BingoMissionData.MissionData> among) =>
            among.GroupBy(cell => (LackOfLine(cell), DifficultyOf(cell), LeftOfLine(cell), IsAskedFor(cell)))
                .MinBy(static same => same.Key)?.ToList() ?? [];

        int LackOfLine(BingoMissionData.MissionData cell) => open.Where(line => line.Contains(cell)).Min(static line => line.Length);

        int LeftOfLine(BingoMissionData.MissionData cell) =>
            open.Where(line => line.Contains(cell)).Min(static line => line.Sum(static other => (int)DifficultyOf(other)));

        bool IsAskedFor(BingoMissionData.MissionData cell) => asked.Contains(DataManager.I.GetMissionData(cell.ID)?.missionTypeID ?? 0);

        static bool IsInNextLevel(BingoMissionData.MissionData cell) =>
            Global.Player is not { } player || DataManager.I.GetMissionData(cell.ID) is not { } row
            || LevelFiles.HasWhatIsWanted(player.GetFileLevelGroupID(), player.GetFileLevel(), row);

        static bool IsHard(BingoMissionData.MissionData cell) => DifficultyOf(cell) == MissionDifficultyType.Hard;

        static MissionDifficultyType DifficultyOf(BingoMissionData.MissionData cell) =>
            DataManager.I.GetMissionData(cell.ID)?.difficulty ?? MissionDifficultyType.Hard;
    }
}
