namespace Fernwick;

/// <summary>Adds what was done in a level to the missions of one event.
/// Progress beyond the goal of a mission can count for the next one.</summary>
public sealed class MissionProgress(EndedLevel level, MissionRates rates, MissionAmounts amounts)
{
    /// <summary>Amount by which the finished missions were exceeded.</summary>
    public int Remaining { get; private set; }

    public static MissionProgress Of(EndedLevel level)
    {
        var rates = new MissionRates(level);
        return new(level, rates, new(rates, level.Played));
    }

    /// <summary>Adds what the level has brought for this mission. Returns true if `Remaining` counts for the next mission.</summary>
    public bool Advance(PlayerRecord.MissionData mission)
    {
        if (mission.GetRow() is not { } row || row.GetMissionTypeData() is not { } type) return false;
        return type.missionAchieveMethod switch
        {
            MissionAchieveMethod.DestroyElement =>
                AdvanceByElements(mission, row, type, amounts.destroyedElementDict, amounts.destroyedElementDict_weighted),
            MissionAchieveMethod.DestroyElementByPowerUp =>
                AdvanceByElements(mission, row, type, amounts.destroyedElementByPowerUpDict, amounts.destroyedElementByPowerUpDict_weighted),
            MissionAchieveMethod.GeneratePowerUp =>
                AdvanceByElements(mission, row, type, amounts.generatedPowerUpDict, amounts.generatedPowerUpDict_weighted),
            MissionAchieveMethod.Misc => AdvanceByLevel(mission, row, type.missionType),
            _ => false,
        };
    }

    bool AdvanceByElements(PlayerRecord.MissionData mission, MissionData row, MissionTypeData type, Dictionary<int, int> counts,
        Dictionary<int, int> weighted)
    {
        if (counts.Count == 0) return false;
        var (unweighted, isAchieved) = (0, false);
        foreach (var id in type.elementIDs)
        {
            if (!counts.TryGetValue(id, out var count)) continue;
            unweighted += count;
            if (weighted[id] <= 0) continue;
            if (Add(mission, row, weighted[id], true)) isAchieved = true;
            else weighted[id] = 0;
        }
        level.MissionOrigins.Add((mission.UID, unweighted));
        return isAchieved;
    }

    bool AdvanceByLevel(PlayerRecord.MissionData mission, MissionData row, MissionType type)
    {
        switch (type)
        {
            case MissionType.SaveMoveCount:
                level.MissionOrigins.Add((mission.UID, amounts.remainingMoveCount));
                if (amounts.remainingMoveCount_weighted <= 0) return false;
                if (!Add(mission, row, amounts.remainingMoveCount_weighted, true)) amounts.remainingMoveCount_weighted = 0;
                return true;
            case MissionType.ClearLevelAtFirstTry when level.LoseStreak == 0:
                return AdvanceByClear(mission, row, amounts.clearCountAtFirstTry, ref amounts.clearCountAtFirstTry_weighted);
            case MissionType.ClearLevelContinuously: return AdvanceByStreak(mission, row);
            case MissionType.ClearLevelNormal when rates.displayDifficultyType >= DisplayDifficultyType.Normal:
            case MissionType.ClearLevelHard when rates.displayDifficultyType >= DisplayDifficultyType.Hard:
            case MissionType.ClearLevelSuperHard when rates.displayDifficultyType >= DisplayDifficultyType.VeryHard:
                return AdvanceByClear(mission, row, amounts.clearCount, ref amounts.clearCount_weighted);
            default: return false;
        }
    }

    /// <summary>A win counts for one mission only.</summary>
    bool AdvanceByClear(PlayerRecord.MissionData mission, MissionData row, int count, ref int weighted)
    {
        level.MissionOrigins.Add((mission.UID, count));
        if (weighted <= 0) return false;
        Add(mission, row, weighted, true);
        weighted = 0;
        return true;
    }

    /// <summary>Adds the length of the winning streak.</summary>
    bool AdvanceByStreak(PlayerRecord.MissionData mission, MissionData row)
    {
        if (mission.IsAchieved() || level.WinStreak <= 0) return false;
        level.MissionOrigins.Add((mission.UID, level.WinStreak));
        if (rates.GetPostMultiply() > 1) Log.Error("Protocol", "DON'T USE [WINNING STREAK] MISSION");
        if (amounts.markedAsContinuouslyClear) return true;
        amounts.markedAsContinuouslyClear = true;
        Add(mission, row, level.WinStreak, false);
        return true;
    }

    /// <summary>Returns true if the goal is reached now. `leavesRest`: adds what is left over to `Remaining`.</summary>
    bool Add(PlayerRecord.MissionData mission, MissionData row, int amount, bool leavesRest)
    {
        mission.progress += amount;
        if (mission.progress < row.missionGoalCount) return false;
        if (leavesRest) Remaining += mission.progress - row.missionGoalCount;
        (mission.isAchieved, mission.progress) = (true, row.missionGoalCount);
        return true;
    }
}
