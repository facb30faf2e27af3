namespace Fernwick;

/// <summary>The data of the level in play. All worlds share it: never change it.</summary>
public sealed partial class InGameManager
{
    public InGameLevelSubData_Brief LevelData_Brief { get; private set; } = new();
    public InGameLevelSubData_Property LevelData_Property { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_Board { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_BoardCover2 { get; private set; } = new();
    public InGameLevelSubData_Board LevelData_Board_Spawn { get; private set; } = new();

    /// <summary>Loads the data of the level. Returns false if it doesn't exist.</summary>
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

    /// <summary>Sets the data of any level, even if the level is not part of the game.</summary>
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
