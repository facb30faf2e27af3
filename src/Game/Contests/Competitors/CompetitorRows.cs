namespace Fernwick;

/// A name for an invented competitor.
public sealed class MultiPlayFakeUserData : ASingleIDData_Int
{
    public string nickName = "";
}

/// Not in a name, please.
public sealed class BadWordData : ASingleIDData_Int
{
    public string word = "";

    /// Other words may hold it.
    public bool isWhole;
}
