namespace Fernwick;

/// A booster that the player can use in a level.
public sealed class BoosterInfo
{
    public int ID;
    public int count;

    /// Boosters of this kind that were used in this level, without the free ones.
    public int used;
    public bool hasFree;

    /// True if an item with a time limit makes the next use in this level free.
    public bool hasTimeBased;

    public bool CanBeUsed => hasFree || hasTimeBased || count > 0;

    public BoosterInfo Clone() => (BoosterInfo)MemberwiseClone();
}
