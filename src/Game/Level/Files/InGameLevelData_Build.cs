namespace Fernwick;

/// A file of the level bundle. Its name is the number of the level.
public abstract class AInGameLevelData_Build
{
    public string name = "";
}

/// The part of a level that is needed before the level begins, such as for lists and for the popup before it.
public sealed class InGameLevelData_Build_Brief : AInGameLevelData_Build
{
    public InGameLevelSubData_Brief briefData = new();
}

/// The part of a level that is only needed to play it.
public sealed class InGameLevelData_Build_ExceptBrief : AInGameLevelData_Build
{
    public InGameLevelSubData_Property propertyData = new();
    public InGameLevelSubData_Board boardData = new();

    /// The second layer of covers, which appears when the first one is gone.
    public InGameLevelSubData_Board boardCover2Data = new();

    /// Elements that fall into each column first. The first one is in the lowest row, and each next one in the cell that `senderCoord` names.
    public InGameLevelSubData_Board firstSpawnData = new();
}
