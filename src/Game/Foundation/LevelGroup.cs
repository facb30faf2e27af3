namespace Fernwick;

/// <summary>Groups of level files. Groups below 0 have no files, but list levels of other groups.</summary>
public static class LevelGroup
{
    public const int ReleaseMain = 1;
    public const int Default = 1;
    public const int Modified = -1;
    public const int ElementTest = -2;

    // Groups for tests, and for levels with which others are compared. Players never meet them.
    public static readonly RangeInt FileGroupRangeTest = new(1001, 100000), FileGroupRangeReference = new(9000001, 10000000);
}
