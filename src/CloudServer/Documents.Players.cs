namespace Fernwick.CloudServer;

/// <summary>The documents that players write about themselves. Each player has one in the table `league`, whose fields have names in the view
/// `players`, one profile, and at most one report about themselves.</summary>
public sealed partial class Documents
{
    const int TriesToWrite = 5;

    /// <summary>Longest time that a search looks back, in days.</summary>
    const int MostDays = 8;

    /// <summary>Part of a statement that writes a player's ($1) document with another ID ($2) than before:
    /// whom the operator has renamed or hidden stays so.</summary>
    const string Moderated = """
        moderated as (insert into moderation select $2, name from moderation join player_ids using (id)
            where owner = $1 limit 1 on conflict do nothing)
        """;

    /// <summary>A league document that is there already.</summary>
    sealed record Known(long Version, string Fields, string? Past, Pace Pace);

    /// <summary>Writes a league document. The caller has checked that the player owns the ID.
    /// `isHidden`: true if others don't find this player.</summary>
    public async Task WriteLeague(string id, Player player, Fields document, bool isHidden)
    {
        for (var tries = 0; tries < TriesToWrite; tries++)
        {
            var known = (await Ask("select version, fields::text, past::text, days, busy_until from league where id = $1",
                static row => new Known(row.GetInt64(0), row.GetString(1), TextOf(row, 2), ReadPace(row, 3)), id)).SingleOrDefault();
            // Each try begins with the player's own results, since `LeagueRules.Bound` changes them.
            var changed = new Fields(document);
            if (known is null ? await Add(id, player, changed, isHidden) : await Replace(known, id, player, changed, isHidden)) return;
        }
        throw Refusal.TooMuch;
    }

    /// <summary>Returns false if another request has added the document meanwhile.</summary>
    async Task<bool> Add(string id, Player player, Fields document, bool isHidden)
    {
        // Compare with the deleted document: deleting and writing it again must not bring more progress than the player can have made. The time
        // counts from the last document with any of the player's IDs, so that nobody wins under several of them at once. This ID may have passed to
        // the player's account meanwhile.
        var last = (await Ask($"""
            select (select last::text from player_ids where id = $2), 0, coalesce(max(busy), 0), coalesce(max(told), 0) from
                (select busy_until as busy, (last->>'{PlayerFields.ToldAt}')::bigint as told from player_ids where owner = $1 or id = $2
                union all select busy_until, (fields->>'{PlayerFields.ToldAt}')::bigint from league where owners && array[$1]) own
            """, static row => (Text: TextOf(row, 0), Pace: ReadPace(row, 1), ToldAt: row.GetInt64(3)), player.Owner, id))[0];
        var before = last.Text is null ? null : new Fields(CloudJson.ReadFields(last.Text)) { [PlayerFields.ToldAt] = last.ToldAt };
        var pace = LeagueRules.Bound(document, before, last.Pace);
        return await Ask($"""
            with {OthersGone("league")}, {Moderated}
            insert into league (id, owners, fields, is_ranked, days, busy_until, is_left) values ($2, array[$1], $3, $4, $5, $6, $7)
            on conflict do nothing returning 1
            """, static _ => 0, player.Owner, id, new Json(CloudJson.Write(document)),
            LeagueRules.IsRanked(document, pace), pace.Days, pace.BusyUntil, isHidden) is [_];
    }

    /// <summary>Returns false if another request has changed the document meanwhile.</summary>
    async Task<bool> Replace(Known known, string id, Player player, Fields document, bool isHidden)
    {
        var before = CloudJson.ReadFields(known.Fields);
        var pace = LeagueRules.Bound(document, before, known.Pace);
        // Days only count while others can meet the player: IDs without an account cost nothing, and must not grow old in store.
        if (isHidden) pace = pace with { Days = known.Pace.Days };
        var past = Standings.Keep(known.Past, before, new(document.NumberOf(PlayerFields.ToldAt), DateTimeKind.Utc));
        return await Ask($"""
            with {OthersGone("league")}, {Moderated}
            update league set owners = array[$1], version = nextval('versions'), fields = $4, past = $5, is_ranked = $6, days = $7,
                busy_until = $8, written = current_date, is_left = $9 where id = $2 and version = $3 returning 1
            """, static _ => 0, player.Owner, id, known.Version, new Json(CloudJson.Write(document)), past is null ? DBNull.Value : new Json(past),
            LeagueRules.IsRanked(document, pace), pace.Days, pace.BusyUntil, isHidden) is [_];
    }

