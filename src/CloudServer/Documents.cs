using Npgsql;
using NpgsqlTypes;

namespace Fernwick.CloudServer;

/// <summary>The documents in PostgreSQL. Players' requests, except searches and rankings, name the rows that they need, so that a distributed
/// database can take the place of this one.</summary>
public sealed partial class Documents(NpgsqlDataSource database)
{
    /// <summary>Tables of the documents that players write about themselves.
    /// The names of tables in a statement are never taken from a request.</summary>
    public static readonly string[] OfPlayers = ["league", "base_users", "black_list_user"];

    /// <summary>`owner`: ID of a computer or of an account.</summary>
    public async Task DeleteEverything(string owner)
    {
        foreach (var collection in OfPlayers) await DeleteOwn(collection, owner);
    }

    public Task DeleteOwn(string collection, string owner) => Ask($"with {OthersGone(collection)} select 1", static _ => 0, owner, "");

    /// <summary>Returns the part of a statement that deletes a player's documents ($1) with other IDs than the one that is written ($2): so each
    /// player has one document. A separate statement might never run, if the connection is lost.
    /// The last results of a league document stay with its ID, for `LeagueRules.Bound`.</summary>
    static string OthersGone(string collection) => $$"""
        gone as (delete from {{collection}} where owners && array[$1] and id <> $2
            -- Old documents name computers beside their account. Only the account can delete these.
            and not exists (select from records where account = any(owners) and account <> $1) returning *)
        """ + (collection != "league" ? "" : $$"""
        , noted as (update player_ids set busy_until = gone.busy_until, last = (select jsonb_object_agg(key, value) from jsonb_each(gone.fields)
            where key in ('{{PlayerFields.Level}}', '{{PlayerFields.Score}}', '{{PlayerFields.ToldAt}}', '{{PlayerFields.Rounds}}',
                '{{PlayerFields.Arena}}', '{{PlayerFields.ArenaEntered}}', '{{PlayerFields.Trophies}}', '{{PlayerFields.LevelWonAt}}',
                '{{PlayerFields.Country}}')) from gone where player_ids.id = gone.id)
        """);

    // ---- queries

    /// <summary>A JSON parameter: a string, or its bytes in UTF-8.</summary>
    internal sealed record Json(object Text);

    internal async Task<List<T>> Ask<T>(string sql, Func<NpgsqlDataReader, T> read, params object[] values)
    {
        // The database can't store this character, and would write an error to its log.
        if (Array.Exists(values, static value => value is string text && text.Contains('\0')
            || value is string[] texts && Array.Exists(texts, static text => text.Contains('\0')))) throw new Refusal("This can't be read.");
        try
        {
            return await Run(sql, read, values);
        }
        catch (NpgsqlException e) when (e is not PostgresException)
        {
            // The connection is lost, as after a restart of the database. Try again with a new one. The first try may have succeeded, so each
            // statement must do no harm if it runs twice.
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
