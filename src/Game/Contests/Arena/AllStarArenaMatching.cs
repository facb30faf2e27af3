namespace Fernwick;

public sealed class AllStarArenaMatching : AMatching
{
    /// <summary>Levels that a player wins per arena round: a guess, used until the player's first arena is over.</summary>
    const double LevelsForRound = 5;

    protected override ProtocolID Protocol => ProtocolID.AllStarArenaFetchUserData;
    protected override int MostPlayers => Constants.allStarArenaParticipationMax;
    protected override List<Competitor> Participants => Contests.allStarData.GetCompetitorList() ?? [];

    /// <summary>In the first minutes of an arena there may be no rivals, since nobody has won a trophy yet.</summary>
    protected override bool CanBeginAlone => true;

    protected override bool IsOver => Contests.IsEndedAllStarArena();
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.allStarArenaLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterAllStarArenaEndedFetch;

    /// <summary>Asks for twice as many players as needed, since `Choose` leaves some out.</summary>
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var count = 2 * MostPlayers;
        return new(Player.UserUID!, Player.Level, count, count, count)
        {
            Cycle = Player.AllStarArenaPlayData?.startTicks ?? 0, IsLastLevel = Player.IsOverAllLevel(), Rounds = FindRounds(),
        };
    }

    /// <summary>Returns the rounds that the player usually wins: those of the last arena, or else a guess from the levels won a day.</summary>
    static int FindRounds() => Contests.allStarData.lastRounds is > 0 and var last ? last
        : (int)(ForestLeagueMatching.FindPace(Contests, Player.Level, GameTimeManager.UtcNow.Ticks)
            * AllStarArenaRules.Length.TotalDays / LevelsForRound);

    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        var entered = Contests.allStarData.arenaEnteredTicks;
        var most = Player.IsOverAllLevel() ? int.MaxValue : Constants.allStarArenaLevelDiffWithMe;
        var rivals = found.FindAll(other => other.currentTrophy >= 1 && Math.Abs(other.currentLevel - Player.Level) <= most
            && !Participants.Exists(competitor => competitor.GetID() == other.GetID()) && (!moreUser || other.allStarArenaEnteredTicks >= entered));
        // Real players come first, but nobody can still pass those who have all trophies.
        if (!moreUser)
            rivals = [.. AdjustListAtFirstTime(rivals).OrderBy(static rival => rival.currentTrophy == AllStarArenaRules.MostTrophies)
                .ThenBy(static rival => rival.IsInvented())];
        var size = moreUser ? Room : DrawSize();
        var field = rivals.Take(size).Select(static other =>
        {
            var rival = other.ToCompetitor();
            rival.lastUpdateTicks = TimeOfTrophies(other);
            return rival;
        }).ToList();
        if (!moreUser) Cheats.FillArena(field, size, Player.Level);
        return field;
    }

    int DrawSize()
    {
        var (least, most) = (Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationStartMax);
        return Math.Min(MostPlayers, World.Current.Random.Range(least, most)) - 1;
    }

    /// <summary>Leaves out the strongest rivals. Returns some of the weakest first, and then the others in a random order.</summary>
    static List<PlayerDocument> AdjustListAtFirstTime(List<PlayerDocument> rivals)
    {
        var ranked = rivals.FindAll(static rival => rival.currentTrophy <= Constants.allStarArenaFirstTrophyLimit);
        ranked = [.. ranked.OrderBy(static rival => rival.currentTrophy)];
        var weakest = Math.Min(Math.Max(1, Constants.allStarArenaFirstSortingCount), ranked.Count);
        return [.. ranked.Take(weakest), .. ranked.Skip(weakest).OrderBy(static _ => World.Current.Random.Range(0, int.MaxValue))];
    }

    /// <summary>Last moment of this arena; at `arenaEndTicks` the next one has begun.</summary>
    protected override DateTime End => At(Contests.allStarData.arenaEndTicks - 1);

    /// <summary>Returns when the rival won the latest trophies: of two rivals with equally many, the earlier one is ahead.
    /// For a real player, that is the time of the document.</summary>
    static long TimeOfTrophies(PlayerDocument other) =>
        Crowd.FindArenaResult(other.GetID(), new(other.allStarArenaLastCycleStartTicks), ContestManager.SyncedUtcNow)?.Latest.Ticks
        ?? other.lastUpdateTicks;

    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        var champion = AllStarArenaChampion.Find(Contests.allStarData)?.GetID();
        foreach (var document in documents)
        {
            if (competitors.Find(competitor => competitor.GetID() == document.GetID()) is not { } rival || rival.GetID() == champion) continue;
            rival.UpdateName(document);
            if (document.currentLevel < rival.currentLevel) continue;
            if (document.allStarArenaLastCycleStartTicks == rival.allStarArenaLastCycleStartTicks && document.currentTrophy > rival.currentTrophy)
                (rival.currentTrophy, rival.lastUpdateTicks) = (document.currentTrophy, TimeOfTrophies(document));
            (rival.currentLevel, rival.prevTrophy) = (document.currentLevel, document.prevTrophy);
            rival.lastUpdateHour = document.lastUpdateHour;
        }
        if (Player.AllStarArenaPlayData is { } run) AllStarArenaChampion.PlayOn(Contests.allStarData, competitors, run.currRound - 1);
        Cheats.MoveInArena(competitors, Contests.allStarData.currentTrophy);
    }
}
