namespace Fernwick;

/// Finds the players of one contest, and keeps their standings up to date. All that is heard goes into the player's record.
public abstract partial class AMatching
{
    const float SecondsBetweenLooks = 1;

    readonly CloudQuestion _search = new(), _standings = new();

    protected static ConstData Constants => ConstDataManager.I.Data;
    protected static PlayerView Player => Global.Player!;
    protected static PlayerRecord.ContestData Contests => Player.Contests;

    protected static ContestCheats Cheats => Global.ContestManager.Cheats;

    protected abstract ProtocolID Protocol { get; }
    protected abstract int MostPlayers { get; }

    /// Those who take part already.
    protected abstract List<Competitor> Present { get; }

    protected abstract PlayerSearch MakeSearch(bool moreUser);

    /// Who of those that were found takes part. Nobody, when they are too few for a contest.
    protected abstract List<Competitor> Choose(List<PlayerDocument> found, bool moreUser);

    /// Takes over what is new.
    protected abstract void Merge(List<PlayerDocument> documents, List<Competitor> competitors);

    /// Where the time has brought the invented ones.
    protected virtual void PlayOn(List<Competitor> competitors) { }

    /// Where others come later, one may begin alone.
    protected virtual bool CanBeginAlone => false;

    /// Nothing will change any more.
    protected abstract bool IsOver { get; }

    protected abstract ref long LastSyncTick(PlayerNotes notes);
    protected abstract ref bool AfterEndedFetch(PlayerNotes notes);

    /// Invented players make room for real ones.
    protected int Room => MostPlayers - 1 - Present.Count(static competitor => !competitor.IsInvented());

    bool IsFull => Present.Count >= MostPlayers - 1;

    /// When the others' standings stop to count, in UTC.
    protected virtual DateTime End => DateTime.MaxValue;

    protected virtual Task<List<Fields>> ReadStandings(ICloud cloud, List<string> ids, CancellationToken stop) => cloud.ReadStandings(ids, End, stop);

    /// Without a contest there is no end.
    protected static DateTime At(long utcTicks) => utcTicks > 0 ? new(utcTicks) : DateTime.MaxValue;

    // ---- matching

    /// Where the game answers itself, the first search works out how far its whole crowd is. Begun while an invitation is read, it keeps nobody
    /// waiting who joins in.
    public void ThinkAhead()
    {
        if (CloudLink.I is { IsAlone: true, Cloud: var cloud }) cloud.FindPlayers(MakeSearch(moreUser: false));
    }

    /// Finds the players of a new contest, or more for the running one. Answers whether it has players then. Nobody joins after the end.
    public Wait Prepare(FetchData how, bool moreUser, Action<bool>? onEnd = null)
    {
        if (!moreUser || !IsOver && (CloudLink.I.IsAlone ? !IsFull : Room > 0)) return ProtocolManager.I.StartRoutine(Process());
        onEnd?.Invoke(true);
        return Wait.Seconds(0);

        IEnumerator<Wait> Process()
        {
            var search = MakeSearch(moreUser);
            if (moreUser && IsFull) search = search with { Enough = 0 };
            List<Fields>? found = null;
            yield return _search.Ask(how, (cloud, stop) => cloud.FindPlayers(search, stop), answer => found = answer);
            var competitors = found is null ? [] : Choose(OthersIn(found), moreUser);
            var isEnough = found is not null && (competitors.Count > 0 || CanBeginAlone && !moreUser);
            Names.Introduce(competitors, moreUser ? Present : []);
            if (isEnough) yield return Store(competitors, isFirstSet: !moreUser, isAdditional: moreUser);
            onEnd?.Invoke(isEnough || found is not null && Present.Count > 0);
        }
    }

    /// Each of the others once, real players first. Only an ID is nobody else's: all the rest can be copied.
    static List<PlayerDocument> OthersIn(List<Fields> found) =>
        [.. Read(found)
            .Where(static other => other.GetID() != Player.UserUID)
            .DistinctBy(static other => other.GetID()).OrderBy(static other => other.IsInvented())];

    static List<PlayerDocument> Read(List<Fields> documents)
    {
        var heard = PlayerDocument.ReadAll(documents);
        Global.ContestManager.KnownPlayers.Keep(heard);
        return heard;
    }

    // ---- standings

    /// Answers whether the standings are up to date.
    public Wait Fetch(FetchData how, Action<bool>? onEnd = null)
    {
        if (Global.Notes is { } notes && !AfterEndedFetch(notes) && !IsFresh(LastSyncTick(notes), how.LifeTimeInSeconds))
            return ProtocolManager.I.StartRoutine(Process());
        onEnd?.Invoke(ContestManager.IsConnected);
        return Wait.Seconds(0);

        IEnumerator<Wait> Process()
        {
            List<string> ids = [.. Present.Where(static competitor => !competitor.IsFakeUser()).Select(static competitor => competitor.GetID())];
            var asked = GameTimeManager.UtcNow.Ticks;
            List<Fields>? documents = null;
            yield return _standings.Ask(how, (cloud, stop) => ReadStandings(cloud, ids, stop),
                answer => documents = answer);
            if (documents is not null)
            {
                // The level that ends now has moved some of them already.
                while (ProtocolManager.I.IsRunning) yield return Wait.NextFrame;
                var competitors = Present.ConvertAll(CloudType.Copy);
                Merge(Read(documents), competitors);
                yield return Store(competitors, false, false);
            }
            Global.ChangeNotes(notes =>
            {
                // Somebody who asked later has heard already: that is no older for it.
                if (LastSyncTick(notes) is var last && last > asked && last <= GameTimeManager.UtcNow.Ticks) return;
                LastSyncTick(notes) = documents is null ? 0 : asked;
                AfterEndedFetch(notes) = documents is not null && Present.Count > 0 && IsOver;
            });
            onEnd?.Invoke(documents is not null);
        }
    }

    /// Notes where the time has brought the invented ones.
    public Wait GoOn()
    {
        var competitors = Present.ConvertAll(CloudType.Copy);
        PlayOn(competitors);
        return Store(competitors, false, false);
    }

    /// Shows the standings anew each time an invented one has got on.
    public IEnumerator<Wait> Follow(Action show)
    {
        for (var seen = SumOfSteps(Present); !IsOver; )
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (ProtocolManager.I.IsRunning || IsOver) continue;
            var competitors = Present.ConvertAll(CloudType.Copy);
            PlayOn(competitors);
            if (SumOfSteps(competitors) == seen) continue;
            yield return GoOn();
            seen = SumOfSteps(Present);
            show();
        }

        static int SumOfSteps(List<Competitor> competitors) =>
            competitors.Sum(static rival => rival.currentScore + rival.currentLevel - rival.GetGainToCome(GameTimeManager.UtcNow.Ticks));
    }

    /// A clock that was set back makes nothing fresh.
    internal static bool IsFresh(long lastSyncTicks, float dataLifeTime) =>
        TimeSpan.FromTicks(GameTimeManager.UtcNow.Ticks - lastSyncTicks).TotalSeconds is >= 0 and var age && age < dataLifeTime;

    Wait Store(List<Competitor> competitors, bool isFirstSet, bool isAdditional) =>
        ProtocolManager.I.Ask<AFetchCompetitorsProtocol.ResponseParam>(Protocol, new AFetchCompetitorsProtocol.RequestParam
        {
            isFirstSet = isFirstSet, isAdditionalProcess = isAdditional, userPlayDataList = competitors,
        });
}
