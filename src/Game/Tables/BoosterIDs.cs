namespace Fernwick;

/// The boosters of the level, as the tables number them.
public static class BoosterIDs
{
    public const int HAMMER = 1;
    public const int BOXINGGLOVE = 2;
    public const int ANVIL = 3;
    public const int DICE = 4;

    public static TimeBasedItemType BoosterIDToTimeBasedItemType(int boosterID) =>
        boosterID is >= HAMMER and <= DICE ? (TimeBasedItemType)(boosterID + 4) : TimeBasedItemType.None;

    public static TimeBasedItemType ToTimeBasedType(this PrePlayBoosterType type) =>
        type is >= PrePlayBoosterType.Line and <= PrePlayBoosterType.Color ? (TimeBasedItemType)type : TimeBasedItemType.None;
}
