namespace Fernwick;

/// <summary>Parts of a level for copying them into another one. Only parts with a true flag, such as `has_boardData`, are copied.</summary>
public sealed class InGameLevelDataExternal
{
    public bool has_editorData, has_briefData, has_propertyData, has_boardData, has_boardCover2Data, has_firstSpawnData, has_afterClearData;

    public InGameLevelSubData_Editor? editorData;
    public InGameLevelSubData_Brief? briefData;
    public InGameLevelSubData_Property? propertyData;
    public InGameLevelSubData_Board? boardData;
    public InGameLevelSubData_Board? boardCover2Data;
    public InGameLevelSubData_Board? firstSpawnData;
    public InGameLevelSubData_Board? afterClearData;
}
