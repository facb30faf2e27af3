namespace Fernwick;

/// One box for prizes that come together. Until it is shown, all that is given goes into it, and the counters leave that out.
public sealed class SharedBox : IDisposable
{
    const int MostNamed = 2;

    readonly GameRewardData _sum = new();
    readonly List<Delivery> _deliveries = [];
    readonly HashSet<string> _titles = [];
    string _words = "";

    /// The one that is being filled.
    public static SharedBox? Current => World.Current.Find<SharedBox>();

    public SharedBox() => World.Current.Set(this);

    internal void Add(string title, string words, GameRewardData reward, IEnumerable<Delivery> deliveries)
    {
        _titles.Add(title);
        if (words != "") _words = words;
        _sum.Combine(reward);
        _deliveries.AddRange(deliveries);
    }

    /// Says who gives it, a line for each. Its ribbon has room for two: more stand below it. Waits until all has arrived.
    public Wait Show()
    {
        Dispose();
        if (RewardItems.ItemsIn(_sum).Count == 0) return Wait.NextFrame;
        var (title, words) = _titles.Count <= MostNamed ? (string.Join('\n', _titles), _words)
            : (StringDataManager.I.GetString("common.reward_title"), string.Join(", ", _titles));
        return UIReward.ShowPaid(title, _sum, isClaimed: true, words: words);
    }

    public void Dispose()
    {
        World.Current.Set<SharedBox>(null);
        foreach (var delivery in _deliveries) delivery.Dispose();
    }
}
