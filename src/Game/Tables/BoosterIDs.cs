namespace Fernwick;

/// <summary>The boosters of the level, as the tables number them.</summary>
public static class BoosterIDs
{
    public const int Dart = 1;
    public const int PartyBlower = 2;
    public const int Bowling = 3;
    public const int Fortune = 4;

    public static ContentsOpenType BoosterIDToContentsOpenType(int boosterID) =>
        boosterID is >= Dart and <= Fortune ? (ContentsOpenType)(boosterID + 5) : ContentsOpenType.None;

    public static TimeBasedItemType BoosterIDToTimeBasedItemType(int boosterID) =>
        boosterID is >= Dart and <= Fortune ? (TimeBasedItemType)(boosterID + 4) : TimeBasedItemType.None;

    public static TimeBasedItemType ToTimeBasedType(this PrePlayBoosterType type) =>
        type is >= PrePlayBoosterType.Line and <= PrePlayBoosterType.Color ? (TimeBasedItemType)type : TimeBasedItemType.None;
}
