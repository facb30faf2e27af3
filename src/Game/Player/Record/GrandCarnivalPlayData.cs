namespace Fernwick;

public sealed partial class GrandCarnivalPlayData : ALevelCategoryPlayData
{
    /// <summary>UTC ticks at which the player last won a whole carnival with large rewards.</summary>
    [Field(1010)] public long finishedTicks;
    [Field(1011)] public bool hasSmallPresents;

    /// <summary>No rule reads this field. It stays, so that no other field ever gets its number.</summary>
    [Field(1012)] public int winCount;
}
