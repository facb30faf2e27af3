namespace Fernwick;

/// <summary>A file of the level bundle. Its name is the number of the level.</summary>
public abstract class AInGameLevelData_Build
{
    public string name = "";
}

/// <summary>The part of a level that is needed before the level begins, such as for lists and for the popup before it.</summary>
public sealed class InGameLevelData_Build_Brief : AInGameLevelData_Build
{
    public InGameLevelSubData_Brief briefData = new();
}

/// <summary>The part of a level that is only needed to play it.</summary>
public sealed class InGameLevelData_Build_ExceptBrief : AInGameLevelData_Build
{
    public InGameLevelSubData_Property propertyData = new();
    public InGameLevelSubData_Board boardData = new();

    /// <summary>The second layer of covers, which appears when the first one is gone.</summary>
    public InGameLevelSubData_Board boardCover2Data = new();

    /// <summary>Elements that fall into each column first. The first one is in the lowest row,
    /// and each next one in the cell that `senderCoord` names.</summary>
    public InGameLevelSubData_Board firstSpawnData = new();
}
