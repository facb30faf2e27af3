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

    /// What only the level in play needs of it.
    public InGameLevelData_Build_ExceptBrief MakeExceptBriefData(string name = "") =>
        new() { name = name, propertyData = propertyData!, boardData = boardData!, boardCover2Data = boardCover2Data!,
            firstSpawnData = firstSpawnData! };

    /// Whether it is wanted, falls in, or lies anywhere.
    public bool ContainsElement(int elementID) =>
        briefData?.ContainsElement(elementID) is true || propertyData?.ContainsElement(elementID) is true
        || boardData?.ContainsElement(elementID) is true || boardCover2Data?.ContainsElement(elementID) is true
        || firstSpawnData?.ContainsElement(elementID) is true;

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
}
