namespace Fernwick;

/// <summary>Collects prizes that come together, and shows them in one box. Until then the counters leave them out. Small prizes fly to their counters
/// without a box. On the way to the next level, only one box opens: the chest that players get after some levels.</summary>
public sealed class SharedBox : IDisposable
{
    readonly UnseenReward _prizes = new(), _gains = new();
    readonly HashSet<string> _titles = [];

    /// <summary>Each thing with the title of its giver.</summary>
    readonly List<(RewardIconType Thing, string Title)> _shares = [];

    readonly List<Picture> _givers = [];
    RewardBoxType _type = RewardBoxType.Fix;
    string _words = "";

    /// <summary>Title on the ribbon of the chest that players get after some levels; empty without this chest.
    /// All other prizes then lie in the chest, too.</summary>
    string _milestone = "";

    /// <summary>The box that collects prizes now; null if none does.</summary>
    public static SharedBox? Current => World.Current.Find<SharedBox>();

    /// <summary>Icon of the content that gives the next prizes.</summary>
    public Picture? Giver { get; set; }

    public bool IsOnTheWay { get; init; }

    public bool HasPrizes => RewardItems.ItemsIn(_prizes.Sum).Count > 0;

    /// <summary>True if `Show` opens a box. The chest that players get after some levels always opens, also on the way to the next level.</summary>
    public bool Opens => HasPrizes && (_milestone != "" || !IsOnTheWay && (_type != RewardBoxType.Fix || UIReward.DeservesBox(_prizes.Sum)));

    public SharedBox() => World.Current.Set(this);

    /// <summary>Adds what levels have brought. Leaves energy out if the top bar has no counter for it.</summary>
    public void AddGains(int coins, int energy) =>
        _gains.Add(new() { gold = coins, energy = TopBar.I?.UITopBar?.GetItem(CurrencyType.Energy) is null ? 0 : energy });

    internal void Add(string title, string words, GameRewardData reward, RewardBoxType type)
    {
        if (type == RewardBoxType.MilestoneReward) _milestone = title;
        else _titles.Add(title);
        if (words != "") _words = words;
        if (type != RewardBoxType.BasicMissionNoneBoxReward && type != RewardBoxType.Fix && _type != RewardBoxType.MilestoneReward) _type = type;
        if (Giver is { } giver && !_givers.Contains(giver)) _givers.Add(giver);
        _shares.AddRange(RewardItems.ItemsIn(reward).Select(item => (item.Type, title)));
        _prizes.Add(reward);
    }

    /// <summary>Returns the giver's name for each thing that only one content has given. The ribbon already names the chest, so its own things get no
    /// name. Empty for a single giver, or if two rows leave no room for names.</summary>
    Dictionary<RewardIconType, string> FindGivers() => _titles.Count < 2 || RewardItems.ItemsIn(_prizes.Sum).Count > UIReward.MostInRow ? []
        : _shares.Distinct().GroupBy(static share => share.Thing, static share => share.Title).Where(static titles => titles.Count() == 1)
            .ToDictionary(static titles => titles.Key, titles => titles.Single() == _milestone ? "" : titles.Single());

    /// <summary>Shows the box, and returns a wait until everything has arrived. The ribbon or the line below it names the givers.</summary>
    public Wait Show()
    {
        Dispose();
        var gains = _gains.Sum;
        if (!Opens) return Tell(gains.CloneWithCombine(_prizes.Sum), _givers);
        var (title, words) = _milestone != "" ? (_milestone, _titles.Count == 0 ? _words : string.Join(" + ", _titles))
            : _titles.Count == 1 ? (_titles.Single(), _words)
            : (StringDataManager.I.GetString("common.reward_title"), string.Join(" + ", _titles));
        return UIReward.ShowPaid(title, _prizes.Sum, new()
        {
            Box = _type, After = Tell(gains, []), IsClaimed = true, Waits = true, Words = words, Givers = FindGivers(),
        });
    }

    /// <summary>Shows everything in one line, behind the icons of the givers.</summary>
    static Wait Tell(GameRewardData gains, List<Picture> givers)
    {
        RewardItem[] items = [.. UIGains.ItemsOf("ui/coin", gains.gold), .. UIGains.ItemsOf("ui/energy", gains.energy),
            .. RewardItems.ItemsIn(gains).Where(static item => item.Type is not (RewardIconType.Coin or RewardIconType.Energy))];
        if (items.Length == 0 || World.Current.Root.Find<UIGainsPlace>(true)?.Current is not { } place) return Wait.NextFrame;
        var deliveries = UIReward.ExpectAll(gains).Values;
        return PopupManager.I.StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            yield return Wait.For(UIGains.Show(place, [.. givers.Select(static giver => new RewardItem(giver, "")), .. items], givers.Count > 0));
            foreach (var flight in deliveries.Select(delivery => delivery.Fly(place.WorldPosition)).ToArray()) yield return flight;
        }
    }

    public void Dispose()
    {
        World.Current.Set<SharedBox>(null);
        _prizes.Dispose();
        _gains.Dispose();
    }
}
