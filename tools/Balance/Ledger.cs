using Fernwick;

namespace Balance;

/// <summary>Coins, energy and boosters of a player.</summary>
readonly record struct Purse(int Coins, int Energy, int Boosters)
{
    static readonly PrePlayBoosterType[] _powerUps = [PrePlayBoosterType.Line, PrePlayBoosterType.Area, PrePlayBoosterType.Color];

    public static Purse Of(PlayerRecord record) =>
        new(record.GetCoin(), record.GetEnergy(), _powerUps.Sum(record.GetPrePlayBoosterCount) + Enumerable.Range(1, 4).Sum(record.GetBoosterCount));

    public static Purse operator +(Purse a, Purse b) => new(a.Coins + b.Coins, a.Energy + b.Energy, a.Boosters + b.Boosters);
    public static Purse operator -(Purse a, Purse b) => new(a.Coins - b.Coins, a.Energy - b.Energy, a.Boosters - b.Boosters);
}

/// <summary>Sums of all that a player has gained and spent, by the name of its source or use.</summary>
sealed class Ledger
{
    readonly Dictionary<string, (Purse Gained, Purse Spent)> _sums = [];

    public void Add(string name, Purse change)
    {
        var (gained, spent) = _sums.GetValueOrDefault(name);
        var more = new Purse(Math.Max(change.Coins, 0), Math.Max(change.Energy, 0), Math.Max(change.Boosters, 0));
        _sums[name] = (gained + more, spent + (more - change));
    }

    public IEnumerable<string> Names => _sums.Keys;
    public Purse Gained(string name) => _sums.GetValueOrDefault(name).Gained;
    public Purse Spent(string name) => _sums.GetValueOrDefault(name).Spent;
}