    static Pace ReadPace(Npgsql.NpgsqlDataReader row, int column) => new(row.GetInt32(column), row.GetInt64(column + 1));

    /// <summary>Writes a profile or a report. The caller has checked that the player owns the ID.
    /// A document with a new ID replaces the player's last one.</summary>
    public Task WriteOwn(string collection, string id, Player player, string fields) => Ask($"""
        with {OthersGone(collection)} insert into {collection} as old (id, owners, fields) values ($2, array[$1], $3) on conflict (id) do update
        set owners = array[$1], version = nextval('versions'), fields = $3, written = current_date returning 1
        """, static _ => 0, player.Owner, id, new Json(fields));

    /// <summary>Returns league documents by their IDs. If a player has written again since `until`, the document has the results of that time.
    /// Players who came later are left out.</summary>
    public async Task<Dictionary<string, Fields>> ReadLeague(string[] ids, DateTime until)
    {
        // The database chooses the results: a player can have those of many weeks, and this is asked for thirty players at once.
        var found = await Ask($"""
            select id, renamed(fields, name)::text, (select standing::text from jsonb_array_elements(past) with ordinality each(standing, place)
                where (fields->>'{PlayerFields.ToldAt}')::bigint > $2 and (standing->>'{PlayerFields.ToldAt}')::bigint <= $2
                order by place desc limit 1)
            from league left join moderation using (id) where id = any($1) and (moderation.id is null or name is not null)
            """, static row => (ID: row.GetString(0), Fields: CloudJson.ReadFields(row.GetString(1)), Then: TextOf(row, 2)), ids, until.Ticks);
        return found.Where(each => each.Then is not null || each.Fields.NumberOf(PlayerFields.ToldAt) <= until.Ticks)
            .ToDictionary(static each => each.ID, static each => each.Then is null ? each.Fields : Standings.PutBack(each.Fields, each.Then));
    }

    static string? TextOf(Npgsql.NpgsqlDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);

    // ---- searches: each reads a few rows of an index, below the level and above it, and the documents of those that it has chosen

    /// <summary>Finds players who were here last in one of these periods of ten minutes, and only if there are too few, those of the last days. Each
    /// period and each day is a short index scan. It reads the nearest fifty, of whom those at the same level are shuffled: otherwise everybody at a
    /// level would meet the same players.</summary>
    const string SeenLately = """
        (select near.* from unnest($5) seen_in, lateral
            (select id, level from players where id <> $1 and level {0} $2 and seen = seen_in
                order by level {1} limit 50) near
            order by level {1}, random() limit {2})
        union all
        (select near.* from generate_series($6, $7) seen_on, lateral
            (select id, level from players where id <> $1 and level {0} $2 and day = seen_on and seen <> all($5)
                order by level {1} limit 50) near
            order by level {1}, random())
        limit {2}
        """;

    const string InArena =
        "select id, level from players where id <> $1 and level {0} $2 and level between $2 - $6 and $2 + $6 and arena = $5 "
        + "and trophies > 0 order by level {1} limit 100";

    /// <summary>Finds players who have won all levels, like the searcher. Gives them all the level 0, so that `FindPlayers` chooses at random:
    /// otherwise the few with the highest levels would be everybody's rivals.</summary>
    const string InArenaAfterAllLevels =
        "select id, 0 as level from players where id <> $1 and level {0} $2 and arena = $5 and trophies > 0 and has_won_all "
        + "order by players.level {1} limit 1000";

    /// <summary>A player found by a search. `IsBelow`: true if the player's level is below that of the searcher.
    /// `Since`: when the server first met them.</summary>
    public sealed record FoundPlayer(bool IsBelow, string Name, DateTime Since, string Fields);

