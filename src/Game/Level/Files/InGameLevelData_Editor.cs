namespace Fernwick;

/// <summary>A level with everything that its text contains. A packed level has only the parts that the game needs.</summary>
public sealed class InGameLevelData_Editor
{
    public InGameLevelSubData_Editor editorData = new();
    public InGameLevelSubData_Brief? briefData;
    public InGameLevelSubData_Property? propertyData;
    public InGameLevelSubData_Board? boardData;
    public InGameLevelSubData_Board? boardCover2Data;
    public InGameLevelSubData_Board? firstSpawnData;

    /// <summary>The board as it should look after a win. Only for the author of the level.</summary>
    public InGameLevelSubData_Board? afterClearData;

    /// <summary>Returns the part that is only needed to play the level.</summary>
    public InGameLevelData_Build_ExceptBrief MakeExceptBriefData(string name = "") =>
        new() { name = name, propertyData = propertyData!, boardData = boardData!, boardCover2Data = boardCover2Data!,
            firstSpawnData = firstSpawnData! };

    /// <summary>Returns true if the element is a goal of the level, can spawn, or lies on any of the level's boards.</summary>
    public bool ContainsElement(int elementID) =>
        briefData?.ContainsElement(elementID) is true || propertyData?.ContainsElement(elementID) is true
        || boardData?.ContainsElement(elementID) is true || boardCover2Data?.ContainsElement(elementID) is true
        || firstSpawnData?.ContainsElement(elementID) is true || afterClearData?.ContainsElement(elementID) is true;

    // ---- copying parts into other levels

    public InGameLevelDataExternal ToInGameLevelDataExternal() => new()
    {
        has_editorData = true, editorData = editorData,
        has_briefData = true, briefData = briefData,
        has_propertyData = true, propertyData = propertyData,
        has_boardData = true, boardData = boardData,
        has_boardCover2Data = true, boardCover2Data = boardCover2Data,
        has_firstSpawnData = true, firstSpawnData = firstSpawnData,
        has_afterClearData = true, afterClearData = afterClearData,
    };

    /// <summary>Copies the parts with a true flag into this level, which keeps its own UID.</summary>
    public void FromInGameLevelDataExternal(InGameLevelDataExternal external)
    {
        if (external.has_editorData) editorData = external.editorData ?? editorData;
        if (external is { has_briefData: true, briefData: { } brief })
        {
            // Clone the brief: the other level may still use it.
            var uid = briefData?.UID;
            briefData = brief.Clone();
            if (!string.IsNullOrEmpty(uid)) briefData.UID = uid;
        }
        if (external.has_propertyData) propertyData = external.propertyData ?? propertyData;
        if (external.has_boardData) boardData = external.boardData ?? boardData;
        if (external.has_boardCover2Data) boardCover2Data = external.boardCover2Data ?? boardCover2Data;
        if (external.has_firstSpawnData) firstSpawnData = external.firstSpawnData ?? firstSpawnData;
        if (external.has_afterClearData) afterClearData = external.afterClearData ?? afterClearData;
    }

    /// <summary>Returns true if the level must not be shipped, with the reason.</summary>
    public bool IsInvalidLevel(out string? errorMsg)
    {
        errorMsg = null;
        if (editorData.status != InGameLevelDataStatus.None) errorMsg = $"Status : {editorData.status}";
        else if (briefData?.goalDataList?.Count > InGameLevelSubData_Brief.MaxGoals)
            errorMsg = $"Too many goalDataList. Count : {briefData.goalDataList.Count}";
        else if (boardData is not null && firstSpawnData?.HasElementInInvalidX(boardData.MakeInvalidX()) is true)
            errorMsg = "FirstSpawnData has element in invalid X";
        return errorMsg is not null;
    }
}

/// <summary>Notes of the author about a level. They are never shipped.</summary>
public sealed class InGameLevelSubData_Editor
{
    public string description = "";
    public InGameLevelDataStatus status;
    public List<string> tagList = [];

    /// <summary>The levels that this one was copied from.</summary>
    public List<LevelCopyHistoryData> levelCopyHistoryDataList = [];

    public LevelCopyHistoryData AddLevelCopyHistoryData(int fileLevelGroupID, int fileLevel)
    {
        var copy = new LevelCopyHistoryData { fileLevelGroupID = fileLevelGroupID, fileLevel = fileLevel, addedTicks = DateTime.UtcNow.Ticks };
        levelCopyHistoryDataList.Add(copy);
        return copy;
    }

    public sealed class LevelCopyHistoryData
    {
        public int fileLevelGroupID;
        public int fileLevel;
        public long addedTicks;
    }
}
