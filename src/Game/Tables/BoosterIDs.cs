namespace Fernwick;

/// The boosters of the level, as the tables number them.
public static class BoosterIDs
{
    public const int DART = 1;
    public const int PARTYBLOWER = 2;
    public const int BOWLING = 3;
    public const int FORTUNE = 4;

    public static ContentsOpenType BoosterIDToContentsOpenType(int boosterID) =>
        boosterID is >= DART and <= FORTUNE ? (ContentsOpenType)(boosterID + 5) : ContentsOpenType.None;

    public static TimeBasedItemType BoosterIDToTimeBasedItemType(int boosterID) =>
        boosterID is >= DART and <= FORTUNE ? (TimeBasedItemType)(boosterID + 4) : TimeBasedItemType.None;

    public static TimeBasedItemType ToTimeBasedType(this PrePlayBoosterType type) =>
        type is >= PrePlayBoosterType.Line and <= PrePlayBoosterType.Color ? (TimeBasedItemType)type : TimeBasedItemType.None;
}
