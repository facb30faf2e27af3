namespace Fernwick;

public sealed class MissionData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.MissionTypeData)] public int missionTypeID;
    public MissionContentsType missionContentsType;
    public MissionDifficultyType difficulty;
    public int missionGoalCount;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// It may be drawn by lot.
    public bool useForRandom = true;
    [StringDataID] public string descriptionID = "";
    public bool countInDescription;

    /// It may ask for more, or for less. Where its text names no number, one thing is wanted, and stays one.
    public MissionData WithSize(int percent)
    {
        if (percent is 0 or 100 || !countInDescription) return this;
        var sized = (MissionData)MemberwiseClone();
        sized.missionGoalCount = Math.Max(1, Round(missionGoalCount * percent / 100.0));
        return sized;
    }

    static int Round(double count)
    {
        var step = count switch { < 20 => 1, < 100 => 5, < 1000 => 10, _ => 100 };
        return (int)Math.Round(count / step) * step;
    }

    public GameRewardData? GetRewardData() => DataManager.I.GetRewardData(rewardID);

    /// Says whose wish it is, as the letter of thanks does. Empty when nobody writes.
    public string SenderID => GetRewardData()?.surplusSourceID ?? "";

    public MissionTypeData? GetMissionTypeData() => DataManager.I.GetMissionTypeData(missionTypeID);

    public Picture GetIcon() => Picture.Get(GetMissionTypeData()?.iconSpriteName ?? "icons/gift");
    public string GetDescription() =>
        countInDescription ? StringDataManager.I.GetString(descriptionID, missionGoalCount) : StringDataManager.I.GetString(descriptionID);
}

/// What a mission counts.
public sealed class MissionTypeData : ASingleIDData_Int
{
    public MissionType missionType;
    public MissionAchieveMethod missionAchieveMethod;
    public MissionGroupType missionGroup;
    public int[] elementIDs = [];

    /// The path of a picture.
    public string iconSpriteName = "";

    /// What those who walk along in the parade say when their next wagon wants it.
    [StringDataID] public string paradeWordsID = "parade.desc";
}
