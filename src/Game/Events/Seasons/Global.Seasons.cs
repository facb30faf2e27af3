namespace Fernwick;

public partial class Global
{
    public static SeasonManager SeasonManager => World.Current.GetOrMake<SeasonManager>();
}
