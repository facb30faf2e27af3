namespace Fernwick;

/// The invented players of an arena play its rounds until the end of the week, as well as good players do. Half of them sit there while the player
/// does, one round ahead: they may be the first with all trophies. All follows from the record, and is the same whenever the player looks.
static class ArenaRivals
{
    /// Three in five play all rounds, the others miss one or two.
    static readonly int[] missed = [0, 0, 0, 1, 2];

    /// How often they win a round at the first try, and of the other rounds at the second.
    const float LeastSkill = 0.4f, MostSkill = 0.9f, AtSecondTry = 0.7f;

    const float InCompany = 0.5f;

    public static void KeepUp(PlayerRecord record) =>
        KeepUp(record.contests.allStarData, record.allStarArenaPlayData, record.contests.allStarData.GetCompetitorList() ?? []);

    public static void KeepUp(PlayerRecord.AllStarArenaData arena, AllStarArenaPlayData? run, List<Competitor> competitors)
    {
        if (run is null || run.startTicks != arena.arenaStartTicks) return;
        var now = Math.Min(ContestManager.SyncedUtcNow.Ticks, arena.arenaEndTicks);
        foreach (var rival in competitors.Where(static rival => rival.IsInvented() && !rival.lockUpdate))
        {
            var (trophies, reached) = StandingOf(rival.GetID(), arena, run.currRound - 1, now);
            if (trophies > rival.currentTrophy) (rival.currentTrophy, rival.lastUpdateTicks) = (trophies, reached);
        }
    }

    /// When the player has won so many rounds.
    static (int Trophies, long Reached) StandingOf(string id, PlayerRecord.AllStarArenaData arena, int won, long now)
    {
        var most = ConstDataManager.I.Data.allStarArenaRoundMax;
        var luck = new Rng(Portraits.HashOf($"{id} {arena.arenaStartTicks}"));
        var (rounds, skill) = (most - missed[luck.Range(0, missed.Length)], luck.Range(LeastSkill, MostSkill));
        var together = luck.Value < InCompany && won > 0 ? won + 1 : 0;
        var (trophies, reached) = (0, 0L);
        for (var round = 0; round < rounds; round++)
        {
            var played = arena.arenaStartTicks + (long)((round + luck.Value) / most * (arena.arenaEndTicks - arena.arenaStartTicks));
            var brought = ArenaRules.GetAllStarArenaTrophyCount(luck.Value < skill ? 1 : luck.Value < AtSecondTry ? 2 : 3);
            if (played > now && round >= together) break;
            trophies += brought;
            // Of equals, the player was there first.
            reached = played > now ? arena.lastUpdateTicks + TimeSpan.TicksPerSecond : played;
        }
        return (trophies, reached);
    }
}
