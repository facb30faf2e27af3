/*
 * Keeps the other players of three contests up to date in the record. The base class handles the
 * whole request: it replaces the list, adds to it, or changes the entries already there. Each
 * derived class supplies only what differs, namely the list, the limit, the score fields and, for
 * the league, a check on who may be added. The work is done in place on the record's own list,
 * which is why the answer needs nothing but the record.
 */
namespace Fernwick;

using Competitor = ServerUserData.MultiPlayUserData;

/// What was heard of the other players in a contest. They are kept in the record, so that their standings can be shown at any time.
public abstract class AFetchCompetitorsProtocol : AProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        /// The players of a new contest, or more of them for the running one. Otherwise these are news of those who are there.
        public bool isFirstSet, isAdditionalProcess;
        public List<Competitor> userPlayDataList = [];
    }

    public sealed class ResponseParam : AResponseParam;

    protected static ConstData Constants => ConstDataManager.I.Data;

    /// With the player.
    protected abstract int MostPlayers { get; }
    protected abstract string Name { get; }
    /// <summary>
    /// Must hand out the list held by the record, not a copy, as OnRequest clears and fills it in
    /// place. The overrides store a new list where there was none, so the result is not null.
    /// </summary>
    protected abstract List<Competitor> ListOf(ServerUserData.AsyncMultiPlayData contests);
    /// <summary>
    /// Only the score fields of this contest. Update has copied the level, name and times before it
    /// calls this.
    /// </summary>
    protected abstract void CopyStanding(Competitor from, Competitor to);
    /// <summary>
    /// Asked only for additions, with the players already in the list. A first set skips it, its
    /// list having just been emptied.
    /// </summary>
    protected virtual bool CanJoin(Competitor competitor, List<Competitor> others) => true;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (own, competitors) = ((RequestParam)request, ListOf(record!.multiPlayData));
        // Has to come before the room is counted below, or the old players would take places from
        // the new ones.
        if (own.isFirstSet) competitors.Clear();
        if (own.isFirstSet || own.isAdditionalProcess)
        {
            // FindAll builds its list at once, so null entries are gone before Take counts and do
            // not use up a place.
            var joining = own.userPlayDataList.FindAll(competitor => competitor is not null && (own.isFirstSet || CanJoin(competitor, competitors)));
            // One place is kept for the player. With a limit of 5 and 3 others present, 5 - 1 - 3
            // leaves room for one more; at zero or below, Take yields nothing and the list stays
            // as it is.
            competitors.AddRange(joining.Take(MostPlayers - 1 - competitors.Count));
        }
        else foreach (var news in own.userPlayDataList) if (news is not null) Update(news, competitors);
        return new ResponseParam { serverUserData = record };
    }

    /// <summary>
    /// Changes the stored entry with the same ID and leaves its other fields alone. News of a
    /// player who is not in the list is logged and dropped; it does not add one.
    /// </summary>
    void Update(Competitor news, List<Competitor> competitors)
    {
        if (competitors.Find(competitor => competitor.GetID() == news.GetID()) is not { } competitor)
        {
            Log.Error("Protocol", $"Can't Find {Name} User Data");
            return;
        }
        (competitor.currentLevel, competitor.nickName, competitor.lastUpdateHour, competitor.lastUpdateTick) = (news.currentLevel, news.nickName, news.lastUpdateHour, news.lastUpdateTick);
        CopyStanding(news, competitor);
    }
}

public sealed class Protocol_ForestLeagueFetchUserData : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override string Name => "Forest League";
    protected override List<Competitor> ListOf(ServerUserData.AsyncMultiPlayData contests) => contests.forestLeagueData.competitorList ??= [];
    protected override void CopyStanding(Competitor from, Competitor to) => to.currentScore = from.currentScore;
    /// <summary>
    /// An addition whose ID is already listed is passed over and the stored entry stays as it was;
    /// only news changes it.
    /// </summary>
    protected override bool CanJoin(Competitor competitor, List<Competitor> others) => !others.Exists(other => other.GetID() == competitor.GetID());
}

public sealed class Protocol_PonyRaceFetchUserData : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceFetchUserData;
    protected override int MostPlayers => Constants.ponyRaceParticipationMax;
    protected override string Name => "Pony Race";
    protected override List<Competitor> ListOf(ServerUserData.AsyncMultiPlayData contests) => contests.ponyRaceData.competitorList ??= [];
    protected override void CopyStanding(Competitor from, Competitor to) => (to.currentScore, to.currentAllStarPlayCount) = (from.currentScore, from.currentAllStarPlayCount);
}

public sealed class Protocol_AllStarArenaFetchUserData : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaFetchUserData;
    protected override int MostPlayers => Constants.allStarArenaParticipationMax;
    protected override string Name => "All Star Arena";
    protected override List<Competitor> ListOf(ServerUserData.AsyncMultiPlayData contests) => contests.allStarData.competitorList ??= [];
    protected override void CopyStanding(Competitor from, Competitor to) => (to.currentTrophy, to.prevTrophy) = (from.currentTrophy, from.prevTrophy);
}
