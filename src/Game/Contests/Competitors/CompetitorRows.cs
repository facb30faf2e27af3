namespace Fernwick;

/// A name for an invented competitor.
public sealed class MultiPlayFakeUserData : ASingleIDData_Int
{
    public string nickName = "";
}

/// A word that names must not contain.
public sealed class BadWordData : ASingleIDData_Int
{
    public string word = "";

    /// True if the word is only forbidden as a whole word: longer words may contain it.
    public bool isWhole;
}
