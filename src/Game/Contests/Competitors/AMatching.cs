namespace Fernwick;

/// <summary>Finds the competitors for one contest and keeps their results up to date, in the player's record.</summary>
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

    /// <summary>The competitors of the running contest.</summary>
    protected abstract List<Competitor> Participants { get; }

    protected abstract PlayerSearch MakeSearch(bool moreUser);

    /// <summary>Chooses the competitors from the players that were found. Returns none if there are too few for a contest.</summary>
    protected abstract List<Competitor> Choose(List<PlayerDocument> found, bool moreUser);

    /// <summary>Copies new results from the documents to the competitors.</summary>
    protected abstract void Merge(List<PlayerDocument> documents, List<Competitor> competitors);

    /// <summary>Updates the results of the invented competitors to the present time.</summary>
    protected virtual void PlayOn(List<Competitor> competitors) { }

    /// <summary>True if a contest can begin without competitors, because they join later.</summary>
    protected virtual bool CanBeginAlone => false;

    /// <summary>True if the results can't change any more.</summary>
    protected abstract bool IsOver { get; }

    protected abstract ref long LastSyncTick(PlayerNotes notes);
    protected abstract ref bool AfterEndedFetch(PlayerNotes notes);

    /// <summary>Places for real players: free ones, and those of invented players, who make room for them.</summary>
    protected int Room => MostPlayers - 1 - Participants.Count(static competitor => !competitor.IsInvented());

    bool IsFull => Participants.Count >= MostPlayers - 1;

    /// <summary>UTC time after which results of other players no longer count.</summary>
    protected virtual DateTime End => DateTime.MaxValue;

    /// <summary>Converts UTC ticks to a time. Returns `DateTime.MaxValue` for 0 ticks, which mean that there is no contest.</summary>
    protected static DateTime At(long utcTicks) => utcTicks > 0 ? new(utcTicks) : DateTime.MaxValue;

    // ---- matching

    /// <summary>Called when an invitation opens. Without a server, the first search computes the levels of all invented players:
    /// doing this now saves the player the wait.</summary>
    public void PrepareSearch()
    {
        if (CloudLink.I is { IsAlone: true, Cloud: var cloud }) cloud.FindPlayers(MakeSearch(moreUser: false));
    }

    /// <summary>Finds the competitors of a new contest or, with `moreUser`, more for the running one. Then calls `onEnd` with true if there are
    /// enough. Nobody joins a contest that is over.</summary>
    public Wait Prepare(FetchData how, bool moreUser, Action<bool>? onEnd = null)
    {
        if (!moreUser || !IsOver && (CloudLink.I.IsAlone ? !IsFull : Room > 0)) return ProtocolManager.I.StartRoutine(Process());
        onEnd?.Invoke(true);
        return Wait.Seconds(0);

        IEnumerator<Wait> Process()
        {
            var present = moreUser ? Participants : [];
            var search = MakeSearch(moreUser) with
            {
                Names = [Contests.nickName ?? "", .. present.Where(static rival => !rival.IsInvented()).Select(static rival => rival.nickName ?? "")],
            };
            if (moreUser && IsFull) search = search with { Enough = 0 };
            List<Fields>? found = null;
            yield return _search.Ask(how, (cloud, stop) => cloud.FindPlayers(search, stop), answer => found = answer);
            var competitors = found is null ? [] : Choose(OthersIn(found), moreUser);
            var isEnough = found is not null && (competitors.Count > 0 || CanBeginAlone && !moreUser);
            Names.Introduce(competitors, present);
            if (isEnough) yield return Store(competitors, isFirstSet: !moreUser, isAdditional: moreUser);
            onEnd?.Invoke(isEnough || found is not null && Participants.Count > 0);
        }
    }

    /// <summary>Returns each other player once, real ones first. Compares only the IDs,
    /// because all other fields can be copied from another player's document.</summary>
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

    /// <summary>Asks for the results of the competitors unless they are up to date.
    /// Then tells `onEnd` whether the results are up to date now.</summary>
    public Wait Fetch(FetchData how, Action<bool>? onEnd = null)
    {
        if (Global.Notes is { } notes && !AfterEndedFetch(notes) && !IsFresh(LastSyncTick(notes), how.LifeTimeInSeconds))
            return ProtocolManager.I.StartRoutine(Process());
        onEnd?.Invoke(ContestManager.IsConnected);
        return Wait.Seconds(0);

        IEnumerator<Wait> Process()
        {
            List<string> ids =
                [.. Participants.Where(static competitor => !competitor.IsFakeUser()).Select(static competitor => competitor.GetID())];
            var (asked, end) = (GameTimeManager.UtcNow.Ticks, End);
            List<Fields>? documents = null;
            yield return _standings.Ask(how, (cloud, stop) => cloud.ReadStandings(ids, end, stop), answer => documents = answer);
            if (documents is not null)
            {
                // Wait while a level is being saved, because this changes the results of invented competitors.
                while (ProtocolManager.I.IsRunning) yield return Wait.NextFrame;
                var competitors = Participants.ConvertAll(CloudType.Copy);
                Merge(Read(documents), competitors);
                yield return Store(competitors, false, false);
            }
            Global.ChangeNotes(notes =>
            {
                // If a later question was answered first, keep the time of that question.
                if (LastSyncTick(notes) is var last && last > asked && last <= GameTimeManager.UtcNow.Ticks) return;
                LastSyncTick(notes) = documents is null ? 0 : asked;
                AfterEndedFetch(notes) = documents is not null && Participants.Count > 0 && IsOver;
            });
            onEnd?.Invoke(documents is not null);
        }
    }

    /// <summary>Finds more competitors for the running contest and then asks for the results of all, while the player waits. Tells `onEnd` whether
    /// the results are up to date now.</summary>
    public IEnumerator<Wait> Renew(string dimmerID, Action<bool> onEnd)
    {
        var hasRivals = false;
        yield return Prepare(FetchData.ForPlayer(dimmerID), moreUser: true, isReady => hasRivals = isReady);
        // After a question without an answer, a second one would only let the player wait twice as long.
        if (!hasRivals && ContestManager.IsOffline) onEnd(false);
        else yield return Fetch(FetchData.ForPlayer(dimmerID), onEnd);
    }

    /// <summary>Updates the results of the invented competitors to the present time, and saves them.</summary>
    public Wait UpdateInvented() => Store(FindPresent(), false, false);

    /// <summary>Returns copies of the competitors, in which the invented ones have their results of the present time.</summary>
    List<Competitor> FindPresent()
    {
        var competitors = Participants.ConvertAll(CloudType.Copy);
        PlayOn(competitors);
        return competitors;
    }

    /// <summary>Keeps the results of the invented competitors up to date until the contest is over,
    /// and calls `show` each time a result has changed.</summary>
    public IEnumerator<Wait> Follow(Action show)
    {
        for (var seen = SumOfSteps(Participants); !IsOver; )
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (ProtocolManager.I.IsRunning || IsOver) continue;
            var competitors = FindPresent();
            if (SumOfSteps(competitors) == seen) continue;
            yield return Store(competitors, false, false);
            seen = SumOfSteps(Participants);
            show();
        }

        static int SumOfSteps(List<Competitor> competitors) =>
            competitors.Sum(static rival => rival.currentScore + rival.currentLevel - rival.GetGainToCome(GameTimeManager.UtcNow.Ticks));
    }

    /// <summary>Returns false if the clock was set back, which makes the age negative.</summary>
    internal static bool IsFresh(long lastSyncTicks, float dataLifeTime) =>
        TimeSpan.FromTicks(GameTimeManager.UtcNow.Ticks - lastSyncTicks).TotalSeconds is >= 0 and var age && age < dataLifeTime;

    Wait Store(List<Competitor> competitors, bool isFirstSet, bool isAdditional) =>
        ProtocolManager.I.Ask<AFetchCompetitorsProtocol.ResponseParam>(Protocol, new AFetchCompetitorsProtocol.RequestParam
        {
            isFirstSet = isFirstSet, isAdditionalProcess = isAdditional, userPlayDataList = competitors,
        });
}
