namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>`paradeWinCount`: levels won during this parade. `lastParadeWinCount`: levels won during the parade before. They are counted even
    /// before parades are open to the player.</summary>
    [Field(2071)] public int paradeWinCount;
    [Field(2092)] public int lastParadeWinCount;

    /// <summary>Levels that were won during each of the two parades before the last one.</summary>
    [Field(2284)] public List<int> earlierParadeWinCounts = [];

    /// <summary>Sum of the factors by which the levels of this parade and of the last one counted for missions. Hard levels, and levels during a
    /// winning streak, count more than once.</summary>
    [Field(2112)] public int paradeMissionCount;
    [Field(2113)] public int lastParadeMissionCount;
}
