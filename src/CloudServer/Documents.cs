using Npgsql;
using NpgsqlTypes;

namespace Fernwick.CloudServer;

/// The documents in PostgreSQL. Every statement but the searches names one row, so that a distributed database can take the place of this one.
public sealed class Documents(NpgsqlDataSource database)
{
    /// Names of tables come from here and never from outside.
    static readonly string[] collections = ["league", "base_users", "black_list_user"];

    public static bool Has(string collection) => collections.Contains(collection);

    // ---- the start

    /// Also when several servers start at once. Answers the key that all of them sign with.
    public async Task<byte[]> Prepare()
    {
        using var schema = new StreamReader(typeof(Documents).Assembly.GetManifestResourceStream("schema.sql")!);
        using var records = new StreamReader(typeof(Documents).Assembly.GetManifestResourceStream("records.sql")!);
        await using var line = await database.OpenConnectionAsync();
        await using var change = await line.BeginTransactionAsync();
        await Run("select pg_advisory_xact_lock(4711)");
        await Run(await schema.ReadToEndAsync());
        await Run(await records.ReadToEndAsync());
        await Run("insert into settings values ('key', replace(gen_random_uuid()::text || gen_random_uuid()::text, '-', '')) on conflict do nothing");
        await using var ask = new NpgsqlCommand("select value from settings where name = 'key'", line, change);
        var key = Convert.FromHexString((string)(await ask.ExecuteScalarAsync())!);
        await change.CommitAsync();
        return key;

        async Task Run(string sql)
        {
            await using var command = new NpgsqlCommand(sql, line, change);
            await command.ExecuteNonQueryAsync();
        }
    }

    public Task Ping() => Ask("select 1", static row => row.GetInt32(0));

    // ---- one's own

    /// Answers false for a document of someone else. Who writes joins its owners.
    public async Task<bool> Write(string collection, string id, Player player, string fields, bool merge) => await Ask($"""
        insert into {collection} as old (id, owners, fields) values ($1, $2, $3) on conflict (id) do update
        set owners = array(select distinct unnest(old.owners || $2)), version = nextval('versions'),
            fields = {(merge ? "merged(old.fields, $3)" : "$3")}
        where old.owners && $2 returning 1
        """, static row => row.GetInt32(0), id, player.Names, new Json(fields)) is [1];

    public async Task DeleteEverything(string[] owners)
    {
        foreach (var collection in collections)
            await Ask($"delete from {collection} where owners && $1 returning 1", static row => row.GetInt32(0), [owners]);
    }

    // ---- other players

    public Task<List<(string ID, string Fields)>> ReadLeague(string[] ids) =>
        Ask("select id, fields::text from league where id = any($1)", static row => (row.GetString(0), row.GetString(1)), [ids]);

    /// Those below the level and those above it, each nearest first.
    public async Task<(List<string> Below, List<string> Above)> FindPlayers(PlayerSearch search)
    {
        var below = FindHalf(search, "<", "desc", search.IsLastLevel ? 0 : search.Lower);
        var above = FindHalf(search, ">=", "asc", search.Upper + (search.IsLastLevel ? search.Lower : 0));
        return (await below, await above);
    }

    /// Each ten minutes get a short walk along the index of their own. Players of equal level are mixed: else all there would meet the same.
    Task<List<string>> FindHalf(PlayerSearch search, string side, string order, int most)
    {
        if (most <= 0) return Task.FromResult(new List<string>());
        const string Level = "(fields->>'3')::int";
        var near = $"fields, {Level} level from league where id <> $1 and {Level} {side} $2";
        var (sql, key) = search switch
        {
            { IsLastLevel: true } =>
                ($"select {near} and (fields->>'10')::bigint = $4 and (fields->>'16')::boolean order by {Level} {order} limit $3",
                (object)search.Cycle),
            { Cycle: > 0 } => ($"select {near} and (fields->>'10')::bigint = $4 order by {Level} {order} limit $3", search.Cycle),
            { SeenIn: { } seenIn } =>
                ($"select near.* from unnest($4) seen, lateral (select {near} and fields->>'5' = seen order by {Level} {order} limit $3) near",
                seenIn.ToArray()),
            _ => ($"select {near} and $4 order by {Level} {order} limit $3", true),
        };
        return Ask($"select fields::text from ({sql}) found order by level {order}, random() limit $3", static row => row.GetString(0), search.Me,
            search.IsLastLevel ? 0 : search.Level, most, key);
    }

    /// By level, then trophies, then who got there first. A report about a player counts when it is their own.
    public Task<List<string>> FindBest(string? country) => Ask($"""
        select fields::text from league where {(country is null ? "$1 = ''" : "lower(fields->>'18') = $1")} and not exists
            (select from black_list_user reported where reported.id = league.fields->>'0' and reported.owners && league.owners)
        order by (fields->>'3')::int desc, (fields->>'12')::int desc, (fields->>'17')::bigint limit 100
        """, static row => row.GetString(0), country ?? "");

    // ---- asking

    internal sealed record Json(string Text);

    internal async Task<List<T>> Ask<T>(string sql, Func<NpgsqlDataReader, T> read, params object[] values)
    {
        try
        {
            return await Run(sql, read, values);
        }
        catch (NpgsqlException e) when (e is not PostgresException)
        {
            // The database began anew, and all lines to it are dead. Every statement may be said twice.
            database.Clear();
            return await Run(sql, read, values);
        }
    }

    async Task<List<T>> Run<T>(string sql, Func<NpgsqlDataReader, T> read, object[] values)
    {
        await using var command = database.CreateCommand(sql);
        foreach (var value in values)
            command.Parameters.Add(value is Json json ? new() { Value = json.Text, NpgsqlDbType = NpgsqlDbType.Jsonb } : new() { Value = value });
        await using var rows = await command.ExecuteReaderAsync();
        var found = new List<T>();
        while (await rows.ReadAsync()) found.Add(read(rows));
        return found;
    }
}
