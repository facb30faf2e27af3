namespace Fernwick;

/// What the player owns already, and shall see later, all at once: the counters leave it out so long.
public sealed class UnseenReward : IDisposable
{
    readonly List<Delivery> _deliveries = [];

    public GameRewardData Sum { get; } = new();

    public void Add(GameRewardData reward)
    {
        Sum.Combine(reward);
        _deliveries.AddRange(UIReward.ExpectAll(reward).Values);
    }

    /// From now on it counts.
    public void Dispose()
    {
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
