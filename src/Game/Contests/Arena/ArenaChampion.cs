namespace Fernwick;

/// Who wins an arena meets a champion in the next ones: the strongest of the invented players hardly needs a second try then, and wins each round
/// beside the player, a moment sooner. Each victory makes the champion stronger, and two arenas without one as weak as before.
public static class ArenaChampion
{
    const int ForVictory = 2;

    /// How often a champion wins all rounds at the first try, by strength. Otherwise up to so many take a second one.
    static readonly double[] winsAll = [0, 0.4, 0.5, 0.6, 0.65];
    const int MostSlips = 3;

    public static int GetStrength(int last, int rank) =>
        Math.Clamp(rank == ContestManager.WINNER_RANK ? last + ForVictory : last - 1, 0, winsAll.Length - 1);

    /// None before the first victory.
    public static Competitor? Find(PlayerRecord.AllStarArenaData arena) =>
        arena.championStrength == 0 ? null : FindStrongest(arena, arena.competitorList)?.Rival;

    /// After so many rounds of the player. In the end all are played, whatever the player does.
    public static void PlayOn(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors, int rounds)
    {
        if (arena.championStrength == 0 || FindStrongest(arena, competitors) is not var (champion, end)) return;
        var isOver = ContestManager.SyncedUtcNow.Ticks >= arena.arenaEndTicks;
        var (most, slips) = (Math.Max(end.Rounds, arena.lastRounds), CountSlips(arena));
        var trophies = Enumerable.Range(1, isOver ? most : Math.Min(rounds, most)).Sum(TrophiesOf);
        if (trophies > champion.currentTrophy)
            (champion.currentTrophy, champion.lastUpdateTicks) = (trophies, (isOver ? arena.arenaEndTicks : arena.lastUpdateTicks) - 1);

        int TrophiesOf(int round) =>
            ArenaRules.GetAllStarArenaTrophyCount((round + arena.arenaEnteredTicks / TimeSpan.TicksPerSecond) % most < slips ? 2 : 1);
    }

    /// The same for whoever takes the champion's part: others may still join.
    static int CountSlips(PlayerRecord.AllStarArenaData arena)
    {
        var (luck, all) = (Competitors.LuckOf($"champion {arena.arenaEnteredTicks}"), winsAll[arena.championStrength]);
        return luck < all ? 0 : 1 + (int)(MostSlips * (luck - all) / (1 - all));
    }

    /// Who of the invented ones will have most trophies, and how many.
    public static (Competitor Rival, ArenaResult End)? FindStrongest(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors) =>
        competitors.FindAll(static rival => rival.IsInvented()) is not { Count: > 0 } invented ? null : invented
            .Select(rival => (Rival: rival, End: ResultOf(arena, rival, ConstDataManager.I.Data.allStarArenaRoundMax)))
            .MaxBy(static one => (one.End.Trophies, one.Rival.GetID()));

    /// With no more than so many rounds.
    public static ArenaResult ResultOf(PlayerRecord.AllStarArenaData arena, Competitor rival, int rounds) =>
        Crowd.FindArenaResult(rival.GetID(), new(arena.arenaStartTicks), new(arena.arenaEndTicks), rounds) ?? new();
}
