namespace Fernwick;

public sealed partial class PonyRaceMatching : AMatching
{
    protected override ProtocolID Protocol => ProtocolID.PonyRaceFetchUserData;
    protected override int MostPlayers => Constants.ponyRaceParticipationMax;
    protected override List<Competitor> Participants => Contests.ponyRaceData.GetCompetitorList() ?? [];
    protected override bool IsOver => Contests.IsEndedPonyRace();
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.ponyRaceLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterPonyRaceEndedFetch;

    /// <summary>For the start of a race, asks for real players only: invented players of the cloud win levels by the clock, even while the player
    /// sleeps. `FillPonyRaceUserData` adds other invented ones, who run while the player plays.
    /// Later, invented players of the cloud may take free places.</summary>
    protected override PlayerSearch MakeSearch(bool moreUser) =>
        ContestManager.FindLast(Cheats.IsRaceSearchEasy ? int.MaxValue : Constants.ponyRaceSearchTimeInMinutes,
            new(Player.UserUID!, Player.Level, Constants.ponyRaceCloudSearchCount, Constants.ponyRaceCloudSearchCount, moreUser ? Room : 0));

    /// <summary>Returns the racers, who all start at 0 levels.</summary>
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (moreUser) found.RemoveAll(other => Participants.Exists(competitor => competitor.GetID() == other.GetID()));
        var racers = Sort(found).Take(moreUser ? Room : MostPlayers - 1).Select(static other =>
        {
            var racer = other.ToCompetitor();
            (racer.startScore, racer.startLevel, racer.startAllStarPlayCount) =
                (racer.currentScore, racer.currentLevel, racer.currentAllStarPlayCount);
            return racer;
        }).ToList();
        if (!moreUser) FillPonyRaceUserData(racers);
        return racers;
    }

    /// <summary>Sorts players by their victories in a row: those with about as many as the player come first, and of these, those near the player's
    /// level. Leaves out players with fewer victories than the player if enough others remain. If the strongest came first, the same four could be in
    /// the races of all their neighbours.</summary>
    internal static IEnumerable<PlayerDocument> Sort(List<PlayerDocument> found)
    {
        var streak = Contests.ponyRaceData.winnersStreak;
        var strong = found.FindAll(other => other.ponyRaceWinnersStreak >= streak);
        return (strong.Count >= Constants.ponyRaceParticipationMin - 1 ? strong : found)
            .OrderBy(other => Math.Abs(other.ponyRaceWinnersStreak - streak)).ThenBy(static other => Math.Abs(other.currentLevel - Player.Level));
    }

    /// <summary>Copies new results of other players to the racers. Nobody loses levels,
    /// and results that arrive late don't change the order of those who have finished.</summary>
    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        RefreshCompetitorDataLockState(competitors);
        var latest = GetMaxWinnersLastTick(competitors);
        var news = documents.OrderBy(static document => document.lastUpdateTicks)
            .Select(document => (Document: document, Racer: competitors.Find(racer => racer.GetID() == document.GetID()))).ToList();
        foreach (var (document, racer) in news) racer?.UpdateName(document);
        news.RemoveAll(static item => item.Racer is not { lockUpdate: false } racer
            || item.Document.currentLevel < Math.Max(racer.startLevel, racer.currentLevel)
            || item.Document.currentLevel == racer.currentLevel && item.Document.currentAllStarPlayCount == racer.currentAllStarPlayCount);
        foreach (var (document, racer) in news)
        {
            racer!.currentLevel = document.currentLevel;
            (racer.lastUpdateHour, racer.lastUpdateTicks) = (document.lastUpdateHour, ContestManager.ToGameClock(document.lastUpdateTicks));
            racer.currentAllStarPlayCount = Math.Max(racer.currentAllStarPlayCount, document.currentAllStarPlayCount);
            // Leave a prize for the player: the racer who would take the last one waits a level before the finish.
            if (racer.IsOverLevelPonyRace() && !Contests.IsOverLevelPonyRace()
                && competitors.Count(static other => other.IsOverLevelPonyRace()) >= Constants.ponyRaceTargetRanking)
                racer.currentLevel -= racer.GetPonyRaceCurrentLevel() - racer.startLevel - Constants.ponyRaceObjectiveCount + 1;
        }
        for (var i = 0; i < news.Count; i++) if (news[i].Racer!.lastUpdateTicks < latest) news[i].Racer!.lastUpdateTicks = latest + i + 1;
        RefreshCompetitorDataLockState(competitors);
        PlayOn(competitors);
        Cheats.MoveInRace(competitors, Player.Level, Contests.GetPonyRaceTotalClearCount());
    }

    static void RefreshCompetitorDataLockState(List<Competitor> racers)
    {
        foreach (var racer in racers)
        {
            if (racer.lockUpdate || !racer.IsOverLevelPonyRace()) continue;
            (racer.lockUpdate, racer.currentLevel) = (true, racer.startLevel + Constants.ponyRaceObjectiveCount);
        }
    }

    /// <summary>Returns when the last player has finished, or 0 if none has. Racers that the game has invented don't count.</summary>
    static long GetMaxWinnersLastTick(List<Competitor> racers) =>
        Math.Max(Contests.IsOverLevelPonyRace() ? Contests.ponyRaceData.lastUpdateTicks : 0,
            racers.Where(static racer => !racer.IsFakeUser() && racer.IsOverLevelPonyRace()).Select(static racer => racer.lastUpdateTicks)
            .DefaultIfEmpty().Max());
}
