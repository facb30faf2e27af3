namespace Fernwick;

/// Files of levels lie in groups. Those below 0 are put together from others.
public static class LevelGroup
{
    public const int RELEASE_MAIN = 1;
    public const int DEFAULT = 1;
    public const int MODIFIED = -1;
    public const int ELEMENT_TEST = -2;

    // Reserved for levels that try something out, and for those that others are compared with: players never meet them.
    public static readonly RangeInt FILE_GROUP_RANGE_TEST = new(1001, 100000), FILE_GROUP_RANGE_REFERENCE = new(9000001, 10000000);
}
