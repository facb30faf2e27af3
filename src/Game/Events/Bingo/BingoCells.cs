namespace Fernwick;

/// <summary>Finds cells of the bingo board, such as the best one to play for.</summary>
public static class BingoCells
{
    /// <summary>Returns the value of the gauge: the number of cells in all full lines,
    /// plus the number of finished cells in the best other line.</summary>
    public static int GetBingoGaugeCountValue(BingoMissionData bingo)
    {
        var (goal, counts) = (ConstDataManager.I.Data.bingoMissionLineGoalCount,
            CountOpenCells(bingo).Select(static open => BingoRules.BoardSize - open).ToArray());
        var full = counts.Count(static count => count == BingoRules.BoardSize);
        return full >= goal
            ? goal * BingoRules.BoardSize
            : full * BingoRules.BoardSize + counts.Where(static count => count < BingoRules.BoardSize).DefaultIfEmpty().Max();
    }

    /// <summary>Returns the number of open cells in each row, and then in each column.</summary>
    static IEnumerable<int> CountOpenCells(BingoMissionData bingo) => LinesOf(bingo).Select(static line => line.Count(IsOpen));

    static IEnumerable<BingoMissionData.MissionData[]> LinesOf(BingoMissionData bingo) =>
    [
        .. (bingo.missionDataList ?? []).GroupBy(static cell => cell.coord.y).Select(static row => row.ToArray()),
        .. (bingo.missionDataList ?? []).GroupBy(static cell => cell.coord.x).Select(static column => column.ToArray()),
    ];

    /// <summary>True if this is the only open cell of its row or column.</summary>
    public static bool CompletesLine(BingoMissionData bingo, BingoMissionData.MissionData cell) =>
        LinesOf(bingo).Any(line => line.Contains(cell) && line.Count(IsOpen) == 1) && IsOpen(cell);

    /// <summary>True if the player plays for the last open cell of a line.</summary>
    public static bool IsAtLastOfLine(PlayerView player) => player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState()
        && player.BingoMissionData is { } bingo && !bingo.IsBingoMissionRewardedMax()
        && bingo.GetPlayingMissionData() is { } cell && CompletesLine(bingo, cell);

    /// <summary>True if the last open cell of a line was finished between these two states of the player.</summary>
    public static bool HasFilledLine(PlayerView before, PlayerView after) =>
        IsAtLastOfLine(before) && after.BingoMissionData?.GetMissionDataByUID(before.BingoMissionData!.GetPlayingMissionData()!.UID) is { } cell
        && !IsOpen(cell);

    /// <summary>Returns the row or the column of the cell, whichever has fewer open cells.</summary>
    public static BingoMissionData.MissionData[] FindBestLine(BingoMissionData bingo, BingoMissionData.MissionData cell) =>
        LinesOf(bingo).Where(line => line.Contains(cell)).MinBy(static line => line.Count(IsOpen)) ?? [];

    public static int CountOpen(BingoMissionData.MissionData[] line) => line.Count(IsOpen);

    static bool IsOpen(BingoMissionData.MissionData cell) => !cell.isRewarded && !cell.IsAchieved();

    /// <summary>Makes this the cell that the player plays for.</summary>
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

    /// <summary>Returns a cell to suggest to a player who has not chosen one: an open cell with progress, or else a cell that the next level can
    /// advance. Prefers, in this order: a line with the fewest open cells, an easy mission, a line that is easy to fill, a mission that no other
    /// event asks for. Missions that other events ask for are only suggested if they are easy or complete a line,
    /// or if all others are hard.</summary>
    public static BingoMissionData.MissionData? FindRecommendedCell(BingoMissionData bingo, Rng random)
    {
        var cells = bingo.missionDataList ?? [];
        if (cells.Find(static cell => cell.progress > 0 && IsOpen(cell)) is { } begun) return begun;
        var asked = Global.Player is { } player ? MissionRules.GetKindsAskedFor(player.Record) : [];
        var open = LinesOf(bingo).Select(static line => Array.FindAll(line, IsOpen)).Where(static line => line.Length > 0).ToList();
        var possible = cells.FindAll(static cell => IsOpen(cell) && IsInNextLevel(cell));
        if (possible.Count == 0) possible = cells.FindAll(IsOpen);
        var free = possible.FindAll(cell => FewestOpen(cell) == 1 || !IsAskedFor(cell) || DifficultyOf(cell) <= MissionDifficultyType.Easy);
        var best = FindNearest(free);
        if (best.TrueForAll(IsHard)) best = FindNearest(possible);
        return best.Count > 0 ? best[random.Range(0, best.Count)] : null;

        List<BingoMissionData.MissionData> FindNearest(List<BingoMissionData.MissionData> among) =>
            among.GroupBy(cell => (FewestOpen(cell), DifficultyOf(cell), LeastDifficulty(cell), IsAskedFor(cell)))
                .MinBy(static same => same.Key)?.ToList() ?? [];

        int FewestOpen(BingoMissionData.MissionData cell) => open.Where(line => line.Contains(cell)).Min(static line => line.Length);

        int LeastDifficulty(BingoMissionData.MissionData cell) =>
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
