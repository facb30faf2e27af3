namespace Fernwick;

public sealed partial class PonyRaceMatching : AMatching
{
    protected override ProtocolID Protocol => ProtocolID.PonyRaceFetchUserData;
    protected override int MostPlayers => Constants.ponyRaceParticipationMax;
    protected override List<Competitor> Present => Contests.ponyRaceData.GetCompetitorList() ?? [];
    protected override bool IsOver => Contests.IsEndedPonyRace();
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.ponyRaceLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterPonyRaceEndedFetch;

    /// The cloud's invented players go by the clock, and would arrive while the player sleeps: they only take places that are free later.
    /// Those that fill the field at the start run while the player plays.
    protected override PlayerSearch MakeSearch(bool moreUser) =>
        new(Player.UserUID!, Player.Level, Constants.ponyRaceCloudSearchCount, Constants.ponyRaceCloudSearchCount,
            moreUser ? Room : 0) { SeenIn = ContestManager.MakeKeysOfLast(Cheats.IsRaceSearchEasy
                ? int.MaxValue : Constants.ponyRaceSearchTimeInMinutes) };

    /// Those who win as often as the player come first. Nobody is ahead at the start.
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (moreUser) found.RemoveAll(other => Present.Exists(competitor => competitor.GetID() == other.GetID()));
        var equals = found.FindAll(static other => other.ponyRaceWinnersStreak >= Contests.ponyRaceData.winnersStreak);
        var racers = (equals.Count >= Constants.ponyRaceParticipationMin - 1 ? equals : found)
            .OrderByDescending(static other => other.ponyRaceWinnersStreak)
            .Take(moreUser ? Room : MostPlayers - 1).Select(static other =>
            {
                var racer = other.ToCompetitor();
                (racer.startScore, racer.startLevel, racer.startAllStarPlayCount) =
                    (racer.currentScore, racer.currentLevel, racer.currentAllStarPlayCount);
                return racer;
            }).ToList();
        if (!moreUser) FillPonyRaceUserData(racers);
        return racers;
    }

    /// Nobody falls back, and who has arrived stays there. What is heard too late changes no order at the finish.
    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        RefreshCompetitorDataLockState(competitors);
        var news = documents.ConvertAll(document => (Document: document, Racer: competitors.Find(racer => racer.GetID() == document.GetID())));
        news.RemoveAll(static item => item.Racer is not { lockUpdate: false } racer
            || item.Document.currentLevel < Math.Max(racer.startLevel, racer.currentLevel)
            || item.Document.currentLevel == racer.currentLevel && item.Document.currentAllStarPlayCount == racer.currentAllStarPlayCount);
        foreach (var (document, racer) in news)
        {
            racer!.HearName(document);
            racer.currentLevel = document.currentLevel;
            (racer.lastUpdateHour, racer.lastUpdateTicks) = (document.lastUpdateHour, ContestManager.ToGameClock(document.lastUpdateTicks));
            racer.currentAllStarPlayCount = Math.Max(racer.currentAllStarPlayCount, document.currentAllStarPlayCount);
        }
        var latest = GetMaxWinnersLastTick(competitors);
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

    /// When the last of those who are there has arrived, the player too.
    static long GetMaxWinnersLastTick(List<Competitor> racers) =>
        Math.Max(Contests.IsOverLevelPonyRace() ? Contests.ponyRaceData.lastUpdateTicks : 0,
            racers.Where(static racer => !racer.IsFakeUser() && racer.IsOverLevelPonyRace()).Select(static racer => racer.lastUpdateTicks)
            .DefaultIfEmpty().Max());
}
