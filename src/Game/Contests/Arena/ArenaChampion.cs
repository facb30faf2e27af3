namespace Fernwick;

/// Who wins an arena meets a champion in the next ones: the strongest of the invented players plays each round beside the player, a moment sooner,
/// and seldom needs a second try, but always once. So nobody is ahead of who wins all rounds at the first one. Each victory makes the champion stronger,
/// and two arenas without one as weak as before.
public static class ArenaChampion
{
    const int ForVictory = 2;

    /// How often a champion needs a second try in one round only, by strength. Otherwise in up to so many.
    static readonly double[] slipsOnce = [0, 0.4, 0.5, 0.55, 0.6];
    const int MostSlips = 3;

    public static int GetStrength(int last, int rank) =>
        Math.Clamp(rank == ContestManager.WINNER_RANK ? last + ForVictory : last - 1, 0, slipsOnce.Length - 1);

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

        // Another round in each arena, and never the last one: until then the player has been ahead and behind.
        int TrophiesOf(int round)
        {
            var open = Math.Max(1, most - 1);
            var place = (round + arena.arenaStartTicks / ArenaRules.Length.Ticks) % open;
            return ArenaRules.GetAllStarArenaTrophyCount(round <= open && place < slips ? 2 : 1);
        }
    }

    /// The same for whoever takes the champion's part: others may still join.
    static int CountSlips(PlayerRecord.AllStarArenaData arena)
    {
        var (luck, once) = (Competitors.LuckOf($"champion {arena.arenaEnteredTicks}"), slipsOnce[arena.championStrength]);
        return luck < once ? 1 : 2 + (int)((MostSlips - 1) * (luck - once) / (1 - once));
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
