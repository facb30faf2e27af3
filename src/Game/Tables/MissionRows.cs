namespace Fernwick;

public sealed class MissionData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.MissionTypeData)] public int missionTypeID;
    public MissionContentsType missionContentsType;
    public MissionDifficultyType difficulty;
    public int missionGoalCount;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// <summary>True if the mission may be drawn at random.</summary>
    public bool useForRandom = true;
    [StringDataID] public string descriptionID = "";
    public bool countInDescription;

    /// <summary>Returns the mission with this percentage of its count.
    /// If the text names no number, the mission asks for a single thing, and stays as it is.</summary>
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

    /// <summary>ID of the text that names the person with this wish, who also sends the letter of thanks. Empty if there is no letter.</summary>
    public string SenderID => GetRewardData()?.surplusSourceID ?? "";

    public MissionTypeData? GetMissionTypeData() => DataManager.I.GetMissionTypeData(missionTypeID);

    public Picture GetIcon() => Picture.Get(GetMissionTypeData()?.iconSpriteName ?? "icons/gift");
    public string GetDescription() =>
        countInDescription ? StringDataManager.I.GetString(descriptionID, missionGoalCount) : StringDataManager.I.GetString(descriptionID);
}

/// <summary>A kind of mission: the actions that it counts, and its icon.</summary>
public sealed class MissionTypeData : ASingleIDData_Int
{
    public MissionType missionType;
    public MissionAchieveMethod missionAchieveMethod;
    public MissionGroupType missionGroup;
    public int[] elementIDs = [];

    /// <summary>Path of the icon's picture.</summary>
    public string iconSpriteName = "";

    /// <summary>Words of the parade's visitors while their next wagon asks for this kind of mission.</summary>
    [StringDataID] public string paradeWordsID = "parade.desc";
}
