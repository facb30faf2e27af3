namespace Fernwick;

/// What was done in a level that was won counts for quests, bingo, basic missions and events.
public sealed partial class Protocol_EndInGame
{
    /// The attempt, as one mission meets it. What it has too much is left over.
    sealed record MissionParam(ConsumedMissionParam Consumed, MissionInnerDataParam Inner, List<(uint UID, int count)> Origins)
    {
        public int RemainingProgress { get; set; }
    }

    static void UpdateMissions(RequestParam own, ResponseParam response, PlayerRecord record, int oldLoseStreakCount)
    {
        var inner = new MissionInnerDataParam
        {
            displayDifficultyType = DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel)?.displayDifficultyType
                ?? DisplayDifficultyType.Normal,
            hotTimeMultiply = response.rewardRate, levelDifficultyRewardRate = response.difficultyBonusRate,
            pureWinStreakCount = record.GetWinStreakCount(own.levelCategoryID), loseStreakCount = oldLoseStreakCount,
        };
        var isSetBack = record.IsAbusingState();
        if (!isSetBack && record.IsOpenContents(ContentsOpenType.SingleQuest)) UpdateSingleQuestProgress(record, MakeParam());
        if (!isSetBack && record.IsOpenContents(ContentsOpenType.Bingo)) UpdateBingoMissionProgress(record, MakeParam());
        if (record.IsOpenContents(ContentsOpenType.BasicMission)) UpdateBasicMissionProgress(own, response, record, inner);
        if (!isSetBack) UpdateContentEvent(record, MakeParam);

