namespace Fernwick;

/// What the crowd wins in the arena is the same for everybody (`Villager`). But half of those whom the player meets sit there while the player does,
/// one round ahead: they may be the first with all trophies. It follows from the record, and is the same whenever the player looks.
static class ArenaRivals
{
    const float InCompany = 0.5f;

    public static void KeepUp(PlayerRecord record) =>
        KeepUp(record.allStarArenaPlayData, record.contests.allStarData.lastUpdateTicks, record.contests.allStarData.GetCompetitorList() ?? []);

    /// Also before the player has entered.
    public static void KeepUp(AllStarArenaPlayData? run, long lastWin, List<Competitor> competitors)
    {
        if (run is null) return;
        var now = new DateTime(Math.Clamp(run.endTicks - 1, 0, ContestManager.SyncedUtcNow.Ticks));
        foreach (var rival in competitors.Where(static rival => !rival.lockUpdate))
        {
            var isInCompany = run.currRound > 1 && new Rng(Portraits.HashOf($"{rival.GetID()} {run.startTicks}")).Value < InCompany;
            if (Crowd.FindArenaResult(rival.GetID(), new(run.startTicks), now, isInCompany ? run.currRound : 0) is not { } result) continue;
            if (result.Trophies <= rival.currentTrophy) continue;
            // Of equals, the player was there first.
            var reached = result.Latest > now ? lastWin + TimeSpan.TicksPerSecond : result.Latest.Ticks;
            (rival.currentTrophy, rival.lastUpdateTicks) = (result.Trophies, reached);
        }
    }
}
