using Npgsql;
using NpgsqlTypes;

namespace Fernwick.CloudServer;

/// The documents in PostgreSQL. Every statement but the searches names one row, so that a distributed database can take the place of this one.
public sealed partial class Documents(NpgsqlDataSource database)
{
    /// Names of tables come from here and never from outside.
    static readonly string[] collections = ["users", "league", "base_users", "black_list_user"];

    /// What players write about themselves.
    public static string[] OfPlayers => collections[1..];

    // ---- one's own

    /// Answers false for a document of someone else. Who writes joins its owners. What a player deleted stays deleted.
    public async Task<bool> Write(string collection, string id, Player player, string fields, bool merge) => await Ask(
        // A record is begun by Add alone: else the change of a moment would stand for all of it.
        collection == "users" ? $"""
            update users set owners = array(select distinct unnest(owners || $2)), version = nextval('versions'),
                fields = {(merge ? "merged(fields, $3)" : "$3")}
            where id = $1 and owners && $4 and fields is not null returning 1
            """ : $"""
            insert into {collection} as old (id, owners, fields) values ($1, $2, $3) on conflict (id) do update
            set owners = array(select distinct unnest(old.owners || $2)), version = nextval('versions'),
                fields = {(merge ? "merged(old.fields, $3)" : "$3")}
            where old.owners && $4 returning 1
            """, static row => row.GetInt32(0), id, player.Names, new Json(fields), collection == "users" ? player.Accounts : player.Names) is [1];

    public Task Add(string id, Player player, string fields) =>
        Ask("insert into users (id, owners, fields) values ($1, $2, $3) on conflict do nothing returning 1", static row => row.GetInt32(0), id,
            player.Names, new Json(fields));

    public Task<List<(string ID, string Fields)>> FindRecords(Player player) =>
        Ask("select id, fields::text from users where owners && $1 and fields is not null", static row => (row.GetString(0), row.GetString(1)),
            [player.Accounts]);

    /// Null for what isn't there, or isn't theirs. Without fields it was deleted, or is no newer.
    public async Task<(long Version, bool IsDeleted, string? Fields)?> FindRecord(string id, Player player, long after) =>
        await Ask("select version, fields is null, case when version > $3 then fields::text end from users where id = $1 and owners && $2",
            static row => (row.GetInt64(0), row.GetBoolean(1), row.IsDBNull(2) ? null : row.GetString(2)), id, player.Accounts, after) is [var found]
            ? found : null;

    /// By the number that players tell the support: field 12 of a record.
    public async Task<string?> FindRecordOf(string userUID) =>
        await Ask("select fields::text from users where fields->>'12' = $1 order by version desc limit 1", static row => row.GetString(0), userUID)
            is [var found] ? found : null;

    /// Records leave a trace, so that the player's other computers hear of it.
    public async Task DeleteEverything(Player player)
    {
        await Ask("update users set fields = null, version = nextval('versions') where owners && $1 returning 1", static row => row.GetInt32(0),
            [player.Accounts]);
        foreach (var collection in collections[1..])
            await Ask($"delete from {collection} where owners && $1 returning 1", static row => row.GetInt32(0), [player.Names]);
    }

    // ---- asking

    sealed record Json(string Text);

    async Task<List<T>> Ask<T>(string sql, Func<NpgsqlDataReader, T> read, params object[] values)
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
