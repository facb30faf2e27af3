namespace Fernwick;

/// <summary>Settings of the developers' console for testing rare cases. They change the results of invented players only.</summary>
public sealed class ContestCheats
{
    /// <summary>The player's place in the league after the next update; 0 for no change.</summary>
    public int LeagueRank { get; set; }

    /// <summary>True if races look for players as far back as a search can: see `ContestManager.FindLast`.</summary>
    public bool IsRaceSearchEasy { get; set; }

    /// <summary>Levels by which racers are ahead of the player. The key is the player's level.</summary>
    public Dictionary<int, int> RaceOffsets { get; } = [];

    /// <summary>Largest number of rivals that are invented for an arena with too few.</summary>
    public int MostArenaRivals { get; set; }

    /// <summary>Trophies by which rivals are ahead of the player. The key is the rival's index in the list.</summary>
    public Dictionary<int, int> ArenaOffsets { get; } = [];

    /// <summary>Changes the results of invented players, so that the player gets the place `LeagueRank`.
    /// Locks these results, so that the league also ends with this place.</summary>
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

    /// <summary>Adds up to `MostArenaRivals` rivals, until the list has `size` of them.
    /// These rivals have a level near the player's, and never win a trophy.</summary>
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
