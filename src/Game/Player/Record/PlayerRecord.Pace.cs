namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// Levels that were won while this parade passes, and while the last one did, also before the player may see them.
    [Field(2071)] public int paradeWinCount;
    [Field(2092)] public int lastParadeWinCount;

    /// While the two before that did.
    [Field(2284)] public List<int> earlierParadeWinCounts = [];

    /// How often these levels counted for missions: hard ones, and those of a winning streak, count more than once.
    [Field(2112)] public int paradeMissionCount;
    [Field(2113)] public int lastParadeMissionCount;
}
