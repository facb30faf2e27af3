namespace Fernwick;

/// The strongest of the invented players fights for the first place: plays each round of an arena beside the player, is a moment sooner or later, and
/// has as many trophies before the last one. So that decides. The champion never wins all rounds at the first try: whoever does is first. The more
/// arenas the player has won, the seldomer the champion slips in the last round.
public static class ArenaChampion
{
    /// How often the last round is won at the first try, by the company. Who has won all others like that slips there.
    static readonly double[] partOfFinals = [0.1, 0.3, 0.45, 0.6];

    static int LastRound => ConstDataManager.I.Data.allStarArenaRoundMax;

    public static Competitor? Find(PlayerRecord.AllStarArenaData arena) => FindStrongest(arena, arena.competitorList)?.Rival;

    /// After so many rounds of the player. In the end the champion has played as many as they would have, whatever the player does.
    public static void PlayOn(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors, int rounds)
    {
        if (FindStrongest(arena, competitors) is not var (champion, end)) return;
        var isOver = ContestManager.SyncedUtcNow.Ticks >= arena.arenaEndTicks;
        var (trophies, most) = (arena.trophiesBeforeFinal, isOver ? Math.Max(end.Rounds, arena.lastRounds) : rounds);
        for (var round = Math.Min(rounds, LastRound - 1) + 1; round <= most; round++)
            trophies += ArenaRules.GetAllStarArenaTrophyCount(round < LastRound || WinsFinal(arena, trophies) ? 1 : 2);
        if (trophies <= champion.currentTrophy) return;
        // Ahead and behind by turns, and ahead before the last round and after it.
        var isSooner = (LastRound - rounds) % 2 == 1 || rounds >= LastRound;
        (champion.currentTrophy, champion.lastUpdateTicks) =
            (trophies, isOver ? arena.arenaEndTicks - 1 : arena.lastUpdateTicks + (isSooner ? -1 : 1));
    }

    static bool WinsFinal(PlayerRecord.AllStarArenaData arena, int trophies) =>
        trophies < (LastRound - 1) * ArenaRules.GetAllStarArenaTrophyCount(1)
        && Competitors.LuckOf($"champion {arena.arenaEnteredTicks}") < partOfFinals[Math.Clamp(arena.championStrength, 0, Company.Strongest)];

    /// Who of the invented ones will have most trophies, and how many.
    static (Competitor Rival, ArenaResult End)? FindStrongest(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors) =>
        competitors.FindAll(static rival => rival.IsInvented()) is not { Count: > 0 } invented ? null : invented
            .Select(rival => (Rival: rival, End: Crowd.FindArenaResult(rival.GetID(), new(arena.arenaStartTicks), new(arena.arenaEndTicks)) ?? new()))
            .MaxBy(static one => (one.End.Trophies, one.Rival.GetID()));
}
