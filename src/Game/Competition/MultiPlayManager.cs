namespace Fernwick;

public sealed partial class MultiPlayManager
{
    /// The contests whose standings were fetched during a level, and wait for its result.
    public readonly HashSet<ContentsOpenType> multiPlayRequestedState = [];

    /// The player entered a league at the end of a level, and the lobby has yet to say so.
    public bool IsRequestedLeagueForAutoAttend { get; set; }
}

public sealed partial class Global
{
    public static MultiPlayManager MultiPlayManager
    {
        get
        {
            if (World.Current.Find<MultiPlayManager>() is null) World.Current.Set(new MultiPlayManager());
            return World.Current.Get<MultiPlayManager>();
        }
    }
}
