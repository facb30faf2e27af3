namespace Fernwick;

public sealed partial class ConstData
{
    public int grandCarnivalRandomLevelNearCurrLevelThreshold;
    public int grandCarnivalRandomLevelMinReleaseLevel;
    public int grandCarnivalRandomLevelKnownLevels;

    /// <summary>Themes of the wagons: all levels of a wagon have the same one of these elements among their goals,
    /// if there are enough such levels.</summary>
    public int[] grandCarnivalThemeElements = [];
}
