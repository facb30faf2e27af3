namespace Fernwick;

/// <summary>A name for an invented competitor.</summary>
public sealed class MultiPlayFakeUserData : ASingleIDData_Int
{
    public string nickName = "";
}

/// <summary>A word that names must not contain.</summary>
public sealed class BadWordData : ASingleIDData_Int
{
    public string word = "";

    /// <summary>True if the word is only forbidden as a whole word: longer words may contain it.</summary>
    public bool isWhole;
}
