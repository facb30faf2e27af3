namespace Fernwick;

public sealed class TutorialData : ASingleIDData_Int
{
    /// <summary>Tells how `levelGroupID` and `level` count levels. These two are 0 if the tutorial belongs to no level.</summary>
    public LevelIDType levelIDType;
    public int levelGroupID;
    public int level;
    public bool checkPastLevel;

    /// <summary>Category of the levels after which the tutorial comes; 0 for any.</summary>
    [Dependency(DataManager.Key.LevelCategoryData, NoneValue = 0)] public int levelCategoryID;
    public TutorialConditionType conditionType;

    /// <summary>Names of the pages or popups that start the tutorial. Only used by the condition types `Page` and `Popup`.</summary>
    public string[] conditionValues = [];
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int prerequisiteID;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int afterTutorialID;
    public string behaviorTreePath = "";
    public TutorialCommonType commonType;
    public int[] highlightElementIDList = [];
    [StringDataID] public string buttonTextBoxContentsID = "";

    /// <summary>Distance of the text box from its usual place: to the right, then up.</summary>
    public float[] buttonTextBoxOffset = [];
    public string[] availableStateList = [];

    public Vector2 GetButtonTextBoxOffset() => new(buttonTextBoxOffset.ElementAtOrDefault(0), buttonTextBoxOffset.ElementAtOrDefault(1));

    /// <summary>Returns the level by the number that players see; 0 and 0 if players never meet it.</summary>
    public (int levelGroupID, int level) GetReleaseLevelInfo(DataManager dataManager)
    {
        if (levelIDType == LevelIDType.Release) return (levelGroupID, level);
        return dataManager.FindReleaseLevelDataByFileLevel(levelGroupID, level) is { } row ? (row.releaseGroup, row.releaseLevel) : default;
    }

    /// <summary>Returns the file of the level; 0 and 0 if there is none.</summary>
    public (int levelGroupID, int level) GetFileLevelInfo(DataManager dataManager)
    {
        if (levelIDType == LevelIDType.File) return (levelGroupID, level);
        return dataManager.GetReleaseLevelData(levelGroupID, level) is { } row ? (row.fileGroup, row.fileLevel) : default;
    }

    public override string CustomValidation(DataManager dataManager) =>
        string.Join('\n', new[] { CheckCondition(), CheckLevel(dataManager) }.Where(static fault => fault != ""));

    string CheckCondition()
    {
        var invalid = $"Invalid conditionValues. TutorialData ID : {ID}";
        if (conditionType is not (TutorialConditionType.Popup or TutorialConditionType.Page)) return conditionValues.Length == 0 ? "" : invalid;
        if (conditionValues.Length == 0) return invalid;
        var screens = conditionType == TutorialConditionType.Popup ? typeof(PopupID) : typeof(PageID);
        return Array.Find(conditionValues, value => !Enum.IsDefined(screens, value)) is { } unknown ? $"{invalid}, {screens.Name} : {unknown}" : "";
    }

    string CheckLevel(DataManager dataManager)
    {
        if (levelGroupID == 0 || level == 0) return "";
        if (levelIDType == LevelIDType.None) return $"Invalid LevelIDType. TutorialData ID : {ID}";
        var (group, number) = GetReleaseLevelInfo(dataManager);
        if (dataManager.GetReleaseLevelData(group, number) is null)
            return $"Not found ReleaseLevelData. Invalid levelGroupID, level. TutorialData ID : {ID}";
        return group == LevelGroup.ReleaseMain ? "" : $"Not main release group. TutorialData ID : {ID}";
    }
}
