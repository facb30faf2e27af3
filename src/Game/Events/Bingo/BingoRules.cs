namespace Fernwick;

/// <summary>Rules of the bingo board. Each cell is a mission, and full lines bring rewards. A line is stored as one number: the index of a row, or
/// the complement (~) of the index of a column.</summary>
public static class BingoRules
{
    public const int BoardSize = 4;

    /// <summary>Makes a new board if it is time, and returns it. Null while the old one stays: until the day after its last reward.</summary>
    public static BingoMissionData? CheckRefreshBingoMission(PlayerRecord record, DateTime utcNow, int oldLevel)
    {
        if (record.bingoMissionData is not { UID: not 0 } bingo || !IsWhole(bingo))
            return RefreshFirstBingoMission(record, utcNow, RefreshMissionType.None);
        if (bingo.IsBingoMissionRewardedMax())
        {
            var isFromToday = bingo.rewardedTicks >= 1
                && !Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(bingo.rewardedTicks), utcNow);
            return isFromToday ? null : RefreshBingoMission(record, utcNow, RefreshMissionType.None);
        }
        return record.HasJustOpened(ContentsOpenType.Bingo, oldLevel) ? RefreshFirstBingoMission(record, utcNow, RefreshMissionType.None) : null;
    }

    /// <summary>True if each cell has a mission that the tables know.</summary>
    static bool IsWhole(BingoMissionData bingo) =>
        bingo.missionDataList?.Count == BoardSize * BoardSize && Enumerable.Range(0, BoardSize * BoardSize)
        .All(i => bingo.GetMissionData(new(i % BoardSize, i / BoardSize)) is { } cell && DataManager.I.GetMissionData(cell.ID) is not null);

    /// <summary>Makes a player's first board, which is the same for everybody.</summary>
    public static BingoMissionData? RefreshFirstBingoMission(PlayerRecord record, DateTime utcNow, RefreshMissionType refreshMissionType)
    {
        var missions = ConstDataManager.I.Data.firstBingoMissionSet;
        if (missions.Length < BoardSize * BoardSize)
        {
            Log.Error("Protocol", "Invalid ConstData.firstBingoMissionSet.");
            return RefreshBingoMission(record, utcNow, refreshMissionType);
        }
        var bingo = MakeBoard(record, utcNow);
        for (var i = 0; i < BoardSize * BoardSize; i++)
            AddCell(record, bingo, missions[i], DataManager.I.GetMissionData(missions[i])?.difficulty ?? MissionDifficultyType.Easy);
        return LayOut(record, bingo);
    }

    static BingoMissionData LayOut(PlayerRecord record, BingoMissionData bingo)
    {
        record.LayOutPrizes([.. bingo.missionDataList!.Select(GetRewardID), .. ConstDataManager.I.Data.bingoLineRewardList]);
        return record.bingoMissionData = bingo;
    }

    /// <summary>Returns null if the player can't pay for the board.</summary>
    public static BingoMissionData? RefreshBingoMission(PlayerRecord record, DateTime utcNow, RefreshMissionType refreshMissionType)
    {
        if (refreshMissionType == RefreshMissionType.Paid)
        {
            if (record.NotEnoughCoin(ConstDataManager.I.Data.bingoRefreshCoinPrice)) return null;
            if (ConstDataManager.I.Data.bingoRefreshCoinPrice > 0) record.ConsumeCoin(ConstDataManager.I.Data.bingoRefreshCoinPrice);
        }
        var refreshCount = record.bingoMissionData is { } old && !IsFromEarlierDay(old, utcNow) ? old.refreshCount : 0;
        var bingo = MakeBoard(record, utcNow);
        bingo.refreshCount = refreshMissionType switch
        {
            RefreshMissionType.Free or RefreshMissionType.Paid => refreshCount + 1,
            RefreshMissionType.Cheat => refreshCount,
            _ => 0,
        };
        bingo.lastRefreshMissionType = refreshMissionType;
        bingo.refreshAvailableTime = refreshMissionType switch
        {
            RefreshMissionType.Free => Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(utcNow)).Ticks,
            RefreshMissionType.Paid => Calendar.GetAddedTimeTicksInLocalTomorrowMidnightTime(utcNow,
                ConstDataManager.I.Data.bingoMissionPaidRefreshCoolTime * TimeSpan.TicksPerMinute),
            _ => 0,
        };
        DrawCells(record, bingo);
        return LayOut(record, bingo);
    }

    public static bool IsFromEarlierDay(BingoMissionData bingo, DateTime utcNow) =>
        bingo.startTicks >= 1 && Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(bingo.startTicks), utcNow);

    /// <summary>Returns when the next board comes, in UTC ticks: at midnight after the last reward.</summary>
    public static long GetNextBoardTicks(BingoMissionData bingo) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(bingo.rewardedTicks))).Ticks;

    // ---- cells

    static BingoMissionData MakeBoard(PlayerRecord record, DateTime utcNow) => new()
    {
        UID = record.GenerateNextMissionUID(), startTicks = utcNow.Ticks, boardSize = BoardSize, rewardedLineList = [], missionDataList = [],
        playingMissionCoord = Coord.none,
    };

    /// <summary>Adds the next cell. The board is filled row by row.</summary>
    static void AddCell(PlayerRecord record, BingoMissionData bingo, int missionID, MissionDifficultyType difficulty)
    {
        var index = bingo.missionDataList!.Count;
        bingo.missionDataList.Add(new() { coord = new(index % BoardSize, index / BoardSize), rewardID = GetRandomBingoMissionRewardID(difficulty),
            UID = record.GenerateNextMissionUID(), ID = missionID });
    }

    /// <summary>Draws the missions. All cells have different types: if none of a difficulty is left, the cell gets another difficulty. Types that
    /// other events ask for are drawn last.</summary>
    static void DrawCells(PlayerRecord record, BingoMissionData bingo)
    {
        var pool = DataManager.I.GetRandomMissionDataList().FindAll(static row => row.missionContentsType == MissionContentsType.Bingo);
        var asked = MissionRules.GetKindsAskedFor(record, typeof(BingoEvent));
        var difficulties = DrawDifficulties(record.bingoMissionData);
        for (var i = 0; i < BoardSize * BoardSize; i++)
        {
            var difficulty = difficulties.missionDifficultyTypes[i];
            if (difficulty is < MissionDifficultyType.Easy or > MissionDifficultyType.Hard)
            {
                Log.Error("Protocol", $"Invalid BingoMissionDifficultyTable. ID : {difficulties.ID}, Index : {i}, Difficulty : {difficulty}");
                difficulty = MissionDifficultyType.Easy;
            }
            var candidates = pool.FindAll(row => row.difficulty == difficulty);
            if (candidates.Count == 0) candidates = pool;
            var free = candidates.FindAll(row => !asked.Contains(row.missionTypeID));
            var mission = (free.Count > 0 ? free : candidates).GetRandom();
            AddCell(record, bingo, mission.ID, mission.difficulty);
            pool.RemoveAll(row => row.missionTypeID == mission.missionTypeID);
        }
    }

    /// <summary>Draws the difficulties of all cells, with the hard ones at other places than on the last board.
    /// So the cells that players mostly leave open change, too.</summary>
    static BingoMissionDifficultyTableData DrawDifficulties(BingoMissionData? last)
    {
        MissionDifficultyType[] old = [.. (last?.missionDataList ?? [])
            .Select(static cell => DataManager.I.GetMissionData(cell.ID)?.difficulty ?? MissionDifficultyType.Hard)];
        var tables = DataManager.I.GetDatas<BingoMissionDifficultyTableData>();
        var same = old.Length == 0 || tables.Length < 2 ? null
            : tables.MaxBy(table => table.missionDifficultyTypes.Zip(old).Count(static cell => cell.First == cell.Second));
        return Array.FindAll(tables, table => table != same).GetRandomOrDefault()!;
    }

    public static int GetRandomBingoMissionRewardID(MissionDifficultyType difficulty)
    {
        if (DataManager.I.GetBingoMissionRewardData(difficulty) is not { } row)
            Log.Error("Protocol", $"Not found BingoMissionRewardData. Difficulty : {difficulty}");
        else if (Numbers.DrawByWeight(row.rewardChances) is >= 0 and var index) return row.rewardIDs[index];
        else Log.Error("Protocol", $"No random rewards in BingoMissionRewardData. Difficulty : {difficulty}");
        return ConstDataManager.I.Data.bingoMissionCellRewardID;
    }

    public static int GetRewardID(BingoMissionData.MissionData cell) =>
        cell.rewardID != 0 && DataManager.I.GetRewardData(cell.rewardID) is not null
            ? cell.rewardID : ConstDataManager.I.Data.bingoMissionCellRewardID;

    /// <summary>True if the reward comes with fireworks.</summary>
    public static bool HasSpecialReward(BingoMissionData.MissionData cell) => DataManager.I.GetMissionData(cell.ID) is { } mission
        && DataManager.I.GetBingoMissionRewardData(mission.difficulty) is { } row
        && Array.Exists(row.specialEffectIndex, index => row.rewardIDs[index] == cell.rewardID);

    // ---- lines

    public static int GetBingoLineValue(BingoLineType bingoLineType, int lineIndex)
    {
        if (bingoLineType == BingoLineType.Horizontal) return lineIndex;
        if (bingoLineType == BingoLineType.Vertical) return ~lineIndex;
        Log.Error("Protocol", $"Invalid BingoLineType : {bingoLineType}");
        return 0;
    }

    public static BingoLineType BingoLineValueToType(int lineValue) => lineValue < 0 ? BingoLineType.Vertical : BingoLineType.Horizontal;

    public static void GetBingoLineIndex(int lineValue, out BingoLineType bingoLineType, out int lineIndex) =>
        (bingoLineType, lineIndex) = (BingoLineValueToType(lineValue), lineValue < 0 ? ~lineValue : lineValue);

    public static bool IsOnLine(Coord cell, int lineValue)
    {
        GetBingoLineIndex(lineValue, out var type, out var index);
        return index == (type == BingoLineType.Horizontal ? cell.y : cell.x);
    }

    public static BingoMissionProgressInfo GetBingoMissionProgressInfo(BingoMissionData bingo)
    {
        var (rows, columns) = (FindLines(static (line, i) => new Coord(i, line)), FindLines(static (line, i) => new Coord(line, i)));
        return new()
        {
            completedLineList_horizontal = rows, completedLineList_vertical = columns,
            completedButNotRewardedLineList_horizontal = rows.FindAll(row => bingo.rewardedLineList?.Contains(row) != true),
            completedButNotRewardedLineList_vertical = columns.FindAll(column => bingo.rewardedLineList?.Contains(~column) != true),
        };

        List<int> FindLines(Func<int, int, Coord> cellOf) =>
            [.. Enumerable.Range(0, BoardSize)
                .Where(line => Enumerable.Range(0, BoardSize).All(i => bingo.GetMissionData(cellOf(line, i)) is { } cell && cell.IsAchieved()))];
    }

    public static int GetCompletedBingoLineCount(BingoMissionData bingo) => GetBingoMissionProgressInfo(bingo).GetCompletedCount();

    // ---- progress

    public static bool HasPlayingMission(this BingoMissionData bingo) =>
        bingo.GetPlayingMissionData() is { isRewarded: false } mission && !mission.IsAchieved();

    /// <summary>True if there is more to play for, but the player has not chosen a cell.</summary>
    public static bool LacksPlayingMission(this BingoMissionData bingo) => !bingo.HasPlayingMission() && !bingo.IsBingoMissionRewardedMax()
        && GetCompletedBingoLineCount(bingo) < ConstDataManager.I.Data.bingoMissionLineGoalCount;

    /// <summary>Returns the finished cells whose rewards wait.</summary>
    public static List<BingoMissionData.MissionData> FindDoneCells(this BingoMissionData bingo) =>
        bingo.IsBingoMissionRewardedMax() ? [] : bingo.missionDataList?.FindAll(static cell => !cell.isRewarded && cell.IsAchieved()) ?? [];

    /// <summary>True once the rewards of all lines are collected.</summary>
    public static bool IsBingoMissionRewardedMax(this BingoMissionData bingo) =>
        bingo.rewardedLineList?.Count >= ConstDataManager.I.Data.bingoMissionLineGoalCount;

    /// <summary>True if the reward of a full line waits.</summary>
    public static bool HasBingoMissionLineReward(this BingoMissionData bingo) =>
        !bingo.IsBingoMissionRewardedMax() && (bingo.rewardedLineList?.Count ?? 0) < GetCompletedBingoLineCount(bingo);

    /// <summary>True once any cell has progress.</summary>
    public static bool HasBegun(this BingoMissionData bingo) =>
        bingo.missionDataList?.Exists(static cell => cell.isRewarded || cell.progress > 0) is true;

    /// <summary>True if the board has no progress yet, and no cell is chosen.</summary>
    public static bool IsPureBingoState(this PlayerView player) =>
        player.BingoMissionData is { } bingo && !bingo.HasBegun() && !bingo.HasPlayingMission() && !bingo.IsBingoMissionRewardedMax();
}
