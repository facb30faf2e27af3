using Fernwick;

namespace Game.Tests;

/// <summary>Progress that a won level brings for a mission.</summary>
public sealed class MissionProgressTests : IDisposable
{
    const int Red = 1, Line = 101, Goal = 10, FileLevel = 7;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { level = 40, nextMissionUID = 1 });

    public void Dispose() => _world.Dispose();

    PlayerRecord.MissionData Mission(MissionAchieveMethod method, MissionType type, int[]? elements = null)
    {
        _world.With(new MissionTypeData { ID = 1, missionAchieveMethod = method, missionType = type, elementIDs = elements ?? [] })
            .With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = Goal });
        return new() { UID = 1, ID = 5 };
    }

    EndedLevel Level(int lostTries = 0, DisplayDifficultyType difficulty = DisplayDifficultyType.Normal, int streak = 1, int rate = 1)
    {
        _world.With(new TryDifficultySequenceData { levelGroupID = 1, level = FileLevel, displayDifficultyType = difficulty });
        var played = new Protocol_EndInGame.RequestParam
        {
            success = true, applyContents = true, fileLevelGroupID = 1, fileLevel = FileLevel, remainingMoveCount = 4,
            destroyedElementIDs = [Red, Line], destroyedElementCounts = [3, 2],
            destroyedElementByPowerUpIDs = [Line], destroyedElementByPowerUpCounts = [1],
            generatedPowerUpIDs = [Line], generatedPowerUpCounts = [5],
        };
        return new(_world.Now, 40, played) { LoseStreak = lostTries, WinStreak = streak, RewardRate = rate };
    }

    [Theory]
    [InlineData(MissionType.ClearLevelAtFirstTry, 0, DisplayDifficultyType.Normal, 1)]
    [InlineData(MissionType.ClearLevelAtFirstTry, 1, DisplayDifficultyType.Normal, 0)]
    [InlineData(MissionType.ClearLevelAtFirstTry, 0, DisplayDifficultyType.VeryHard, 1)]
    [InlineData(MissionType.ClearLevelNormal, 3, DisplayDifficultyType.Normal, 1)]
    [InlineData(MissionType.ClearLevelNormal, 0, DisplayDifficultyType.VeryHard, 1)]
    [InlineData(MissionType.ClearLevelHard, 0, DisplayDifficultyType.Normal, 0)]
    [InlineData(MissionType.ClearLevelHard, 2, DisplayDifficultyType.Hard, 1)]
    [InlineData(MissionType.ClearLevelHard, 0, DisplayDifficultyType.VeryHard, 1)]
    [InlineData(MissionType.ClearLevelSuperHard, 0, DisplayDifficultyType.Hard, 0)]
    [InlineData(MissionType.ClearLevelSuperHard, 0, DisplayDifficultyType.VeryHard, 1)]
    [InlineData(MissionType.ClearLevelContinuously, 0, DisplayDifficultyType.Normal, 3)]
    [InlineData(MissionType.SaveMoveCount, 2, DisplayDifficultyType.Hard, 4)]
    public void A_win_counts_by_its_lost_tries_and_the_difficulty(MissionType type, int lostTries, DisplayDifficultyType difficulty,
        int counted)
    {
        var mission = Mission(MissionAchieveMethod.Misc, type);
        MissionProgress.Of(Level(lostTries, difficulty, streak: 3)).Advance(mission);
        Assert.Equal(counted, mission.progress);
    }

    [Fact]
    public void A_win_counts_for_one_mission_of_a_chain()
    {
        var (first, next) = (Mission(MissionAchieveMethod.Misc, MissionType.ClearLevelNormal), new PlayerRecord.MissionData { UID = 2, ID = 5 });
        var progress = MissionProgress.Of(Level());
        progress.Advance(first);
        progress.Advance(next);
        Assert.Equal((1, 0), (first.progress, next.progress));
    }

    [Theory]
    [InlineData(MissionAchieveMethod.DestroyElement, 5)]
    [InlineData(MissionAchieveMethod.DestroyElementByPowerUp, 1)]
    [InlineData(MissionAchieveMethod.GeneratePowerUp, 5)]
    [InlineData(MissionAchieveMethod.Word, 0)]
    public void Cleared_and_made_pieces_count_for_missions_of_their_kind(MissionAchieveMethod method, int counted)
    {
        var mission = Mission(method, MissionType.None, [Red, Line]);
        MissionProgress.Of(Level()).Advance(mission);
        Assert.Equal(counted, mission.progress);
    }

    [Theory]
    [InlineData(MissionType.ClearLevelNormal, 2)]
    [InlineData(MissionType.SaveMoveCount, 11)]
    public void Progress_that_a_mission_does_not_need_is_left_for_the_next_one(MissionType type, int left)
    {
        var mission = Mission(MissionAchieveMethod.Misc, type);
        mission.progress = 9;
        var progress = MissionProgress.Of(Level(rate: 3));
        progress.Advance(mission);
        Assert.Equal((true, Goal, left), (mission.IsAchieved(), mission.progress, progress.Remaining));
    }
}
