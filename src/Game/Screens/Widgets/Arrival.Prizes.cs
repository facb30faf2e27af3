namespace Fernwick;

/// What is handed over without a choice for the player: prizes, after all that has a window of its own, and what levels have brought.
public sealed partial class Arrival
{
    /// What asks for the prizes, with the picture of who gives them.
    public List<(Picture? Giver, Func<Wait> Give)> InPassing { get; } = [];

    /// Some are still to come: what the last level has brought is told with them.
    public bool ExpectsPrizes { get; set; }

    /// What levels have brought, until it is told.
    UnseenReward _gains = new();

    /// Energy is told as soon as it is counted somewhere.
    public void AddGains(int coins, int energy) =>
        _gains.Add(new() { gold = coins, energy = TopBar.I?.UITopBar?.GetItem(CurrencyType.Energy) is null ? 0 : energy });

    /// Of another arrival: it is told at this one.
    public void TakeGains(Arrival from) => (_gains, from._gains) = (from._gains, _gains);

    /// The player has left before it was told. It is counted all the same.
    public void ForgetGains()
    {
        _gains.Dispose();
        _gains = new();
    }

    /// All of them together, one after the other: what is in a present depends on what the player has by then.
    public IEnumerator<Wait> HandOver()
    {
        using var box = new SharedBox { IsOnTheWay = GoesOn };
        foreach (var (giver, give) in InPassing.ToArray())
        {
            box.Giver = giver;
            yield return give();
        }
        InPassing.Clear();
        var gains = _gains.Sum;
        ForgetGains();
        yield return box.Show(gains);
        // No bill follows it. A box has been noted already.
        if (box.HasPrizes && !box.Opens) Note(hasInvited: false);
    }
}
