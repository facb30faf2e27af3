namespace Fernwick;

/// Rewards that the player owns already, and will see later all at once. Until then the counters leave them out.
public sealed class UnseenReward : IDisposable
{
    readonly List<Delivery> _deliveries = [];

    public GameRewardData Sum { get; } = new();

    public void Add(GameRewardData reward)
    {
        Sum.Combine(reward);
        _deliveries.AddRange(UIReward.ExpectAll(reward).Values);
    }

    /// Makes the counters show everything.
    public void Dispose()
    {
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
