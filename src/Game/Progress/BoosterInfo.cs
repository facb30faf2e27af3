namespace Fernwick;

/// <summary>A booster that the player can use in a level.</summary>
public sealed class BoosterInfo
{
    public int ID;
    public int count;

    /// <summary>Boosters of this kind that were used in this level, without the free ones.</summary>
    public int used;
    public bool hasFree;

    /// <summary>True if an item with a time limit makes the next use in this level free.</summary>
    public bool hasTimeBased;

    public bool CanBeUsed => hasFree || hasTimeBased || count > 0;

    public BoosterInfo Clone() => (BoosterInfo)MemberwiseClone();
}
