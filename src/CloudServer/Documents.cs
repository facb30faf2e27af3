using Npgsql;
using NpgsqlTypes;

namespace Fernwick.CloudServer;

/// The documents in PostgreSQL. Every statement but the searches names one row, so that a distributed database can take the place of this one.
public sealed partial class Documents(NpgsqlDataSource database)
{
    /// What players write about themselves. Names of tables come from here and never from outside.
    public static readonly string[] OfPlayers = ["league", "base_users", "black_list_user"];

    /// Of a computer, or of an account.
    public async Task DeleteEverything(string owner)
    {
        foreach (var collection in OfPlayers) await Delete(collection, owner, but: "");
    }

    /// Older documents name computers beside their account: it alone owns them.
    Task Delete(string collection, string owner, string but) => Ask($"""
        delete from {collection} where owners && array[$1] and id <> $2
            and not exists (select from records where account = any(owners) and account <> $1) returning 1
        """, static _ => 0, owner, but);

    // ---- asking

    /// A text, or its bytes.
    internal sealed record Json(object Text);

    internal async Task<List<T>> Ask<T>(string sql, Func<NpgsqlDataReader, T> read, params object[] values)
    {
        // The database can't hold it, and would say so in its log.
        if (Array.Exists(values, static value => value is string text && text.Contains('\0')
            || value is string[] texts && Array.Exists(texts, static text => text.Contains('\0')))) throw new Refusal("This can't be read.");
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
