namespace Fernwick.CloudServer;

/// What players tell each other: the table league. Each has one such document, one profile, and at most one report about themselves.
public sealed partial class Documents
{
    const int TriesToWrite = 5;

    /// False for a document of someone else.
    public async Task<bool> WriteLeague(string id, Player player, Fields document, DateTime now)
    {
        for (var tries = 0; tries < TriesToWrite; tries++)
        {
            var found = await Ask("select version, owners && $2, fields::text, began::text, past::text from league where id = $1",
                static row => (Version: row.GetInt64(0), IsOwn: row.GetBoolean(1), Before: row.GetString(2), Began: TextOf(row, 3),
                    Past: TextOf(row, 4)), id, player.Names);
            if (found is not [var old])
            {
                if (await WriteOwn("league", id, player, CloudJson.Write(document))) return true;
                continue;
            }
            if (!old.IsOwn) return false;
            var before = CloudJson.ReadFields(old.Before);
            var began = old.Began is { } first ? CloudJson.ReadFields(first) : before;
            var changed = new Fields(document);
            LeagueRules.Bound(changed, before, began);
            var past = Standings.Keep(old.Past, before, now);
            if (await Ask("""
                update league set owners = array(select distinct unnest(owners || $3)), version = nextval('versions'), fields = $4,
                    began = $5, past = $6, written = current_date where id = $1 and version = $2 returning 1
                """, static row => row.GetInt32(0), id, old.Version, player.Names, new Json(CloudJson.Write(changed)),
                new Json(CloudJson.Write(Standings.Of(began))), past is null ? DBNull.Value : new Json(past)) is [1]) return true;
        }
        return false;
    }

    /// False for a document of someone else. Who begins another one gives up the one before.
    public async Task<bool> WriteOwn(string collection, string id, Player player, string fields)
    {
        var isNew = await Ask($"""
            insert into {collection} as old (id, owners, fields) values ($1, $2, $3) on conflict (id) do update
            set owners = array(select distinct unnest(old.owners || $2)), version = nextval('versions'), fields = $3, written = current_date
            where old.owners && $2 {(collection == "league" ? "and false" : "")} returning xmax = 0
            """, static row => row.GetBoolean(0), id, player.Names, new Json(fields));
        if (isNew is [true])
            await Ask($"delete from {collection} where id <> $1 and {(player.Accounts.Length > 0 ? "owners && $2" : "owners = $2")} returning 1",
                static row => row.GetInt32(0), id, player.Accounts.Length > 0 ? player.Accounts : player.Names);
        return isNew.Count > 0;
    }

    /// With how each stood at that time, if they have gone on since.
    public async Task<Dictionary<string, Fields>> ReadLeague(string[] ids, DateTime until)
    {
        var found = await Ask("""
            select id, fields::text, case when (fields->>'6')::bigint > $2 then coalesce(past, '[]')::text end from league where id = any($1)
            """, static row => (ID: row.GetString(0), Fields: row.GetString(1), Past: TextOf(row, 2)), ids, until.Ticks);
        var documents = new Dictionary<string, Fields>();
        foreach (var (id, fields, past) in found)
            if (Standings.At(until, CloudJson.ReadFields(fields), past) is { } document) documents[id] = document;
        return documents;
    }

    static string? TextOf(Npgsql.NpgsqlDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);

    // ---- searches

    /// Those below the level and those above it, each nearest first.
    public async Task<(List<string> Below, List<string> Above)> FindPlayers(PlayerSearch search)
    {
        // In one question: both halves are short walks along an index.
        var found = await Ask($"""
            (select false, fields::text from ({FindHalf(search, "<", "desc")}) below order by level desc, random() limit $3)
            union all (select true, fields::text from ({FindHalf(search, ">=", "asc")}) above order by level, random() limit $4)
            """, static row => (IsAbove: row.GetBoolean(0), Fields: row.GetString(1)), search.Me, search.IsLastLevel ? 0 : search.Level,
            search.IsLastLevel ? 0 : search.Lower, search.Upper + (search.IsLastLevel ? search.Lower : 0),
            search.Cycle > 0 || search.IsLastLevel ? search.Cycle : search.SeenIn!.ToArray());
        return (found.FindAll(static player => !player.IsAbove).ConvertAll(static player => player.Fields),
            found.FindAll(static player => player.IsAbove).ConvertAll(static player => player.Fields));
    }

    /// Each ten minutes get a short walk of their own. Players of equal level are mixed: else all there would meet the same.
    static string FindHalf(PlayerSearch search, string side, string order)
    {
        const string Level = "(fields->>'3')::int";
        var near = $"fields, {Level} level from league where id <> $1 and {Level} {side} $2";
        var (last, most) = ($"order by {Level} {order} limit", side == "<" ? "$3" : "$4");
        return search.IsLastLevel ? $"select {near} and (fields->>'10')::bigint = $5 and (fields->>'16')::boolean {last} {most}"
            : search.Cycle > 0 ? $"select {near} and (fields->>'10')::bigint = $5 {last} {most}"
            : $"select near.* from unnest($5) seen, lateral (select {near} and fields->>'5' = seen {last} {most}) near";
    }

    /// By level, then trophies, then who got there first. A report about a player counts when it is their own.
    public Task<List<string>> FindBest(string? country) => Ask($"""
        select fields::text from league where {(country is null ? "$1 = ''" : "lower(fields->>'18') = $1")} and not exists
            (select from black_list_user reported where reported.id = league.fields->>'0' and reported.owners && league.owners)
        order by (fields->>'3')::int desc, (fields->>'12')::int desc, (fields->>'17')::bigint limit 100
        """, static row => row.GetString(0), country ?? "");

    // ---- housekeeping

    /// Games write these documents anew whenever their players come back.
    public async Task<int> ForgetUnused(string collection, int days, int atOnce) => (await Ask(
        $"delete from {collection} where id = any(array(select id from {collection} where written < current_date - $1 limit $2)) returning 1",
        static row => row.GetInt32(0), days, atOnce)).Count;

    /// Adds what was asked for since the last time, and answers what all servers have counted.
    public async Task<Dictionary<string, long>> Share(string[] names, long[] amounts) => (await Ask("""
        insert into spent select * from unnest($1, $2) on conflict (name) do update set total = spent.total + excluded.total, at = now()
        returning name, total
        """, static row => (row.GetString(0), row.GetInt64(1)), names, amounts)).ToDictionary();

    public Task ForgetSpent() => Ask("delete from spent where at < now() - interval '1 hour' returning 1", static row => row.GetInt32(0));
}
