namespace Fernwick;

/// Groups of level files. Groups below 0 have no files, but list levels of other groups.
public static class LevelGroup
{
    public const int RELEASE_MAIN = 1;
    public const int DEFAULT = 1;
    public const int MODIFIED = -1;
    public const int ELEMENT_TEST = -2;

    // Groups for trying something out, and for levels that others are compared with. Players never meet them.
    public static readonly RangeInt FILE_GROUP_RANGE_TEST = new(1001, 100000), FILE_GROUP_RANGE_REFERENCE = new(9000001, 10000000);
}
