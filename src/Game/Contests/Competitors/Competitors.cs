namespace Fernwick;

static class Competitors
{
    /// Takes out who stands twice in the list, as long as it is not shorter than least, and then the last in the order until
    /// there is room for the player. Who remains keeps the place in the list.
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

    /// The place of the player among the others, from 1.
    public static int RankOf(Competitor player, List<Competitor>? others, Comparison<Competitor> order) =>
        1 + (others ?? []).Count(other => order(other, player) < 0);

    /// Whom the player has seen further on another computer stays there.
    public static void KeepSeen(List<Competitor>? competitors, List<Competitor>? seen, Func<Competitor, int> standingOf)
    {
        for (var i = 0; i < (competitors?.Count ?? 0); i++)
            if (seen?.Find(other => other.GetID() == competitors![i].GetID()) is { } other && standingOf(other) > standingOf(competitors![i]))
                competitors[i] = CloudForm.Copy(other);
    }

    // ---- invented ones

    /// None of them wins a level in less.
    const int SecondsForLevel = 50;

    /// From the player's last level to a moment of 1. One of a half lies at a quarter of that.
    const double MinutesForGain = 4;

    /// One of them wins a level after the player's last one, which is seen at a moment of its own, from 0 to 1.
    public static void GainLater(this Competitor rival, long levelTicks, double moment)
    {
        rival.lastUpdateTicks = Math.Max(rival.lastUpdateTicks, rival.gainComesTicks);
        rival.gainComesTicks = Math.Max(rival.lastUpdateTicks + SecondsForLevel * TimeSpan.TicksPerSecond,
            levelTicks + TimeSpan.TicksPerSecond + (long)(moment * moment * MinutesForGain * TimeSpan.TicksPerMinute));
        (rival.currentLevel, rival.gainToCome) = (rival.currentLevel + 1, 1);
    }

    /// From 0 to 1, and the same on each computer.
    public static double LuckOf(string what) => new Rng(Portraits.HashOf(what)).Value;
}
