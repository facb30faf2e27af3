namespace Fernwick.CloudServer;

/// <summary>Handles requests to read other players' documents, to find players, and to write the player's own documents.
/// `hasAccounts`: true if players can sign in at this server.</summary>
public sealed class OtherPlayers(Documents documents, LeagueRules rules, Limits limits, bool hasAccounts, Func<DateTime> clock)
{
    const int MostIDs = 30, MostRankings = 2, MostWanted = 40, MostKeys = 10, HighestLevel = 1_000_000;

    /// <summary>Bytes that a document takes on the disk, with its indexes and its last version.</summary>
    const int BytesOfDocument = 16 << 10;

    readonly Ranking _ranking = new(documents, rules.Crowd);

    public void Map(IEndpointRouteBuilder players)
    {
        players.MapPost("/read/league", async (string[] ids, long? until) => List(await ReadLeague(Check(ids), until)));
        players.MapPost("/read/global_ranking", async (string[] ids) =>
            List(await Task.WhenAll(Check(ids, MostRankings).Select(id => _ranking.Read(id, clock())))));
        players.MapPost("/players", async (PlayerSearch search, Player player) => List(await FindPlayers(Check(search), player)));

        Write("league", async (id, player, sender, text) =>
        {
            var document = rules.ReadLeague(id, text, clock());
            await CheckOwner(id, player, sender);
            // Anybody can invent players without an account. So where players can have one, others find nobody without it, and each account once.
            var isHidden = hasAccounts && (player.Account is null || await documents.HasOtherID(player, id, clock()));
            await documents.WriteLeague(id, player, document, isHidden);
        });
        Write("base_users", async (id, player, sender, text) =>
        {
            var document = CloudJson.Write(rules.ReadProfile(text));
            await CheckOwner(id, player, sender);
            await documents.WriteOwn("base_users", id, player, document);
        });
        // Ignores the ID in the request: a report is always about its sender.
        Write("black_list_user", async (_, player, sender, text) =>
        {
            var document = CloudJson.Write(rules.ReadReport(text));
            await CheckOwner(player.Owner, player, sender);
            await documents.WriteOwn("black_list_user", player.Owner, player, document);
        });

        void Write(string collection, Func<string, Player, Sender, string, Task> write) =>
            players.MapPut($"/documents/{collection}/{{id}}", async (HttpContext context, Player player, string id) =>
            {
                using var body = new StreamReader(context.Request.Body);
                if (id.Length > Documents.LongestID) throw new Refusal($"An ID may have {Documents.LongestID} letters.");
                var sender = Sender.Of(context);
                limits.CountRecord(sender, player.Account?.Account, BytesOfDocument);
                using var turn = await limits.TakeWriter(sender, player.Owner, context.RequestAborted);
                await write(id, player, sender, await body.ReadToEndAsync());
            });

        async Task CheckOwner(string id, Player player, Sender sender)
        {
            // Players with an account have proved who they are.
            Action? count = player.Account is null ? () => limits.CountNewcomer(sender) : null;
            if (!await documents.Owns(player, id, count)) throw new Refusal("This ID belongs to somebody else.", StatusCodes.Status403Forbidden);
        }
    }

    static string[] Check(string?[] ids, int most = MostIDs)
    {
        if (ids.Length > most) throw new Refusal($"Nobody reads more than {most} of these at once.");
        return [.. ids.Select(static id => id ?? throw new Refusal("An ID is missing.")).Distinct()];
    }

    static PlayerSearch Check(PlayerSearch search)
    {
        if (search is { Lower: < 0 or > MostWanted } or { Upper: < 0 or > MostWanted } or { Enough: < 0 or > MostWanted })
            throw new Refusal($"Nobody looks for more than {MostWanted} players.");
        if (search.Level is < 0 or > HighestLevel || search.Names is null) throw new Refusal("Nobody is at such a level, or the names are missing.");
        if (search.SeenIn is { Count: > MostKeys } || search.SeenIn?.Contains(null!) is true)
            throw new Refusal($"A search has {MostKeys} times at most.");
        if (search.SeenIn is null && search.Cycle <= 0 && !search.IsLastLevel) throw new Refusal("A search needs times, or an arena.");
        return search;
    }

    async Task<IEnumerable<string?>> ReadLeague(string[] ids, long? until)
    {
        var now = clock();
        var time = until is { } ticks && ticks > 0 && ticks < now.Ticks ? new DateTime(ticks, DateTimeKind.Utc) : (DateTime?)null;
        var real = ids.Where(static id => !Crowd.IsInvented(id)).ToArray();
        var known = real.Length == 0 ? [] : await documents.ReadLeague(real, time ?? DateTime.MaxValue);
        return ids.Select(id =>
            (known.GetValueOrDefault(id) ?? rules.Crowd.Find(id, time ?? now)) is { } document ? CloudJson.Write(document) : null);
    }

    /// <summary>Returns real players, and invented ones if there are too few.</summary>
    async Task<IEnumerable<string>> FindPlayers(PlayerSearch search, Player player)
    {
        // An arena that is over can no longer be joined.
        if (search.Cycle > 0 && search.Cycle + Crowd.ArenaLength.Ticks <= clock().Ticks) return [];
        var found = await documents.FindPlayers(search, rules.FarthestInArena, clock());
        var names = new HashSet<string>(search.Names, StringComparer.OrdinalIgnoreCase);
        if (!hasAccounts || player.Account is null)
        {
            // Players with the same name may be one person with two computers, or with an account that was signed out: the one whom the server has
            // known for longest counts, so that no stranger takes a friend's place.
            var chosen = found.OrderBy(static each => each.Since).Where(each => names.Add(each.Name)).ToHashSet();
            found.RemoveAll(each => !chosen.Contains(each));
        }
        var real = found.ToLookup(static each => each.IsBelow, static each => each.Fields);
        var lacking = search.Enough - found.Count;
        if (lacking <= 0) return [.. real[true], .. real[false]];
        var invented = rules.Crowd.Find(search, lacking, clock())
            .ToLookup(villager => villager.NumberOf(PlayerFields.Level) < search.Level, CloudJson.Write);
        return [.. real[true], .. invented[true], .. real[false], .. invented[false]];
    }

    static IResult List(IEnumerable<string?> found) =>
        Results.Text($"[{string.Join(',', found.Where(static document => document is not null))}]", "application/json");
}
