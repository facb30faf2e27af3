namespace Fernwick;

/// The strongest of the invented players fights for the first place and plays each round of an arena beside the player. In most arenas both have as
/// many trophies before the last one, or nearly: so that decides. In others the champion is out of the race early. The champion never wins all rounds
/// at the first try: whoever does is first. The more arenas the player has won, the seldomer the champion slips in the last round.
public static class ArenaChampion
{
    /// How often the last round is won at the first try, by the company. Who has won all others like that slips there.
    static readonly double[] partOfFinals = [0.2, 0.5, 0.75, 0.95];

    /// How often both are level, the champion is a little ahead, and a little behind. Else they are out of the race.
    const double PartLevel = 0.4, PartAhead = 0.3, PartBehind = 0.15;

    /// In trophies, from the second round on. Who is out of the race loses as many in each of two rounds.
    const int Little = 2, Much = 3;

    /// Of equals, so often the champion was there first.
    const double PartSooner = 0.6;

    static int LastRound => ConstDataManager.I.Data.allStarArenaRoundMax;

    public static Competitor? Find(PlayerRecord.AllStarArenaData arena) => FindStrongest(arena, arena.competitorList)?.Rival;

    /// After so many rounds of the player. In the end the champion has played as many as they would have, whatever the player does.
    public static void PlayOn(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors, int rounds)
    {
        if (FindStrongest(arena, competitors) is not var (champion, end) || champion.lockUpdate) return;
        var isOver = ContestManager.SyncedUtcNow.Ticks >= arena.arenaEndTicks;
        var (trophies, most) = (FindBeforeFinal(arena, Math.Min(rounds, LastRound - 1)), isOver ? Math.Max(end.Rounds, arena.lastRounds) : rounds);
        for (var round = Math.Min(rounds, LastRound - 1) + 1; round <= most; round++)
            trophies += ArenaRules.GetAllStarArenaTrophyCount(round < LastRound || WinsFinal(arena, trophies) ? 1 : 2);
        if (trophies <= champion.currentTrophy) return;
        var isSooner = Luck(arena, $"round {rounds}") < PartSooner;
        (champion.currentTrophy, champion.lastUpdateTicks) =
            (trophies, isOver ? arena.arenaEndTicks - 1 : arena.lastUpdateTicks + (isSooner ? -1 : 1));
    }

    /// Beside the player's own.
    static int FindBeforeFinal(PlayerRecord.AllStarArenaData arena, int rounds)
    {
        var (course, later) = (Luck(arena, "course"), Math.Clamp(rounds - 1, 0, 2));
        var lead = course < PartLevel ? 0 : course < PartLevel + PartAhead ? Little * Math.Min(later, 1)
            : course < PartLevel + PartAhead + PartBehind ? -Little * Math.Min(later, 1) : -Much * later;
        return Math.Clamp(arena.trophiesBeforeFinal + lead, 0, rounds * ArenaRules.GetAllStarArenaTrophyCount(1));
    }

    static double Luck(PlayerRecord.AllStarArenaData arena, string what) => Competitors.LuckOf($"{what} of {arena.arenaEnteredTicks}");

    static bool WinsFinal(PlayerRecord.AllStarArenaData arena, int trophies) =>
        trophies < (LastRound - 1) * ArenaRules.GetAllStarArenaTrophyCount(1)
        && Luck(arena, "final") < partOfFinals[Math.Clamp(arena.championStrength, 0, Company.Strongest)];

    /// Who of the invented ones will have most trophies, and how many.
    static (Competitor Rival, ArenaResult End)? FindStrongest(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors) =>
        competitors.FindAll(static rival => rival.IsInvented()) is not { Count: > 0 } invented ? null : invented
            .Select(rival => (Rival: rival, End: Crowd.FindArenaResult(rival.GetID(), new(arena.arenaStartTicks), new(arena.arenaEndTicks)) ?? new()))
            .MaxBy(static one => (one.End.Trophies, one.Rival.GetID()));
}
