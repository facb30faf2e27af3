namespace Fernwick;

/// A level as its text says it. Packing takes from it what the game needs.
public sealed class InGameLevelData_Editor
{
    public InGameLevelSubData_Editor editorData = new();
    public InGameLevelSubData_Brief? briefData;
    public InGameLevelSubData_Property? propertyData;
    public InGameLevelSubData_Board? boardData;
    public InGameLevelSubData_Board? boardCover2Data;
    public InGameLevelSubData_Board? firstSpawnData;

    /// How the board looks once it is won, as its author sees it. Only they do.
    public InGameLevelSubData_Board? afterClearData;

    /// What only the level in play needs of it.
    public InGameLevelData_Build_ExceptBrief MakeExceptBriefData(string name = "") =>
        new() { name = name, propertyData = propertyData!, boardData = boardData!, boardCover2Data = boardCover2Data!,
            firstSpawnData = firstSpawnData! };

    /// Whether it is wanted, falls in, or lies anywhere.
    public bool ContainsElement(int elementID) =>
        briefData?.ContainsElement(elementID) is true || propertyData?.ContainsElement(elementID) is true
        || boardData?.ContainsElement(elementID) is true || boardCover2Data?.ContainsElement(elementID) is true
        || firstSpawnData?.ContainsElement(elementID) is true || afterClearData?.ContainsElement(elementID) is true;

    // ---- parts for other levels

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

    /// Takes over the parts that are handed on. The level stays the one that it was: it keeps its UID.
    public void FromInGameLevelDataExternal(InGameLevelDataExternal external)
    {
        if (external.has_editorData) editorData = external.editorData ?? editorData;
        if (external is { has_briefData: true, briefData: { } brief })
        {
            // The brief may still be another level's, too.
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

    /// Whether the level must not ship, and why.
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

/// What its author notes of a level. Nothing of it ships.
public sealed class InGameLevelSubData_Editor
{
    public string description = "";
    public InGameLevelDataStatus status;
    public List<string> tagList = [];

    /// The levels that it was made from.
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
