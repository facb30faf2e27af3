using Npgsql;
using Json = Fernwick.CloudServer.Documents.Json;

namespace Fernwick.CloudServer;

/// What is there of an account. The fields are left out when they are those of the stamp in the question.
public sealed record AccountRow(int Life, string Stamp, string? Fields, string Gifts, bool IsKnown, bool IsSure = false);

/// The records of accounts. One statement decides whether a record takes the place of another, whoever else asks at that moment.
public sealed class Records(Documents database)
{
    /// The answer waits until all that was written up to then is on the disk.
    const string Sure = "(select set_config('synchronous_commit', 'on', true)) sure";

    /// None for a pass that has ended.
    public async Task<AccountRow?> Find(AccountPass pass, string knownStamp = "") => (await database.Ask($"""
        select life, stamp::text, case when stamp::text <> $2 then fields::text end, gifts::text, stamp::text = $2 from records
        where account = $1 and not exists (select from ended_passes where id = $3)
        """, Read, pass.Account, knownStamp, pass.ID)).SingleOrDefault();

    static AccountRow Read(NpgsqlDataReader row) =>
        new(row.GetInt32(0), row.GetString(1), row.IsDBNull(2) ? null : row.GetString(2), row.GetString(3), row.GetBoolean(4));

    /// None when the state that the asker has seen is there no longer, or the pass has ended.
    public async Task<AccountRow?> Write(AccountPass pass, int life, string stamp, byte[] fields, bool isSure) => (await database.Ask($"""
        update records set fields = $4, stamp = gen_random_uuid() {(isSure ? $"from {Sure}" : "")}
        where account = $1 and life = $2 and stamp::text = $3 and not exists (select from ended_passes where id = $5)
        returning life, stamp::text, null, gifts::text, true
        """, Read, pass.Account, life, stamp, new Json(fields), pass.ID)).SingleOrDefault() is { } written ? written with { IsSure = isSure } : null;

    /// The life ends only once.
    public Task Delete(AccountPass pass, int life) => database.Ask($"""
        update records set fields = null, gifts = '[]', life = life + 1, stamp = gen_random_uuid() from {Sure}
        where account = $1 and life = $2 and not exists (select from ended_passes where id = $3) returning 1
        """, static _ => 0, pass.Account, life, pass.ID);

    public Task End(AccountPass pass) =>
        database.Ask($"insert into ended_passes (id) select $1 from {Sure} on conflict do nothing returning 1", static _ => 0, pass.ID);

    public async Task<bool> Counts(AccountPass pass) =>
        (await database.Ask("select 1 where not exists (select from ended_passes where id = $1)", static row => 0, pass.ID)).Count > 0;

    // ---- ways to sign in

    /// The account to which it leads; a new one the first time.
    public async Task<string> SignIn(string name)
    {
        var account = (await database.Ask($"""
            insert into sign_ins select $1, $1 from {Sure} on conflict (name) do update set name = excluded.name returning account
            """, static row => row.GetString(0), name))[0];
        await database.Ask($"insert into records (account) select $1 from {Sure} on conflict do nothing returning 1", static _ => 0, account);
        return account;
    }

    /// Another way to the same account. False when it leads to a record of its own.
    public async Task<bool> Add(string name, string account) => (await database.Ask($"""
        insert into sign_ins as old select $1, $2 from {Sure} on conflict (name) do update set account = $2
        where old.account = $2 or not exists (select from records where records.account = old.account and fields is not null) returning 1
        """, static _ => 0, name, account)).Count == 1;

    // ---- the support: players tell an ID of theirs, which belongs to one account

    public async Task<string?> FindFieldsOf(string userUID) =>
        (await database.Ask($"select fields::text from records where {IsOf} and fields is not null", static row => row.GetString(0), userUID))
            .SingleOrDefault();

    const string IsOf = "account = (select owner from player_ids where id = $1)";

    /// It counts as a write, so that all of the player's games hear of it.
    public async Task<bool> Give(string userUID, byte[] gift) => (await database.Ask($"""
        update records set gifts = gifts || $2, stamp = gen_random_uuid() from {Sure} where {IsOf} and fields is not null returning 1
        """, static _ => 0, userUID, new Json(gift))).Count > 0;
}
