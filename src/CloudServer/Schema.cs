using System.Text.RegularExpressions;
using Npgsql;

namespace Fernwick.CloudServer;

/// <summary>Makes the tables of a new database (`tables.sql`), and brings those of an older one up to date with the numbered steps of `steps.sql`.
/// Each step runs once, even if several servers start at the same time, and running servers go on meanwhile.</summary>
public static partial class Schema
{
    /// <summary>Number of the lock in the database. Any number will do, as long as all servers use the same.</summary>
    const long Lock = 4711;

    const int FirstStep = 1;
    static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(500);

    /// <summary>Updates the tables, and returns the key with which all servers sign. `hasAccounts`: true if players can sign in.</summary>
    public static async Task<byte[]> Apply(NpgsqlDataSource database, bool hasAccounts)
    {
        await using var connection = await database.OpenConnectionAsync();
        await Run("set statement_timeout = 0");
        // Try again and again instead of waiting inside a statement: building an index concurrently has to wait for all running statements.
        while (!(bool)(await Ask($"select pg_try_advisory_lock({Lock})"))!) await Task.Delay(_pause);
        try
        {
            await Run("create table if not exists steps(number int primary key, done timestamptz not null default now())");
            // If the database is older than the table `steps`, it has the tables of the first step already: mark that step as done.
            await Run($"insert into steps select {FirstStep} where to_regclass('league') is not null on conflict do nothing");
            var steps = ReadSteps();
            // A new database needs none of the steps: mark all as done.
            if (await Ask("select 1 from steps") is null)
                await RunStep(steps.Count, $"{Read("tables.sql")}; insert into steps select generate_series({FirstStep}, {steps.Count - 1})");
            foreach (var (number, sql) in steps)
                if (await Ask($"select 1 from steps where number = {number}") is null) await RunStep(number, sql);
            await Run("insert into settings values ('key', replace(gen_random_uuid()::text || gen_random_uuid()::text, '-', '')) "
                + "on conflict do nothing");
            // Once players can sign in, nobody meets those without an account any more: also not those who have been here before.
            if (hasAccounts)
                await Run("""
                    with first as (insert into settings values ('accounts', 'offered') on conflict do nothing returning 1)
                    update league set is_left = true where exists (select from first) and not exists (select from records where account = any(owners))
                    """);
            else await Run("delete from settings where name = 'accounts'");
            return Convert.FromHexString((string)(await Ask("select value from settings where name = 'key'"))!);
        }
        finally
        {
            await Run($"select pg_advisory_unlock({Lock})");
            await Run("reset statement_timeout");
        }

        async Task RunStep(int number, string sql)
        {
            if (IndexName().Match(sql) is { Success: true } index)
            {
                // A server that was interrupted may have left an invalid index.
                await Run($"drop index concurrently if exists {index.Groups[1].Value}");
                await Run(sql);
                await Run($"insert into steps values ({number})");
                return;
            }
            while (true)
            {
                try
                {
                    // Give up after a second and try again: while a step waits for a table, all queries on that table wait behind it.
                    await using var change = await connection.BeginTransactionAsync();
                    await Run($"set local lock_timeout = '1s'; {sql}; insert into steps values ({number})");
                    await change.CommitAsync();
                    return;
                }
                catch (PostgresException e) when (e.SqlState is PostgresErrorCodes.LockNotAvailable or PostgresErrorCodes.DeadlockDetected)
                {
                    await Task.Delay(_pause);
                }
            }
        }

        async Task Run(string sql)
        {
            await using var command = new NpgsqlCommand(sql, connection) { CommandTimeout = 0 };
            await command.ExecuteNonQueryAsync();
        }

        async Task<object?> Ask(string sql)
        {
            await using var command = new NpgsqlCommand(sql, connection);
            return await command.ExecuteScalarAsync();
        }
    }

    static List<(int Number, string Sql)> ReadSteps() =>
        [.. StepTitle().Split(Read("steps.sql")).Skip(1).Chunk(2).Select(static step => (int.Parse(step[0]), step[1].Trim().TrimEnd(';')))];

    static string Read(string file)
    {
        using var text = new StreamReader(typeof(Schema).Assembly.GetManifestResourceStream(file)!);
        return text.ReadToEnd().Trim().TrimEnd(';');
    }

    [GeneratedRegex(@"^-- step (\d+).*$", RegexOptions.Multiline)]
    private static partial Regex StepTitle();

    [GeneratedRegex(@"^create index concurrently (\w+)")]
    private static partial Regex IndexName();
}
