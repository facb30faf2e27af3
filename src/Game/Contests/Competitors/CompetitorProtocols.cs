namespace Fernwick;

/// <summary>Keeps the competitors of a contest and their results in the player's record, so that they can be shown at any time.</summary>
public abstract class AFetchCompetitorsProtocol : AProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        /// <summary>`isFirstSet`: true for the competitors of a new contest. `isAdditionalProcess`: true for more competitors, who join the running
        /// one. If both are false, the list has new results of those who take part.</summary>
        public bool isFirstSet, isAdditionalProcess;
        public List<Competitor> userPlayDataList = [];
    }

    public sealed class ResponseParam : AResponseParam;

    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected static ConstData Constants => ConstDataManager.I.Data;

    /// <summary>Touches aren't blocked: results may arrive in the middle of a level.</summary>
    protected override bool EnableDimmer => false;

    /// <summary>Largest number of players in the contest, including the player.</summary>
    protected abstract int MostPlayers { get; }
    protected abstract List<Competitor> ListOf(PlayerRecord.ContestData contests);
    protected abstract void CopyStanding(Competitor from, Competitor to);

    /// <summary>Returns the competitor's result. The invented one with the lowest result is the first to make room for a real player.</summary>
    protected abstract int ResultOf(Competitor competitor);

    protected virtual bool CanJoin(Competitor competitor, List<Competitor> others) => true;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, competitors) = ((RequestParam)request, ListOf(record!.contests));
        if (own.isFirstSet) competitors.Clear();
        if (own.isFirstSet || own.isAdditionalProcess)
        {
            foreach (var joining in own.userPlayDataList)
                if (joining is not null && (own.isFirstSet || CanJoin(joining, competitors))) Seat(joining, competitors);
        }
        else foreach (var news in own.userPlayDataList) if (news is not null) Update(news, competitors);
        return new ResponseParam { record = record };
    }

    void Seat(Competitor joining, List<Competitor> competitors)
    {
        if (competitors.Count < MostPlayers - 1) competitors.Add(joining);
        else if (!joining.IsInvented() && competitors.Where(static held => held.IsInvented() && !held.lockUpdate).MinBy(ResultOf) is { } leaving)
            competitors[competitors.IndexOf(leaving)] = joining;
    }

    void Update(Competitor news, List<Competitor> competitors)
    {
        // Ignore late results of a competitor who has made room for another player, or who was in an earlier contest.
        if (competitors.Find(competitor => competitor.GetID() == news.GetID()) is not { } competitor) return;
        (competitor.nickName, competitor.face, competitor.lockUpdate) = (news.nickName, news.face, news.lockUpdate);
        (competitor.currentLevel, competitor.lastUpdateHour, competitor.lastUpdateTicks) =
            (news.currentLevel, news.lastUpdateHour, news.lastUpdateTicks);
        (competitor.gainToCome, competitor.gainComesTicks) = (news.gainToCome, news.gainComesTicks);
        CopyStanding(news, competitor);
    }
}

/// <summary>Asks for the prize of a contest that has ended.</summary>
public abstract class AContestPrizeRequest : ARequestParam
{
    public int rank;

    /// <summary>Name of the rival right behind the player; empty if the player is not among the first three.</summary>
    public string beaten = "";
}
