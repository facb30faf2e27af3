namespace Fernwick;

/// A file of the level bundle. Its name is the number of the level.
public abstract class AInGameLevelData_Build
{
    public string name = "";
}

/// What lists of levels and the screens before a level need of it.
public sealed class InGameLevelData_Build_Brief : AInGameLevelData_Build
{
    public InGameLevelSubData_Brief briefData = new();
}

/// What only the level in play needs.
public sealed class InGameLevelData_Build_ExceptBrief : AInGameLevelData_Build
{
    public InGameLevelSubData_Property propertyData = new();
    public InGameLevelSubData_Board boardData = new();

    /// The second layer of covers.
    public InGameLevelSubData_Board boardCover2Data = new();

    /// What falls into each column first: a chain of cells that begins in the lowest row and goes on through their senders.
    public InGameLevelSubData_Board firstSpawnData = new();
}
