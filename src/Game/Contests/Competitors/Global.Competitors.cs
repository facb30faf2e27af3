namespace Fernwick;

public partial class Global
{
    public static MultiPlayManager MultiPlayManager => World.Current.GetOrMake<MultiPlayManager>();
}