    /// <summary>Returns players below the level, and at it or above, each with the nearest first.
    /// `farthestInArena`: most levels between rivals in an arena.</summary>
    public Task<List<FoundPlayer>> FindPlayers(PlayerSearch search, int farthestInArena, DateTime now)
    {
        // Players who have won all levels meet only each other, whatever their level: another version may have fewer levels.
        var (walk, place) = search.IsLastLevel ? (InArenaAfterAllLevels, [search.Cycle])
            : search.Cycle > 0 ? (InArena, [search.Cycle, farthestInArena])
            : (SeenLately, (object[])[search.SeenIn!.ToArray(), DayOf(now) - Math.Clamp(search.Days, 0, MostDays), DayOf(now)]);
        var (level, lower, upper) = search.IsLastLevel ? (int.MaxValue, search.Lower + search.Upper, 0) : (search.Level, search.Lower, search.Upper);
        // One query finds the players below and above.
        return Ask($"""
            select is_below, fields->>'{PlayerFields.Name}', since, fields::text from
                ((select true as is_below, level, id from ({string.Format(walk, "<", "desc", "$3")}) below order by level desc, random() limit $3)
                union all (select false, level, id from ({string.Format(walk, ">=", "asc", "$4")}) above order by level, random() limit $4)) found
                join players using (id) join player_ids using (id) order by is_below desc, abs(found.level - $2)
            """, static row => new FoundPlayer(row.GetBoolean(0), TextOf(row, 1) ?? "", row.GetDateTime(2), row.GetString(3)),
            [search.Me, level, lower, upper, .. place]);

        static long DayOf(DateTime time) => time.Ticks / TimeSpan.TicksPerDay;
    }

    const string Letters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>All countries that a document can have; empty if it is unknown.</summary>
    static readonly string[] _countries = ["", .. Letters.SelectMany(static first => Letters.Select(second => $"{first}{second}"))];

    /// <summary>Returns the best players: first those who are ranked, then by level, by trophies, and by who reached the level first. Leaves out
    /// players who have reported themselves.</summary>
    public Task<List<string>> FindBest(string place, IReadOnlyList<string> countriesWithList)
    {
        // Players that are looked at, at most, in a ranking and in each country of the region: very many of them may have reported themselves.
        const int MostSeen = 1000, MostInCountry = 200;
        const string Order = "order by is_ranked desc, level desc, trophies desc, level_won_at limit";
        if (place == RankingPlaces.World) return Read(FindIn("true", MostSeen), []);
        // Ask for the best of each country: that is a short index scan, however many players there are.
        string[] countries = place == RankingPlaces.Region ? [.. _countries.Except(countriesWithList)] : [place];
        var best = FindIn("country = there", place == RankingPlaces.Region ? MostInCountry : MostSeen);
        return Read($"select best.* from unnest($1) there, lateral ({best}) best {Order} {Crowd.Ranked}", [countries]);

        string FindIn(string country, int most) => $"""
            select fields, is_ranked, level, trophies, level_won_at from (select * from players where {country} {Order} {most}) seen
            where not exists (select from black_list_user reported where reported.owners && seen.owners) {Order} {Crowd.Ranked}
            """;
        Task<List<string>> Read(string best, object[] values) =>
            Ask($"select fields::text from ({best}) best", static row => row.GetString(0), values);
    }

    // ---- housekeeping

    /// <summary>Deletes up to `atOnce` documents that were not written for this many days, and returns their number.
    /// If a player comes back, the game writes them again.</summary>
    public async Task<int> ForgetUnused(string collection, int days, int atOnce) => (await Ask(
        $"delete from {collection} where id = any(array(select id from {collection} where written < current_date - $1 limit $2)) returning 1",
        static row => row.GetInt32(0), days, atOnce)).Count;

    public Task ForgetEndedPasses(int days) =>
        Ask("delete from ended_passes where ended < current_date - $1 returning 1", static row => row.GetInt32(0), days);
}
