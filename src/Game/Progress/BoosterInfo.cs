namespace Fernwick;

/// A booster that the player can use in a level.
public sealed class BoosterInfo
{
    public int ID;
    public int count;

    /// Taken from the count since the level began, whatever came to it.
    public int used;
    public bool hasFree;

    /// Free for a time.
    public bool hasTimeBased;

    public bool CanBeUsed => hasFree || hasTimeBased || count > 0;

    public BoosterInfo Clone() => (BoosterInfo)MemberwiseClone();
}