        MissionParam MakeParam()
        {
            var consumed = new ConsumedMissionParam();
            consumed.SetConsumedMissionParam(inner, own);
            return new(consumed, inner, response.missionOriginObtainedInfoList);
        }
    }

    /// The player's missions as they would be after this level. All else stays as it is.
    public static PlayerView AfterMissionsOf(RequestParam own, PlayerView player)
    {
        var (after, response) = (player.Clone(), new ResponseParam());
        Rate(own, response, after.Record);
        if (own.applyContents) UpdateMissions(own, response, after.Record, after.Record.GetLoseStreakCount(own.levelCategoryID));
        return after;
    }

    static void UpdateSingleQuestProgress(PlayerRecord record, MissionParam param)
    {
        if (record.singleQuest is { isRewarded: false } quest) UpdateMissionProgress(quest, param);
    }

    static void UpdateBingoMissionProgress(PlayerRecord record, MissionParam param)
    {
        if (record.bingoMissionData?.GetPlayingMissionData() is { } mission) UpdateMissionProgress(mission, param);
    }

    static void UpdateBasicMissionProgress(RequestParam own, ResponseParam response, PlayerRecord record, MissionInnerDataParam inner)
    {
        if (record.basicMissionData is not { currentMissionData: { } mission, currentSequence: >= 0 } basic) return;
        if (DataManager.I.GetBasicMissionData(basic.ID) is not { } row) return;
        inner = inner.Clone();
        (inner.missionCountMultiply, inner.weightedRemainingMoveCount) = (row.missionCountWeight, own.remainingMoveCount * row.moveCountWeight);

        var consumed = new ConsumedBasicMissionParam();
        consumed.SetConsumedMissionParam(inner, own);
        if (own.remainingMoveCount > 0) consumed.AddTargets(inner, DataManager.I.GetMissionData(mission.ID)?.GetMissionTypeData()?.elementIDs ?? []);
        var param = new MissionParam(consumed, inner, response.missionOriginObtainedInfoList);
        if (UpdateMissionProgress(mission, param)) basic.remainingProgress += param.RemainingProgress;
    }

    /// Events whose icon the player has seen.
    static void UpdateContentEvent(PlayerRecord record, Func<MissionParam> makeParam)
    {
        foreach (var contentEvent in record.contentEventDataList ?? [])
            if (contentEvent.missionDataList?.Count > 0 && Global.ContentsEventManager.lastShownContentEventIDSet.Contains(contentEvent.GetID()))
                UpdateContentEventQuestProgress(contentEvent, makeParam());
    }

    /// The first open mission, and those behind it as long as each is finished by this level.
    static void UpdateContentEventQuestProgress(PlayerRecord.ContentEventData contentEvent, MissionParam param)
    {
        foreach (var mission in contentEvent.missionDataList)
        {
            if (mission.IsAchieved()) continue;
            UpdateMissionProgress(mission, param);
            if (!mission.IsAchieved()) return;
        }
    }

    // ---- one mission

    /// Whether it has come to its goal, or has taken a step that leaves nothing over.
    static bool UpdateMissionProgress(PlayerRecord.MissionData mission, MissionParam param)
    {
        if (DataManager.I.GetMissionData(mission.ID) is not { } row || row.GetMissionTypeData() is not { } type) return false;
        var consumed = param.Consumed;
        return type.missionAchieveMethod switch
        {
            MissionAchieveMethod.DestroyElement =>
                UpdateMissionProgress_Elements(mission, row, type, param, consumed.destroyedElementDict, consumed.destroyedElementDict_weighted),
            MissionAchieveMethod.DestroyElementByPowerUp =>
                UpdateMissionProgress_Elements(mission, row, type, param, consumed.destroyedElementByPowerUpDict,
                    consumed.destroyedElementByPowerUpDict_weighted),
            MissionAchieveMethod.GeneratePowerUp =>
                UpdateMissionProgress_Elements(mission, row, type, param, consumed.generatedPowerUpDict, consumed.generatedPowerUpDict_weighted),
            MissionAchieveMethod.Misc => UpdateMissionProgress_Misc(mission, row, type.missionType, param),
            _ => false,
        };
    }

    /// What finishes a mission counts for the next one too.
    static bool UpdateMissionProgress_Elements(PlayerRecord.MissionData mission, MissionData row, MissionTypeData type, MissionParam param,
        Dictionary<int, int> counts, Dictionary<int, int> weighted)
    {
        if (counts.Count == 0) return false;
        var (origin, isAchieved) = (0, false);
        foreach (var id in type.elementIDs)
        {
            if (!counts.TryGetValue(id, out var count)) continue;
            origin += count;
            if (weighted[id] <= 0) continue;
            if (Advance(mission, row, weighted[id], param)) isAchieved = true;
            else weighted[id] = 0;
        }
        param.Origins.Add((mission.UID, origin));
        return isAchieved;
    }

    static bool UpdateMissionProgress_Misc(PlayerRecord.MissionData mission, MissionData row, MissionType type, MissionParam param)
    {
        var (consumed, difficulty) = (param.Consumed, param.Inner.displayDifficultyType);
        switch (type)
        {
            case MissionType.SaveMoveCount:
                param.Origins.Add((mission.UID, consumed.remainingMoveCount));
                if (consumed.remainingMoveCount_weighted <= 0) return false;
                if (!Advance(mission, row, consumed.remainingMoveCount_weighted, param)) consumed.remainingMoveCount_weighted = 0;
                return true;
            case MissionType.ClearLevelAtFirstTry when param.Inner.loseStreakCount == 0:
                return UpdateMissionProgress_ClearLevel(mission, row, param, consumed.clearCountAtFirstTry,
                    ref consumed.clearCountAtFirstTry_weighted);
            case MissionType.ClearLevelContinuously: return UpdateMissionProgress_ClearLevelContinuously(mission, row, param);
            case MissionType.ClearLevelNormal when difficulty >= DisplayDifficultyType.Normal:
            case MissionType.ClearLevelHard when difficulty >= DisplayDifficultyType.Hard:
            case MissionType.ClearLevelSuperHard when difficulty >= DisplayDifficultyType.VeryHard:
                return UpdateMissionProgress_ClearLevel(mission, row, param, consumed.clearCount, ref consumed.clearCount_weighted);
            default: return false;
        }
    }

    /// A clear is for one mission only.
    static bool UpdateMissionProgress_ClearLevel(PlayerRecord.MissionData mission, MissionData row, MissionParam param, int count, ref int weighted)
    {
        param.Origins.Add((mission.UID, count));
        if (weighted <= 0) return false;
        Advance(mission, row, weighted, null);
        weighted = 0;
        return true;
    }

    /// Each clear counts as much as the streak is long.
    static bool UpdateMissionProgress_ClearLevelContinuously(PlayerRecord.MissionData mission, MissionData row, MissionParam param)
    {
        var streak = param.Inner.pureWinStreakCount;
        if (mission.IsAchieved() || streak <= 0) return false;
        param.Origins.Add((mission.UID, streak));
        if (param.Inner.GetPostMultiply() > 1) Log.Error("Protocol", "DON'T USE [WINNING STREAK] MISSION");
        if (param.Consumed.markedAsContinuouslyClear) return true;
        param.Consumed.markedAsContinuouslyClear = true;
        Advance(mission, row, streak, null);
        return true;
    }

    /// Whether the goal is reached now. What goes beyond it is left over.
    static bool Advance(PlayerRecord.MissionData mission, MissionData row, int amount, MissionParam? param)
    {
        mission.progress += amount;
        if (mission.progress < row.missionGoalCount) return false;
        if (param is not null) param.RemainingProgress += mission.progress - row.missionGoalCount;
        (mission.isAchieved, mission.progress) = (true, row.missionGoalCount);
        return true;
    }
}
