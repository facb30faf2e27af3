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
        KeepUp(record.allStarArenaPlayData, record.contests.allStarData.lastUpdateTicks, record.contests.allStarData.GetCompetitorList() ?? []);

    /// Also before the player has entered.
    public static void KeepUp(AllStarArenaPlayData? run, long lastWin, List<Competitor> competitors)
    {
        if (run is null) return;
        var now = ContestManager.SyncedUtcNow.Ticks;
        foreach (var rival in competitors.Where(static rival => rival.IsInvented() && !rival.lockUpdate))
        {
            var (trophies, reached) = StandingOf(rival.GetID(), run, lastWin, now);
            if (trophies > rival.currentTrophy) (rival.currentTrophy, rival.lastUpdateTicks) = (trophies, reached);
        }
    }

    static (int Trophies, long Reached) StandingOf(string id, AllStarArenaPlayData run, long lastWin, long now)
    {
        var most = ConstDataManager.I.Data.allStarArenaRoundMax;
        var luck = new Rng(Portraits.HashOf($"{id} {run.startTicks}"));
        var (rounds, skill) = (most - missed[luck.Range(0, missed.Length)], luck.Range(LeastSkill, MostSkill));
        var together = luck.Value < InCompany && run.currRound > 1 ? run.currRound : 0;
        var (trophies, reached) = (0, 0L);
        for (var round = 0; round < rounds; round++)
        {
            var played = run.startTicks + (long)((round + luck.Value) / most * (run.endTicks - run.startTicks));
            var brought = ArenaRules.GetAllStarArenaTrophyCount(luck.Value < skill ? 1 : luck.Value < AtSecondTry ? 2 : 3);
            if (played > now && round >= together) break;
            trophies += brought;
            // Of equals, the player was there first.
            reached = played > now ? lastWin + TimeSpan.TicksPerSecond : played;
        }
        return (trophies, reached);
    }
}
