namespace Fernwick;

static class Competitors
{
    /// <summary>Removes duplicates while the list has at least `least` entries. Then removes the last competitors by `order`, until all others and
    /// the player fit into `room`. The others stay in the same order.</summary>
    public static List<Competitor>? Tidy(List<Competitor>? list, int least, int room, Comparison<Competitor> order)
    {
        if (list is null) return null;
        for (var i = list.Count - 1; i > 0 && list.Count >= least; i--)
            if (list.FindIndex(other => other.GetID() == list[i].GetID()) < i) list.RemoveAt(i);

        var kept = Math.Max(room - 1, 0);
        if (list.Count <= kept) return list;
        var ranked = new List<Competitor>(list);
        ranked.Sort(order);
        var dropped = ranked.Skip(kept).Select(competitor => competitor.GetID()).ToHashSet();
        list.RemoveAll(competitor => dropped.Contains(competitor.GetID()));
        return list;
    }

    /// <summary>Returns the player's place; 1 is the first.</summary>
    public static int RankOf(Competitor player, List<Competitor>? others, Comparison<Competitor> order) =>
        1 + (others ?? []).Count(other => order(other, player) < 0);

    /// <summary>Called after a record from another computer was loaded: keeps the better results that this computer has already shown.</summary>
    public static void KeepBetterResults(List<Competitor>? competitors, List<Competitor>? seen, Func<Competitor, int> resultOf)
    {
        for (var i = 0; i < (competitors?.Count ?? 0); i++)
            if (seen?.Find(other => other.GetID() == competitors![i].GetID()) is { } other && resultOf(other) > resultOf(competitors![i]))
                competitors[i] = CloudForm.Copy(other);
    }

    // ---- invented competitors

    const int ShortestLevelInSeconds = 50;

    /// <summary>Longest time, in minutes, for which `GainLater` hides a won level.</summary>
    const double MinutesForGain = 4;

    /// <summary>Lets a rival win a level that stays hidden for some time after the player's last level. `moment`: from 0 to 1; the larger it is, the
    /// longer the level stays hidden.</summary>
    public static void GainLater(this Competitor rival, long levelTicks, double moment)
    {
        rival.lastUpdateTicks = Math.Max(rival.lastUpdateTicks, rival.gainComesTicks);
        rival.gainComesTicks = Math.Max(rival.lastUpdateTicks + ShortestLevelInSeconds * TimeSpan.TicksPerSecond,
            levelTicks + TimeSpan.TicksPerSecond + (long)(moment * moment * MinutesForGain * TimeSpan.TicksPerMinute));
        (rival.currentLevel, rival.gainToCome) = (rival.currentLevel + 1, 1);
    }

    /// <summary>Returns a random number from 0 to 1 that only depends on the text, so it is the same on each computer.</summary>
    public static double LuckOf(string what) => new Rng(Portraits.HashOf(what)).Value;
}
