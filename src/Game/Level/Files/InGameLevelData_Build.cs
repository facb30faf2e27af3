namespace Fernwick;

/// A file of the level bundle. Its name is the number of the level.
public abstract class AInGameLevelData_Build
{
    public string name = "";
}

/// The part of a level that lists and the screens before a level need.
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

    /// Elements that fall into each column first: a chain of cells that begins in the lowest row and goes on through their senders.
    public InGameLevelSubData_Board firstSpawnData = new();
}
