using System.Collections.Concurrent;
using static Fernwick.PlayerFields;

namespace Fernwick.CloudServer;

/// <summary>The rankings of the world, of each country and of the region.
/// Each server reads them once a minute at most, and games ask for them every ten minutes.</summary>
public sealed class Ranking(Documents documents, Crowd crowd)
{
    static readonly TimeSpan _kept = TimeSpan.FromMinutes(1);

    /// <summary>Fields that the game shows in rankings.</summary>
    static readonly string[] _shown =
        [ID, Device, Level, ToldAt, Name, Arena, ArenaEntered, Trophies, LastTrophies, Rounds, LevelWonAt, Country, Face];

    readonly ConcurrentDictionary<string, (DateTime At, Task<string> List)> _lists = new();

    public async Task<string?> Read(string id, DateTime now)
    {
        if (id == CloudNames.GlobalDocumentID) return CloudJson.Write(crowd.DescribeRanking(now));
        // Return null for a country without a ranking of its own: its players are in the region's ranking.
        if (RankingPlaces.Find(id) is not { } place
            || place is not (RankingPlaces.World or RankingPlaces.Region) && !crowd.Places.Countries.Contains(place)) return null;
        if (!_lists.TryGetValue(place, out var list) || (now - list.At).Duration() > _kept) _lists[place] = list = (now, Make(place, now));
        try
        {
            return await list.List;
        }
        catch
        {
            _lists.TryRemove(place, out _);
            throw;
        }
    }

    async Task<string> Make(string place, DateTime now)
    {
        var best = (await documents.FindBest(place, crowd.Places.Countries)).ConvertAll(CloudJson.ReadFields);
        // Invented players only take places that are left.
        if (best.Count < Crowd.Ranked) best.AddRange(Crowd.Rank(crowd.FindRanked(place, now)).Take(Crowd.Ranked - best.Count));
        return CloudJson.Write(new Fields { [CloudNames.UsersID] = Crowd.Rank(best)
            .Select(static player => player.Where(static field => _shown.Contains(field.Key)).ToDictionary()) });
    }
}
