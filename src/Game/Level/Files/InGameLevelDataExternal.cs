namespace Fernwick;

/// Parts of a level that are copied into another one. Only the marked ones are.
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
