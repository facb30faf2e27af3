namespace Fernwick;

/// A booster that the player can use in a level.
public sealed class BoosterInfo
{
    public int ID;
    public int count;
    public bool hasFree;

    /// Free for a time.
    public bool hasTimeBased;

    public BoosterInfo Clone() => (BoosterInfo)MemberwiseClone();
}
