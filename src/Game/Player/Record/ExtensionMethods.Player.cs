namespace Fernwick;

/// Rules about a player that many ask for: protocols of the record, screens of their copy of it.
public static partial class ExtensionMethods
{
    // ---- levels

    /// Levels that begin with a tutorial cost nothing.
    public static bool NotEnoughLifeForLevel(this ServerUserInfo player, long utcTicks)
    {
        if (player.UseReleaseLevel && player.LevelGroupID != Common.LEVEL_GROUPID_MODIFIED && Global.UserInfo is { isOnTutorial: true }
            && DataManager.I.FindTutorialData(LevelIDType.Release, player.LevelGroupID, player.Level,
                TutorialConditionType.InGamePlayStart) is not null) return false;
        return player.NotEnoughLife(utcTicks);
    }

    public static int GetWinStreakCountForData(this ServerUserData record, int levelCategoryID) =>
        MainAssetCommon.GetWinStreakCountForData(record.GetWinStreakCount(levelCategoryID), record.level);

    public static int GetWinStreakCountForData(this ServerUserInfo player, int levelCategoryID) =>
        player.Record.GetWinStreakCountForData(levelCategoryID);

    public static int GetFileLevelGroupID(this ServerUserData record) =>
        !record.useReleaseLevel ? record.levelGroupID
        : record.levelGroupID == Common.LEVEL_GROUPID_MODIFIED ? MainAssetCommon.GetModifiedLevelGroupID(record.level, true)
        : MainAssetCommon.GetFileLevelGroupIDWithReleaseCheck(record.levelGroupID, record.level, true);

    public static int GetFileLevel(this ServerUserData record) =>
        record.useReleaseLevel ? MainAssetCommon.GetFileLevelWithReleaseCheck(record.levelGroupID, record.level, true) : record.level;

    public static int GetFileLevelGroupID(this ServerUserInfo player) =>
        MainAssetCommon.GetFileLevelGroupIDWithReleaseCheck(player.LevelGroupID, player.Level, true);
    public static int GetFileLevel(this ServerUserInfo player) =>
        MainAssetCommon.GetFileLevelWithReleaseCheck(player.LevelGroupID, player.Level, true);

    // ---- skills

    /// In every group that has it. False when it was unlocked everywhere.
    public static bool UnlockSkill(this ServerUserData record, int skillID)
    {
        var isNew = false;
        foreach (var group in DataManager.I.GetDatas<SkillGroupData>(DataManager.Key.SkillGroupData))
            if (group.skillIDs.Contains(skillID)) isNew |= (record.userSkillData ??= new()).AddUserSkillGroupData(group.ID).AddSkill(skillID);
        return isNew;
    }
}
