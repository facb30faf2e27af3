namespace Fernwick;

/// One box for prizes that come together. Until it is shown, all that is given goes into it, and the counters leave that out.
public sealed class SharedBox : IDisposable
{
    readonly GameRewardData _sum = new();
    readonly List<Delivery> _deliveries = [];
    readonly HashSet<string> _titles = [];

    /// The one that is being filled.
    public static SharedBox? Current => World.Current.Find<SharedBox>();

    public SharedBox() => World.Current.Set(this);

    internal void Add(string title, GameRewardData reward, IEnumerable<Delivery> deliveries)
    {
        _titles.Add(title);
        _sum.Combine(reward);
        _deliveries.AddRange(deliveries);
    }

    /// Says who gives it, if only one does. Waits until all has arrived.
    public Wait Show()
    {
        Dispose();
        return RewardItems.ItemsIn(_sum).Count == 0 ? Wait.NextFrame
            : UIReward.ShowPaid(_titles.Count == 1 ? _titles.Single() : StringDataManager.I.GetString("common.reward_title"), _sum, isClaimed: true);
    }

    public void Dispose()
    {
        World.Current.Set<SharedBox>(null);
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
