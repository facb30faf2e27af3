namespace Fernwick;

/// Prizes that come together. Until they are shown, the counters leave them out. A box opens for what is worth a look, or was
/// seen closed; anything less is read in one line, and flies to where it is counted. So does all of it for who is off to the next level.
public sealed class SharedBox : IDisposable
{
    readonly UnseenReward _prizes = new();
    readonly HashSet<string> _titles = [];

    /// Who has brought some of each thing.
    readonly List<(RewardIconType Thing, string Title)> _shares = [];

    readonly List<Picture> _givers = [];
    RewardBoxType _type = RewardBoxType.Fix;
    string _words = "";

    /// On the ribbon of the chest behind a level. All else lies in that.
    string _milestone = "";

    /// The one that is being filled.
    public static SharedBox? Current => World.Current.Find<SharedBox>();

    /// The sign of who gives what comes next.
    public Picture? Giver { get; set; }

    public bool IsOnTheWay { get; init; }

    public bool HasPrizes => RewardItems.ItemsIn(_prizes.Sum).Count > 0;
    public bool Opens => HasPrizes && !IsOnTheWay && (_type != RewardBoxType.Fix || UIReward.IsWorthALook(_prizes.Sum));

    public SharedBox() => World.Current.Set(this);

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

    /// Two rows have no room for words between them.
    Dictionary<RewardIconType, string> FindGivers() => _titles.Count < 2 || RewardItems.ItemsIn(_prizes.Sum).Count > UIReward.MostInRow ? []
        : _shares.Distinct().GroupBy(static share => share.Thing, static share => share.Title).Where(static titles => titles.Count() == 1)
            .ToDictionary(static titles => titles.Key, static titles => titles.Single());

    /// A box says who gives it: one of them on its ribbon, several of them below it. What levels have brought is read in the same line as small
    /// prizes, or before the box. Waits until all has arrived.
    public Wait Show(GameRewardData gains)
    {
        Dispose();
        if (!Opens) return Tell(gains.CloneWithCombine(_prizes.Sum), _givers);
        var (title, words) = _milestone != "" ? (_milestone, _titles.Count == 0 ? _words : string.Join(" + ", _titles))
            : _titles.Count == 1 ? (_titles.Single(), _words)
            : (StringDataManager.I.GetString("common.reward_title"), string.Join(" + ", _titles));
        return UIReward.ShowPaid(title, _prizes.Sum, new()
        {
            Box = _type, After = Tell(gains, []), IsClaimed = true, Waits = true, Words = words, Givers = FindGivers(),
        });
    }

    /// All of it, behind the signs of those who give some of it.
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
    }
}
