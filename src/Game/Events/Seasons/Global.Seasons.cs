namespace Fernwick;

public partial class Global
{
    public static ContentsEventManager ContentsEventManager => World.Current.GetOrMake<ContentsEventManager>();
}
