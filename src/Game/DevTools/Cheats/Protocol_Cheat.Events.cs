namespace Fernwick;

public sealed partial class Protocol_Cheat
{
    // ---- missions

    /// <summary>Sets the progress of the bingo cell that is played, or of the cell at x and y.</summary>
    static bool SetBingoMissionAchieved(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (record.bingoMissionData is not { } bingo || line.Count < 2) return false;
        if (line.Count == 2) return SetProgress(bingo.GetPlayingMissionData(), line, 1);
        return line.GetNumber(1) is { } x && line.GetNumber(2) is { } y && SetProgress(bingo.GetMissionData(new(x, y)), line, 3);
    }

    static bool SetSingleQuestAchieved(CheatLine line, PlayerRecord record, DateTime now) => SetProgress(record.wish, line, 1);
    static bool SetParadeAchieved(CheatLine line, PlayerRecord record, DateTime now) => SetProgress(record.paradeMission, line, 1);
    static bool SetBasicMissionAchieved(CheatLine line, PlayerRecord record, DateTime now) =>
        SetProgress(record.basicMissionData?.currentMissionData, line, 1);

    /// <summary>Sets the progress of a mission. A number below 0 counts back from the goal; without a number, the goal is reached.</summary>
    static bool SetProgress(PlayerRecord.MissionData? mission, CheatLine line, int place)
    {
        if (mission?.GetRow()?.missionGoalCount is not { } goal) return false;
        if (line.GetNumber(place) is not { } progress)
        {
            if (line.Count > place) return false;
            progress = goal;
        }
        mission.progress = progress < 0 ? Math.Max(goal + progress, 0) : progress;
        mission.isAchieved = mission.progress >= goal;
        return true;
    }

    /// <summary>Begins a new bingo board, without announcing it at the fair.</summary>
    static bool RefreshBingoMission(CheatLine line, PlayerRecord record, DateTime now)
    {
        var bingo = BingoRules.RefreshBingoMission(record, now, RefreshMissionType.Cheat)!;
        Global.ChangeNotes(notes => notes.showRefreshBingoMissionUID = bingo.UID);
        return true;
    }

    // ---- the carnival

    static bool RefreshGrandCarnival(CheatLine line, PlayerRecord record, DateTime now)
    {
        GrandCarnivalRules.RefreshGrandCarnival(record, now);
        Global.ChangeNotes(notes => notes.showRefreshGrandCarnivalUID = record.grandCarnivalPlayData!.UID);
        return true;
    }

    static bool ChangeGrandCarnivalLevel(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } stage || line.GetNumber(2) is not { } level) return false;
        if (record.grandCarnivalPlayData is not { } run || run.IsFinished() || run.GetStageData(stage)?.GetLevelData(level) is null) return false;
        (run.currStage, run.currLevel) = (stage, level);
        return true;
    }

    // ---- the arena

    static bool RefreshAllStarArena(CheatLine line, PlayerRecord record, DateTime now)
    {
        AllStarArenaRules.RefreshAllStarArena(record);
        return true;
    }

    static bool RefreshAllStarArenaLevels(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (record.allStarArenaPlayData is { } run) AllStarArenaRules.RefreshAllStarArenaLevels(record, run);
        return true;
    }

    static bool SetAllStarArenaRound(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (record.allStarArenaPlayData is not { } run || line.GetNumber(1) is not { } round) return false;
        if (round < 1 || round > ConstDataManager.I.Data.allStarArenaRoundMax) return false;
        run.currRound = round;
        AllStarArenaRules.RefreshAllStarArenaLevels(record, run);
        return true;
    }

    static bool SetMyAllStarArenaData(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } trophies || record.contests.allStarData is not { } arena) return false;
        arena.currentTrophy = trophies;
        return true;
    }
}
