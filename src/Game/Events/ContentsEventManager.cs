namespace Fernwick;

public sealed partial class ContentsEventManager
{
    /// Events whose icon stands in the lobby: only these count what a level brings.
    public readonly HashSet<int> lastShownContentEventIDSet = [];
}

public sealed partial class Global
{
    public static ContentsEventManager ContentsEventManager
    {
        get
        {
            if (World.Current.Find<ContentsEventManager>() is null) World.Current.Set(new ContentsEventManager());
            return World.Current.Get<ContentsEventManager>();
        }
    }
}
