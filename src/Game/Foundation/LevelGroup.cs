namespace Fernwick;

/// Files of levels lie in groups. Those below 0 are put together from others.
public static class LevelGroup
{
    public const int RELEASE_MAIN = 1;
    public const int DEFAULT = 1;
    public const int MODIFIED = -1;
    public const int ELEMENT_TEST = -2;
}
