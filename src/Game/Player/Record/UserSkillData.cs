namespace Fernwick;

/// <summary>The skills that the player has unlocked.</summary>
public sealed class UserSkillData
{
    [Field(0)] public List<UserSkillGroupData> userSkillGroupDataList = [];

    /// <summary>True once old players have got the skills that the arena used to lend: see `AllStarArenaRules.KeepLentSkills`.</summary>
    [Field(1)] public bool hasKeptLentSkills;

    public bool HasSkill(int skillID) => userSkillGroupDataList.Exists(group => group.HasSkill(skillID));
    public bool HasSkillGroup(int groupID) => GetUserSkillGroupData(groupID) is not null;
    public UserSkillGroupData? GetUserSkillGroupData(int groupID) => userSkillGroupDataList.Find(group => group.ID == groupID);

    /// <summary>Returns the group, and adds it if it is missing.</summary>
    public UserSkillGroupData AddUserSkillGroupData(int groupID)
    {
        if (GetUserSkillGroupData(groupID) is { } group) return group;
        group = new(groupID);
        userSkillGroupDataList.Add(group);
        return group;
    }

    public sealed class UserSkillGroupData
    {
        [Field(0)] public int ID;
        [Field(1)] public int level;
        [Field(2)] public List<int> skillIDList = [];

        public UserSkillGroupData() { }
        public UserSkillGroupData(int groupID) => (ID, level) = (groupID, 1);

        public bool HasSkill(int skillID) => skillIDList.Contains(skillID);

        public bool AddSkill(int skillID)
        {
            if (HasSkill(skillID)) return false;
            skillIDList.Add(skillID);
            return true;
        }
    }
}
