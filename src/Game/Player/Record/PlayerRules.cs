namespace Fernwick;

/// Rules about a player that many ask for: protocols of the record, screens of their copy of it.
public static class PlayerRules
{
    // ---- levels

    /// Levels that begin with a tutorial cost nothing.
    public static bool NotEnoughLifeForLevel(this PlayerView player, long utcTicks)
    {
        if (player.UseReleaseLevel && player.LevelGroupID != LevelGroup.MODIFIED && Global.Notes is { isOnTutorial: true }
            && DataManager.I.FindTutorialData(LevelIDType.Release, player.LevelGroupID, player.Level,
                TutorialConditionType.InGamePlayStart) is not null) return false;
        return LevelFare.Life.NotEnoughNow(player, utcTicks);
    }

    public static int GetWinStreakCountForData(this PlayerRecord record, int levelCategoryID) =>
        GetWinStreakCountForData(record.GetUserPlayData(levelCategoryID).winStreakCount, record.level);

    public static int GetWinStreakCountForData(this PlayerView player, int levelCategoryID) =>
        player.Record.GetWinStreakCountForData(levelCategoryID);

    /// All the wins in a row that a loss would end; none as long as they bring nothing.
    public static int GetStreakAtStake(this PlayerRecord record, int levelCategoryID) =>
        record.GetWinStreakCountForData(levelCategoryID) > 0 ? record.GetUserPlayData(levelCategoryID).winStreakCount : 0;

    public static int GetFileLevelGroupID(this PlayerRecord record) =>
        !record.useReleaseLevel ? record.levelGroupID
        : record.levelGroupID == LevelGroup.MODIFIED ? SpecialLevels.GetModifiedLevelGroupID(record.level, true)
        : LevelFiles.GetFileLevelGroupIDWithReleaseCheck(record.levelGroupID, record.level, true);

    public static int GetFileLevel(this PlayerRecord record) =>
        record.useReleaseLevel ? LevelFiles.GetFileLevelWithReleaseCheck(record.levelGroupID, record.level, true) : record.level;

    public static int GetFileLevelGroupID(this PlayerView player) =>
        LevelFiles.GetFileLevelGroupIDWithReleaseCheck(player.LevelGroupID, player.Level, true);
    public static int GetFileLevel(this PlayerView player) =>
        LevelFiles.GetFileLevelWithReleaseCheck(player.LevelGroupID, player.Level, true);

    // ---- skills

    /// In every group that has it. False when it was unlocked everywhere.
    public static bool UnlockSkill(this PlayerRecord record, int skillID)
    {
        var isNew = false;
        foreach (var group in DataManager.I.GetDatas<SkillGroupData>(DataManager.Key.SkillGroupData))
            if (group.skillIDs.Contains(skillID)) isNew |= (record.userSkillData ??= new()).AddUserSkillGroupData(group.ID).AddSkill(skillID);
        return isNew;
    }

    /// A streak counts from the level on that opens it, and only as far as it brings more.
    public static int GetWinStreakCountForData(int winStreakCount, int releaseLevel)
    {
        var most = DataManager.I.GetSortedWinStreakDataList().LastOrDefault()?.streak ?? 0;
        return Math.Clamp(Math.Min(winStreakCount, releaseLevel - DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)), 0, most);
    }
}
