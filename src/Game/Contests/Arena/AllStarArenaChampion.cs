namespace Fernwick;

/// <summary>The champion is the strongest invented rival of an arena, and plays a round each time the player does. In most arenas the two have nearly
/// the same number of trophies before the last round, so this round decides; in others the champion is far behind by then. A player who wins all
/// rounds at the first try always beats the champion. After each victory of the player, the next champions win the last round more often.</summary>
public static class AllStarArenaChampion
{
    /// <summary>Chance that the champion wins the last round at the first try, by `championStrength`.
    /// It is 0 for a champion who has won all earlier rounds at the first try.</summary>
    static readonly double[] _finalWinChance = [0.2, 0.5, 0.75, 0.95];

    /// <summary>Chances for the champion's trophies before the last round. `EqualChance`: as many as the player has. `AheadChance`: a few more.
    /// `BehindChance`: a few less. Otherwise the champion is far behind.</summary>
    const double EqualChance = 0.4, AheadChance = 0.3, BehindChance = 0.15;

    /// <summary>Difference in trophies between the champion and the player. `SmallGap`: a few more or less, from the second round on. `GapARound`: a
    /// champion who will be far behind wins this many fewer trophies than the player in the second round, and again in the third.</summary>
    const int SmallGap = 2, GapARound = 3;

    /// <summary>Chance that the champion is ahead of the player if both have the same number of trophies.</summary>
    const double SoonerChance = 0.6;

    static int LastRound => ConstDataManager.I.Data.allStarArenaRoundMax;

    public static Competitor? Find(PlayerRecord.AllStarArenaData arena) => FindStrongest(arena, arena.competitorList)?.Rival;

    /// <summary>Updates the champion's trophies after this many rounds of the player. Once the arena is over, also adds the rounds that the champion
    /// has played without the player.</summary>
    public static void PlayOn(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors, int rounds)
    {
        if (FindStrongest(arena, competitors) is not var (champion, end) || champion.lockUpdate) return;
        var isOver = ContestManager.SyncedUtcNow.Ticks >= arena.arenaEndTicks;
        var (trophies, most) = (FindBeforeFinal(arena, Math.Min(rounds, LastRound - 1)), isOver ? Math.Max(end.Rounds, arena.lastRounds) : rounds);
        for (var round = Math.Min(rounds, LastRound - 1) + 1; round <= most; round++)
            trophies += AllStarArenaRules.GetAllStarArenaTrophyCount(round < LastRound || WinsFinal(arena, trophies) ? 1 : 2);
        if (trophies <= champion.currentTrophy) return;
        var isSooner = Luck(arena, $"round {rounds}") < SoonerChance;
        (champion.currentTrophy, champion.lastUpdateTicks) =
            (trophies, isOver ? arena.arenaEndTicks - 1 : arena.lastUpdateTicks + (isSooner ? -1 : 1));
    }

    /// <summary>Returns the champion's trophies after this many rounds, without the last round:
    /// the player's trophies plus a lead, which may be negative.</summary>
    static int FindBeforeFinal(PlayerRecord.AllStarArenaData arena, int rounds)
    {
        var (course, later) = (Luck(arena, "course"), Math.Clamp(rounds - 1, 0, 2));
        var lead = course < EqualChance ? 0 : course < EqualChance + AheadChance ? SmallGap * Math.Min(later, 1)
            : course < EqualChance + AheadChance + BehindChance ? -SmallGap * Math.Min(later, 1) : -GapARound * later;
        return Math.Clamp(arena.trophiesBeforeFinal + lead, 0, rounds * AllStarArenaRules.GetAllStarArenaTrophyCount(1));
    }

    static double Luck(PlayerRecord.AllStarArenaData arena, string what) => Competitors.LuckOf($"{what} of {arena.arenaEnteredTicks}");

    static bool WinsFinal(PlayerRecord.AllStarArenaData arena, int trophies) =>
        trophies < (LastRound - 1) * AllStarArenaRules.GetAllStarArenaTrophyCount(1)
        && Luck(arena, "final") < _finalWinChance[Math.Clamp(arena.championStrength, 0, RivalStrength.Strongest)];

    /// <summary>Returns the invented rival who will have most trophies at the end of the arena, with that result.</summary>
    static (Competitor Rival, ArenaResult End)? FindStrongest(PlayerRecord.AllStarArenaData arena, List<Competitor> competitors) =>
        competitors.FindAll(static rival => rival.IsInvented()) is not { Count: > 0 } invented ? null : invented
            .Select(rival => (Rival: rival, End: Crowd.FindArenaResult(rival.GetID(), new(arena.arenaStartTicks), new(arena.arenaEndTicks)) ?? new()))
            .MaxBy(static one => (one.End.Trophies, one.Rival.GetID()));
}
