namespace Fernwick;

/// <summary>Rewards that the player owns already, and will see later all at once. Until then the counters leave them out.</summary>
public sealed class UnseenReward : IDisposable
{
    readonly List<Delivery> _deliveries = [];

    public GameRewardData Sum { get; } = new();

    public void Add(GameRewardData reward)
    {
        Sum.Combine(reward);
        _deliveries.AddRange(UIReward.ExpectAll(reward).Values);
    }

    /// <summary>Makes the counters show everything.</summary>
    public void Dispose()
    {
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
