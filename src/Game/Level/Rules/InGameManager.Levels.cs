namespace Fernwick;

/// The data of the level in play. All worlds share it: nobody changes it.
public sealed partial class InGameManager
{
    public InGameLevelSubData_Brief LevelData_Brief { get; private set; } = new();
    public InGameLevelSubData_Property LevelData_Property { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_Board { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_BoardCover2 { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_Board_Spawn { get; private set; } = new();

    /// False when there is no such level.
    public bool Init(InGameStartInfo startInfo)
    {
        var (group, level) = (startInfo.fileLevelGroupID, startInfo.fileLevelID);
        if (LevelLoader.LoadBuildBriefData(group, level)?.briefData is not { } brief
            || LevelLoader.LoadBuildExceptBriefData(group, level) is not { } others)
        {
            Log.Error("Level", $"This level does not exist ({group}, {level})");
            return false;
        }
        SetLevelDatas(brief, others);
        return true;
    }

    /// A level that may be none of the game's own.
    internal void SetLevelDatas(InGameLevelData_Editor level) => SetLevelDatas(level.briefData!, level.MakeExceptBriefData());

    void SetLevelDatas(InGameLevelSubData_Brief brief, InGameLevelData_Build_ExceptBrief others)
    {
        LevelData_Brief = brief;
        LevelData_Property = others.propertyData;
        LevelData_Board = others.boardData;
        LevelData_BoardCover2 = others.boardCover2Data;
        LevelData_Board_Spawn = others.firstSpawnData;
    }
}
