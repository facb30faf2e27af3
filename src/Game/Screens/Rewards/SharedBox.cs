namespace Fernwick;

/// One box for prizes that come together. Until it is shown, all that is given goes into it, and the counters leave that out.
public sealed class SharedBox : IDisposable
{
    readonly GameRewardData _sum = new();
    readonly List<Delivery> _deliveries = [];

    /// The one that is being filled.
    public static SharedBox? Current => World.Current.Find<SharedBox>();

    public SharedBox() => World.Current.Set(this);

    internal void Add(GameRewardData reward, IEnumerable<Delivery> deliveries)
    {
        _sum.Combine(reward);
        _deliveries.AddRange(deliveries);
    }

    /// Waits until all has arrived.
    public Wait Show()
    {
        Dispose();
        return RewardItems.ItemsIn(_sum).Count == 0 ? Wait.NextFrame
            : UIReward.ShowPaid(StringDataManager.I.GetString("common.reward_title"), _sum, isClaimed: true);
    }

    public void Dispose()
    {
        World.Current.Set<SharedBox>(null);
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
