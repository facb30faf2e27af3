namespace Fernwick;

/// <summary>Rules about a player, for protocols (`PlayerRecord`) and for screens (`PlayerView`).</summary>
public static class PlayerRules
{
    // ---- levels

    /// <summary>Returns whether the player has no life for the next main level. Levels that begin with a tutorial need none.</summary>
    public static bool NotEnoughLifeForLevel(this PlayerView player, long utcTicks)
    {
        if (player.UseReleaseLevel && player.LevelGroupID != LevelGroup.Modified && Global.Notes is { isOnTutorial: true }
            && DataManager.I.FindTutorialData(LevelIDType.Release, player.LevelGroupID, player.Level,
                TutorialConditionType.InGamePlayStart) is not null) return false;
        return LevelFare.Life.NotEnoughNow(player, utcTicks);
    }

    public static int GetWinStreakCountForData(this PlayerRecord record, int levelCategoryID) =>
        GetWinStreakCountForData(record.GetUserPlayData(levelCategoryID).winStreakCount, record.level);

    public static int GetWinStreakCountForData(this PlayerView player, int levelCategoryID) =>
        player.Record.GetWinStreakCountForData(levelCategoryID);

    /// <summary>Returns how many wins in a row a loss would end; 0 while a streak brings nothing, and at the carnival and in the arena,
    /// which have none.</summary>
    public static int GetStreakAtStake(this PlayerRecord record, int levelCategoryID) =>
        DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true } && record.GetWinStreakCountForData(levelCategoryID) > 0
            ? record.GetUserPlayData(levelCategoryID).winStreakCount : 0;

    public static int GetFileLevelGroupID(this PlayerRecord record) =>
        !record.useReleaseLevel ? record.levelGroupID
        : record.levelGroupID == LevelGroup.Modified ? SpecialLevels.GetModifiedLevelGroupID(record.level, true)
        : LevelFiles.GetFileLevelGroupIDWithReleaseCheck(record.levelGroupID, record.level, true);

    public static int GetFileLevel(this PlayerRecord record) =>
        record.useReleaseLevel ? LevelFiles.GetFileLevelWithReleaseCheck(record.levelGroupID, record.level, true) : record.level;

    public static int GetFileLevelGroupID(this PlayerView player) =>
        LevelFiles.GetFileLevelGroupIDWithReleaseCheck(player.LevelGroupID, player.Level, true);
    public static int GetFileLevel(this PlayerView player) =>
        LevelFiles.GetFileLevelWithReleaseCheck(player.LevelGroupID, player.Level, true);

    // ---- skills

    /// <summary>Unlocks the skill in every group that has it. Returns false if it was unlocked already.</summary>
    public static bool UnlockSkill(this PlayerRecord record, int skillID)
    {
        var isNew = false;
        foreach (var group in DataManager.I.GetDatas<SkillGroupData>())
            if (group.skillIDs.Contains(skillID)) isNew |= (record.userSkillData ??= new()).AddUserSkillGroupData(group.ID).AddSkill(skillID);
        return isNew;
    }

    /// <summary>Returns the part of a winning streak that counts: wins from the level on that opens streaks,
    /// up to the longest streak with a reward.</summary>
    public static int GetWinStreakCountForData(int winStreakCount, int releaseLevel)
    {
        var most = DataManager.I.GetSortedWinStreakDataList().LastOrDefault()?.streak ?? 0;
        return Math.Clamp(Math.Min(winStreakCount, releaseLevel - DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)), 0, most);
    }
}
