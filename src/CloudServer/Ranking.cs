using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Fernwick.CloudServer;

/// The best hundred of the world and of each country. They change every hour for a game, and are read once a minute by a server.
public sealed partial class Ranking(Documents documents, Crowd crowd)
{
    static readonly TimeSpan kept = TimeSpan.FromMinutes(1);

    /// What the game's lists use.
    static readonly string[] shown = ["999", "0", "3", "7", "10", "11", "12", "13", "15", "17", "18"];

    readonly ConcurrentDictionary<string, (DateTime Until, Task<string> List)> lists = new();

    public async Task<string?> Read(string id, DateTime now)
    {
        if (id == CloudNames.GLOBAL_DOCUMENT_ID) return CloudJson.Write(crowd.DescribeRanking(now));
        if (ListName().Match(id) is not { Success: true } match) return null;
        var place = match.Groups[1].Value is { Length: 2 } country ? country : "";
        if (!lists.TryGetValue(place, out var list) || list.Until < now) lists[place] = list = (now + kept, Make(place, now));
        try
        {
            return await list.List;
        }
        catch
        {
            lists.TryRemove(place, out _);
            throw;
        }
    }

    async Task<string> Make(string country, DateTime now)
    {
        var best = (await documents.FindBest(country == "" ? null : country)).ConvertAll(CloudJson.ReadFields);
        if (country == "" && best.Count < Crowd.Ranked) best.AddRange(crowd.FindRanked(now));
        return CloudJson.Write(new Fields { [CloudNames.USERS_ID] = Crowd.Rank(best)
            .Select(static player => player.Where(static field => shown.Contains(field.Key)).ToDictionary()) });
    }

    [GeneratedRegex(@"^top_one_hundred_(world|[a-z]{2})_users\z")]
    private static partial Regex ListName();
}
