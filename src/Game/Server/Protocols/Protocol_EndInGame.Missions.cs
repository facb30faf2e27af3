/*
 * Offers the amounts of a finished level to the single quest, the bingo, the basic mission and the
 * content events, in that order. Each of them gets amounts of its own, so what one uses up is not
 * missing for another; only the missions of one event share a set. UpdateMissionProgress picks the
 * way of counting from the mission's type, and Advance alone changes a mission's progress. The
 * weighted amounts drive progress and are set to 0 once used, while the raw ones go into the
 * answer's list.
 */
namespace Fernwick;

/// Won levels bring the player's missions forward. Their answer is whether one was reached.
public sealed partial class Protocol_EndInGame
{
    /// <summary>
    /// The winning streak comes from the record and so includes this level, while the losses are
    /// handed in as they stood before it. When IsAbusingState holds, only the basic mission moves
    /// on.
    /// </summary>
    static void UpdateMissions(RequestParam own, ResponseParam response, ServerUserData record, int oldLoseStreakCount)
    {
        var inner = new MissionInnerDataParam
        {
            displayDifficultyType = DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel)?.displayDifficultyType ?? DisplayDifficultyType.Normal,
            hotTimeMultiply = response.rewardRate, levelDifficultyRewardRate = response.difficultyBonusRate,
            pureWinStreakCount = record.GetWinStreakCount(own.levelCategoryID), loseStreakCount = oldLoseStreakCount,
        };
        var (obtained, isSetBack) = (response.missionOriginObtainedInfoList, record.IsAbusingState());
        if (!isSetBack && record.IsOpenContents(ContentsOpenType.SingleQuest)) UpdateSingleQuestProgress(Fill(new(), own, inner), inner, record, obtained);
        if (!isSetBack && record.IsOpenContents(ContentsOpenType.Bingo)) UpdateBingoMissionProgress(Fill(new(), own, inner), inner, record, obtained);
        if (record.IsOpenContents(ContentsOpenType.BasicMission)) UpdateBasicMissionProgress(own, inner, record, obtained);
        if (!isSetBack) UpdateContentEvent(own, inner, record, obtained);
    }

    /// <summary>
    /// Returns the object it was given, whose class decides the weighing: a
    /// ConsumedBasicMissionParam adds the moves left, the base class does not.
    /// </summary>
    static ConsumedMissionParam Fill(ConsumedMissionParam amounts, RequestParam own, MissionInnerDataParam inner)
    {
        amounts.SetConsumedMissionParam(inner, own);
        return amounts;
    }

    static void UpdateSingleQuestProgress(ConsumedMissionParam amounts, MissionInnerDataParam inner, ServerUserData record, List<(uint, int)> obtained)
    {
        // A UID of 0 or a reward already taken leaves the quest out.
        if (record.singleQuest is { isRewarded: false, UID: not 0 } quest) UpdateMissionProgress(amounts, inner, quest, obtained, out _);
    }

    static void UpdateBingoMissionProgress(ConsumedMissionParam amounts, MissionInnerDataParam inner, ServerUserData record, List<(uint, int)> obtained)
    {
        if (record.bingoMissionData is not { } bingo) return;
        // Only the mission at the coordinate being played moves on; the other fields of the board
        // stay as they are.
        foreach (var mission in bingo.missionDataList ?? []) if (mission.coord == bingo.playingMissionCoord) UpdateMissionProgress(amounts, inner, mission, obtained, out _);
    }

    /// What is more than enough waits for the next mission of the week.
    static void UpdateBasicMissionProgress(RequestParam own, MissionInnerDataParam inner, ServerUserData record, List<(uint, int)> obtained)
    {
        if (record.basicMissionData is not { currentMissionData: { UID: not 0 } mission, currentSequence: >= 0 } basic || DataManager.I.GetBasicMissionData(basic.ID) is not { } row) return;
        // A copy, because the content events use the same object afterwards and would otherwise be
        // multiplied by the basic mission's weight. Three moves left at a weight of 2 add 6: with
        // 4 elements, a count weight of 1 and a doubled reward, the target counts (4 + 6) * 2 =
        // 20.
        inner = inner.Clone();
        (inner.missionCountMultiply, inner.weightedRemainingMoveCount) = (row.missionCountWeight, own.remainingMoveCount * row.moveCountWeight);
        // Must run before Fill, which reads these arrays. The new entries stay in the request for
        // the content events, where they move nothing forward, since a count of 0 weighs 0 without
        // the added moves.
        if (own.remainingMoveCount > 0) AddTargets(own, DataManager.I.GetMissionData(mission.ID)?.GetMissionTypeData()?.elementIDs ?? []);
        if (UpdateMissionProgress(Fill(new ConsumedBasicMissionParam(), own, inner), inner, mission, obtained, out var rest)) basic.remainingProgress += rest;
    }

    /// The moves left count for targets too that the level did not touch.
    static void AddTargets(RequestParam own, int[] targets)
    {
        // An element goes into both element lists, as the way the mission counts is not looked at
        // here. The mission later reads only one of them.
        foreach (var id in targets)
        {
            if (Common.IsPowerUpID(id)) Add(ref own.generatedPowerUpIDs, ref own.generatedPowerUpCounts, id);
            else
            {
                Add(ref own.destroyedElementIDs, ref own.destroyedElementCounts, id);
                Add(ref own.destroyedElementByPowerUpIDs, ref own.destroyedElementByPowerUpCounts, id);
            }
        }

        static void Add(ref int[]? ids, ref int[]? counts, int id)
        {
            // Leaves an ID that is already there alone, since Fill adds the moves to its count.
            // Otherwise new arrays with a count of 0 take the place of the old ones, null being
            // treated as empty.
            if (ids?.Contains(id) is not true) (ids, counts) = ([.. ids ?? [], id], [.. counts ?? [], 0]);
        }
    }

    static void UpdateContentEvent(RequestParam own, MissionInnerDataParam inner, ServerUserData record, List<(uint, int)> obtained)
    {
        if (ContentsEventManager.I is not { } events) return;
        // Events that were not last shown get nothing. Each of the others is filled afresh, so
        // events running side by side do not take from one another.
        foreach (var contentEvent in record.contentEventDataList ?? [])
            if (events.lastShownContentEventIDSet.Contains(contentEvent.GetID())) UpdateContentEventQuestProgress(Fill(new(), own, inner), inner, contentEvent, obtained);
    }

    /// A mission that this level completes hands its amounts on to the next one.
    static void UpdateContentEventQuestProgress(ConsumedMissionParam amounts, MissionInnerDataParam inner, ServerUserData.ContentEventData contentEvent, List<(uint, int)> obtained)
    {
        // The order of the list is the order of the missions. The first one still open takes the
        // amounts, and the loop goes on only if that completes it. A mission without data stays
        // open and so ends the loop as well.
        foreach (var mission in contentEvent.missionDataList)
        {
            if (mission.IsAchieved()) continue;
            UpdateMissionProgress(amounts, inner, mission, obtained, out _);
            if (!mission.IsAchieved()) return;
        }
    }

    // ---- one mission

    static bool UpdateMissionProgress(ConsumedMissionParam amounts, MissionInnerDataParam inner, ServerUserData.MissionData mission, List<(uint, int)> obtained, out int rest)
    {
        // The caller reads this even after a failure, so it is 0 unless Advance adds to it.
        rest = 0;
        if (DataManager.I.GetMissionData(mission.ID) is not { } row || row.GetMissionTypeData() is not { } type)
        {
            Log.Error("Protocol", $"Not found MissionData. ID : {mission.ID}");
            return false;
        }
        return type.missionAchieveMethod switch
        {
            MissionAchieveMethod.DestroyElement => CountElements(amounts.destroyedElementDict, amounts.destroyedElementDict_weighted, type, mission, row, obtained, ref rest),
            MissionAchieveMethod.DestroyElementByPowerUp => CountElements(amounts.destroyedElementByPowerUpDict, amounts.destroyedElementByPowerUpDict_weighted, type, mission, row, obtained, ref rest),
            MissionAchieveMethod.GeneratePowerUp => CountElements(amounts.generatedPowerUpDict, amounts.generatedPowerUpDict_weighted, type, mission, row, obtained, ref rest),
            MissionAchieveMethod.Misc => UpdateMissionProgress_Misc(amounts, inner, type.missionType, mission, row, obtained, ref rest),
            _ => false,
        };
    }

    /// What completes a mission stays for the next one of the row.
    static bool CountElements(Dictionary<int, int> counts, Dictionary<int, int> weighted, MissionTypeData type, ServerUserData.MissionData mission, MissionData row, List<(uint, int)> obtained, ref int rest)
    {
        // With nothing in the dictionary the answer gets no entry for this mission. With other
        // elements only, it gets one with 0.
        if (counts.Count == 0) return false;
        var (raw, isReached) = (0, false);
        foreach (var id in type.elementIDs)
        {
            if (!counts.TryGetValue(id, out var count)) continue;
            // Counted before the check on the weight, so the answer shows what the level brought
            // even where an earlier mission has used it up.
            raw += count;
            if (weighted[id] <= 0) continue;
            // An amount that falls short is spent, while one that reaches the goal stays whole. If
            // a mission at 7 of 10 gets 5, it is complete, and the next mission of the row gets 5
            // again, not the 2 left over.
            if (Advance(mission, row, weighted[id], ref rest)) isReached = true;
            else weighted[id] = 0;
        }
        obtained.Add((mission.UID, raw));
        return isReached;
    }

    /// <summary>
    /// Unlike in CountElements, true here means that the amount was used, not that the goal was
    /// reached. Callers that need to know for certain ask the mission itself.
    /// </summary>
    static bool UpdateMissionProgress_Misc(ConsumedMissionParam amounts, MissionInnerDataParam inner, MissionType type, ServerUserData.MissionData mission, MissionData row, List<(uint, int)> obtained, ref int rest)
    {
        switch (type)
        {
            case MissionType.SaveMoveCount:
                obtained.Add((mission.UID, amounts.remainingMoveCount));
                if (amounts.remainingMoveCount_weighted <= 0) return false;
                // Moves that do not complete the mission are spent; moves that do stay for the
                // next one.
                if (!Advance(mission, row, amounts.remainingMoveCount_weighted, ref rest)) amounts.remainingMoveCount_weighted = 0;
                return true;
            case MissionType.ClearLevelAtFirstTry:
                // The order matters: after a loss CountClear is not called, so the answer gets no
                // entry for the mission.
                return inner.loseStreakCount == 0 && CountClear(ref amounts.clearCountAtFirstTry_weighted, amounts.clearCountAtFirstTry, mission, row, obtained);
            case MissionType.ClearLevelContinuously:
                return UpdateMissionProgress_ClearLevelContinuously(amounts, inner, mission, row, obtained);
            case MissionType.ClearLevelNormal or MissionType.ClearLevelHard or MissionType.ClearLevelSuperHard:
                // Steps up the difficulties by the distance from ClearLevelNormal, so both enums
                // must keep the same order without gaps. A harder level also satisfies an easier
                // mission: a super hard one counts for all three types.
                var easiest = DisplayDifficultyType.Normal + (type - MissionType.ClearLevelNormal);
                return inner.displayDifficultyType >= easiest && CountClear(ref amounts.clearCount_weighted, amounts.clearCount, mission, row, obtained);
            default:
                return false;
        }
    }

    /// Only one mission of a row takes the clear.
    static bool CountClear(ref int weighted, int count, ServerUserData.MissionData mission, MissionData row, List<(uint, int)> obtained)
    {
        // A level that was not won is entered here with 0 and then stops at the check below.
        obtained.Add((mission.UID, count));
        if (weighted <= 0) return false;
        var lost = 0;
        // A clear is used up whether or not it completes the mission. What goes beyond the goal
        // ends in a local variable and does not reach the caller's rest.
        Advance(mission, row, weighted, ref lost);
        weighted = 0;
        return true;
    }

    /// Grows by the length of the streak, not by one.
    static bool UpdateMissionProgress_ClearLevelContinuously(ConsumedMissionParam amounts, MissionInnerDataParam inner, ServerUserData.MissionData mission, MissionData row, List<(uint, int)> obtained)
    {
        if (mission.IsAchieved() || inner.pureWinStreakCount <= 0) return false;
        obtained.Add((mission.UID, inner.pureWinStreakCount));
        // Only a log entry: the streak is added below without the multipliers.
        if (inner.GetPostMultiply() > 1) Log.Error("Protocol", "DON'T USE [WINNING STREAK] MISSION");
        var lost = 0;
        // The mark lets one mission per set of amounts grow. A third win in a row adds 3, so a
        // mission at 3 rises to 6, or to its goal if that is lower.
        if (!amounts.markedAsContinuouslyClear) Advance(mission, row, inner.pureWinStreakCount, ref lost);
        // Sets the mark and returns true in one step, also for a later mission that did not grow.
        return amounts.markedAsContinuouslyClear = true;
    }

    /// Whether the goal is reached. What goes beyond it is added to the rest.
    static bool Advance(ServerUserData.MissionData mission, MissionData row, int amount, ref int rest)
    {
        // With a goal of 10, 7 plus 5 gives 12: 10 is stored and the rest grows by 2. A further 4
        // from a second target then goes to the rest entirely, making it 6.
        var progress = Stocks.Sum(mission.progress, amount);
        mission.progress = Math.Min(progress, row.missionGoalCount);
        // Exactly meeting the goal completes the mission and adds 0 to the rest.
        if (progress < row.missionGoalCount) return false;
        mission.isAchieved = true;
        rest = Stocks.Sum(rest, progress - row.missionGoalCount);
        return true;
    }
}
