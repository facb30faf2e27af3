namespace Fernwick;

/// What developers have set in the console, to see what a contest rarely shows. Only invented players follow it.
public sealed class ContestCheats
{
    /// The player's place in the league after the next look at the others; 0 for none.
    public int LeagueRank { get; set; }

    /// Races take players whom nobody has seen for long, too.
    public bool IsRaceSearchEasy { get; set; }

    /// How many levels racers are ahead of the player, by the player's level.
    public Dictionary<int, int> RaceOffsets { get; } = [];

    /// How many rivals may be made up for an arena that lacks some.
    public int MostArenaRivals { get; set; }

    /// How many trophies rivals are ahead of the player, by their place in the list.
    public Dictionary<int, int> ArenaOffsets { get; } = [];

    /// They stay there, so that the league ends like this, too.
    internal void MoveInLeague(List<Competitor> competitors, int score)
    {
        if (LeagueRank == 0) return;
        var above = LeagueRank - 1
            - competitors.Count(competitor => !competitor.IsInvented() && competitor.currentScore - competitor.startScore > score);
        foreach (var competitor in competitors.FindAll(static competitor => competitor.IsInvented()))
        {
            competitor.currentScore = competitor.startScore + (above-- > 0 ? score + 1 : Math.Max(0, score - 1));
            (competitor.gainToCome, competitor.lockUpdate) = (0, true);
        }
        LeagueRank = 0;
    }

    internal void MoveInRace(List<Competitor> racers, int level, int steps)
    {
        if (!RaceOffsets.TryGetValue(level, out var offset)) return;
        foreach (var racer in racers.FindAll(static racer => racer.IsInvented()))
        {
            racer.currentLevel = racer.startLevel + Math.Clamp(steps + offset, 0, ConstDataManager.I.Data.ponyRaceObjectiveCount);
            racer.gainToCome = 0;
        }
    }

    /// Who was made up stands near the player's level, has no trophies yet, and wins none.
    internal void FillArena(List<Competitor> rivals, int size, int level)
    {
        var (names, constants) = (DataManager.I.GetMultiPlayFakeUserDataList(), ConstDataManager.I.Data);
        var share = World.Current.Random.Range(constants.multiPlayFakeUserLevelPermyriadMin, constants.multiPlayFakeUserLevelPermyriadMax);
        var start = level * share / 10000;
        for (var i = 0; i < Math.Min(MostArenaRivals, names.Count) && rivals.Count < size; i++)
            rivals.Add(AMatching.MakeFakeUser(names[i], start, MostArenaRivals + 1 - i));
    }

    internal void MoveInArena(List<Competitor> rivals, int trophies)
    {
        foreach (var (place, offset) in ArenaOffsets)
            if (place < rivals.Count && rivals[place].IsInvented()) rivals[place].currentTrophy = Math.Max(0, trophies + offset);
    }
}
