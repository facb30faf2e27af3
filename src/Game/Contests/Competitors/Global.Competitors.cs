namespace Fernwick;

public partial class Global
{
    public static ContestManager ContestManager => World.Current.GetOrMake<ContestManager>();
}
