using System.Collections;
using System.Globalization;

namespace Fernwick;

/// <summary>The cloud of a game without a server: all other players are invented.
/// The game's own documents are only kept in memory, since it writes them again at every start.</summary>
public sealed class LocalCloud(string user, Crowd crowd, Func<DateTime> clock, string folder) : ICloud
{
    readonly Lock _access = new();
    readonly Dictionary<(string Collection, string ID), Fields> _documents = [];

    public string User => user;
    public string Address => "";

    // ---- accounts, which need a server

    public Task<List<AccountProvider>> GetProviders(CancellationToken stop = default) => Task.FromResult(new List<AccountProvider>());

    public string AccountPass { get; set; } = "";
    public Task SignIn(CancellationToken stop = default) => Task.CompletedTask;
    public Task<SignedIn?> SignIn(string provider, string proof, PresentAccount? present = null, CancellationToken stop = default) =>
        Task.FromResult<SignedIn?>(null);
    public Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default) =>
        Task.FromException<AccountState>(new InvalidOperationException("There are no accounts without a server."));

    // ---- time and documents

    public Task<DateTime> GetTime(CancellationToken stop = default) => Task.FromResult(clock());

    public Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default)
    {
        var now = clock();
        return Task.Run(() => ids.Select(id => Find(collection, id, now)).OfType<Fields>().ToList(), stop);
    }

    /// <summary>Returns invented players as they were at `until`, but the game's own document as it is now.</summary>
    public Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default)
    {
        var now = clock();
        return Task.Run(() => ids.Select(id => Find(CloudNames.LeagueCollectionID, id, until < now ? until : now)).OfType<Fields>().ToList(), stop);
    }

    Fields? Find(string collection, string id, DateTime now)
    {
        if (collection == CloudNames.GlobalRankingCollectionID)
            return id == CloudNames.GlobalDocumentID ? crowd.DescribeRanking(now)
                : RankingPlaces.Find(id) is { } place ? Ranking(place, now) : null;
        lock (_access)
        {
            if (_documents.TryGetValue((collection, id), out var document)) return (Fields)Copy(document)!;
        }
        return collection == CloudNames.LeagueCollectionID ? crowd.Find(id, now) : null;
    }

    public Task Write(string collection, string id, Fields fields, CancellationToken stop = default)
    {
        ArgumentException.ThrowIfNullOrEmpty(id);
        lock (_access) _documents[(collection, id)] = (Fields)Copy(fields)!;
        return Task.CompletedTask;
    }

    public Task DeleteEverything(CancellationToken stop = default)
    {
        lock (_access) _documents.Clear();
        return Task.CompletedTask;
    }

    /// <summary>Returns a copy with the types that a server would return: whole numbers as long, all others as double.</summary>
    static object? Copy(object? value) => value switch
    {
        null or string or bool or long or double => value,
        Fields fields => fields.ToDictionary(field => field.Key, field => Copy(field.Value)),
        IList list => list.Cast<object?>().Select(Copy).ToList(),
        float or decimal => Convert.ToDouble(value, CultureInfo.InvariantCulture),
        _ => Convert.ToInt64(value, CultureInfo.InvariantCulture),
    };

    // ---- other players

    public Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default)
    {
        var now = clock();
        return Task.Run(() => crowd.Find(search, search.Enough, now), stop);
    }

    Fields Ranking(string place, DateTime now)
    {
        var players = crowd.FindRanked(place, now);
        lock (_access) players.AddRange(_documents.Where(document => document.Key.Collection == CloudNames.LeagueCollectionID
                && crowd.Places.IsIn(place, document.Value.GetValueOrDefault(PlayerFields.Country) as string ?? ""))
            .Select(document => (Fields)Copy(document.Value)!));
        return new() { [CloudNames.UsersID] = Crowd.Rank(players).ToList<object?>() };
    }

    public Task Send(string path, Stream file, CancellationToken stop = default) => SentFiles.Keep(folder, path, file, stop);
}
