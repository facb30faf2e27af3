namespace Fernwick;

public sealed partial class GrandCarnivalPlayData : ALevelCategoryPlayData
{
    /// UTC ticks at which the player last won a whole carnival with large rewards.
    [Field(1010)] public long finishedTicks;
    [Field(1011)] public bool hasSmallPresents;

    /// No rule reads this field. It stays, so that no other field ever gets its number.
    [Field(1012)] public int winCount;
}
