using Npgsql;
using Json = Fernwick.CloudServer.Documents.Json;

namespace Fernwick.CloudServer;

/// <summary>An account's record in the database. `Fields` is null if the account has no record, or if the asker already has the current one: they
/// named its stamp, or have just written it. `Providers`: a list of those that open the account, in JSON; also null then.</summary>
public sealed record AccountRow(int Life, string Stamp, string? Fields, string Gifts, bool IsKnown, string? Providers, bool IsSure = false);

/// <summary>The records of accounts. Each write checks the stamp in the same statement,
/// so that only one of two writes at the same time succeeds.</summary>
public sealed class Records(Documents database)
{
    /// <summary>Makes a statement return only once its changes are on the disk.</summary>
    const string Sure = "(select set_config('synchronous_commit', 'on', true)) sure";

    /// <summary>Returns null if the pass has ended. If the account was deleted since the pass was made, returns only that.</summary>
    public async Task<AccountRow?> Find(AccountPass pass, string knownStamp = "")
    {
        var row = (await database.Ask($"""
            select life, stamp::text, case when stamp::text <> $2 then fields::text end, gifts::text, stamp::text = $2,
                case when stamp::text <> $2 then (select jsonb_agg(distinct {ProviderOf("name")})::text from sign_ins where account = $1) end
            from records where account = $1 and not exists (select from ended_passes where id = any($3))
            """, Read, pass.Account, knownStamp, pass.IDs)).SingleOrDefault();
        return row?.Life > pass.Life ? row with { Fields = null, Gifts = "[]" } : row;
    }

    static AccountRow Read(NpgsqlDataReader row) =>
        new(row.GetInt32(0), row.GetString(1), row.IsDBNull(2) ? null : row.GetString(2), row.GetString(3), row.GetBoolean(4),
            row.IsDBNull(5) ? null : row.GetString(5));

    /// <summary>New `life` of an account, from the one in the question.
    /// Passes of older servers can name any number, and it must never reach the highest.</summary>
    const string NextLife = "greatest(life, least($2, life + 100, 1000000))";

    /// <summary>Returns null if the record has changed since the asker has seen it, or if the pass has ended. `life` is only higher than the
    /// account's if an older backup was restored, with a record that was deleted since: then the account gets this `life` back.</summary>
    public async Task<AccountRow?> Write(AccountPass pass, int life, string stamp, byte[] fields, bool isSure) => (await database.Ask($"""
        update records set fields = $4, life = {NextLife}, stamp = gen_random_uuid() {(isSure ? $"from {Sure}" : "")}
        where account = $1 and life <= $2 and stamp::text = $3 and not exists (select from ended_passes where id = any($5))
        returning life, stamp::text, null, gifts::text, true, null
        """, Read, pass.Account, life, stamp, new Json(fields), pass.IDs)).SingleOrDefault() is { } written
            ? written with { IsSure = isSure } : null;

    /// <summary>Empties the record, raises the account's `life` by one, and removes all ways to sign in but the first.
    /// Does nothing if the account's `life` is higher already.</summary>
    public Task Delete(AccountPass pass, int life) => database.Ask($"""
        with emptied as (update records set fields = null, gifts = '[]', life = {NextLife} + 1, stamp = gen_random_uuid() from {Sure}
            where account = $1 and life <= $2 and not exists (select from ended_passes where id = any($3)) returning account)
        delete from sign_ins using emptied where sign_ins.account = emptied.account and name <> $1 returning 1
        """, static _ => 0, pass.Account, life, pass.IDs);

    public Task End(AccountPass pass) => UseUp(pass.ID);

    /// <summary>Returns false if the ID of a pass, or the hash of a provider's proof, was used up before.</summary>
    public async Task<bool> UseUp(string id) => (await database.Ask(
        $"insert into ended_passes (id) select $1 from {Sure} on conflict do nothing returning 1", static _ => 0, id)).Count == 1;

    /// <summary>Returns false if the pass has ended, or if the account was deleted since it was made.</summary>
    public async Task<bool> Counts(AccountPass pass) => (await database.Ask("""
        select 1 where not exists (select from ended_passes where id = any($1)) and not exists (select from records where account = $2 and life > $3)
        """, static row => 0, pass.IDs, pass.Account, pass.Life)).Count > 0;

    // ---- ways to sign in

    /// <summary>The name of a way to sign in is that of the provider, `_`, and letters without `_`.
    /// An account has the name of the first one as its ID.</summary>
    static string ProviderOf(string name) => $"substring({name}, '(.*)_')";

    /// <summary>Lets `name` lead to the account of the sign-in `from`. Does nothing if it leads to an account already.</summary>
    public Task CopySignIn(string from, string name) => database.Ask(
        $"insert into sign_ins select $2, account from sign_ins, {Sure} where name = $1 on conflict do nothing returning 1",
        static _ => 0, from, name);

    /// <summary>Returns the account that belongs to this way to sign in. Creates one the first time.</summary>
    public async Task<string> SignIn(string name)
    {
        var account = (await database.Ask($"""
            insert into sign_ins select $1, $1 from {Sure} on conflict (name) do update set name = excluded.name returning account
            """, static row => row.GetString(0), name))[0];
        await database.Ask($"insert into records (account) select $1 from {Sure} on conflict do nothing returning 1", static _ => 0, account);
        return account;
    }

    /// <summary>Returns the key of this way to sign in, or an empty text if it was removed at this moment.</summary>
    public async Task<string> KeyOf(string name) => (await database.Ask($"""
        update sign_ins set key = case key when '' then gen_random_uuid()::text else key end from {Sure} where name = $1 returning key
        """, static row => row.GetString(0), name)).SingleOrDefault("");

    /// <summary>Gives the record of the account $2 a new stamp, so that all of the player's computers learn of a new list of providers.</summary>
    static string Told(string change) =>
        $"told as (update records set stamp = gen_random_uuid() where account = $2 and exists (select from {change}))";

    /// <summary>Adds another way to sign in to the account, if `known`, another one, leads to it already: whoever has only got hold of a pass can't
    /// add their own. Each provider can have one. Returns false if `name` leads to another record. An account without a record loses `name`, and is
    /// deleted: a computer may have a game that it has not sent yet, and must learn that nobody can sign in there any more.</summary>
    public async Task<bool> Add(string name, string known, string account) => (await database.Ask($"""
        with former as (select account from sign_ins where name = $1 and account <> $2),
        added as (insert into sign_ins as old select $1, $2 from {Sure}
            where $1 <> $3 and exists (select from sign_ins where name = $3 and account = $2)
            and not exists (select from sign_ins where account = $2 and {ProviderOf("name")} = {ProviderOf("$1")} and name <> $1)
            on conflict (name) do update set account = $2
            where old.account = $2 or not exists (select from records where records.account = old.account and fields is not null) returning 1),
        deleted as (update records set life = life + 1, stamp = gen_random_uuid() from former
            where records.account = former.account and exists (select from added) returning 1),
        {Told("added")}
        select 1 from added
        """, static _ => 0, name, account, known)).Count == 1;

    /// <summary>Removes the ways to sign in with a provider from the account. Returns false unless `known` leads to it, and is of the provider with
    /// which the account began: otherwise, a guest who has added their own sign-in could lock the player out. All passes of the removed ways end (see
    /// `AccountPass.IDs`), and those that name none.</summary>
    public async Task<bool> Remove(string provider, string known, string account) => (await database.Ask($"""
        with able as (select name from sign_ins, {Sure}
            where name = $1 and account = $2 and {ProviderOf("$1")} = {ProviderOf("$2")} and {ProviderOf("$2")} <> $3),
        removed as (delete from sign_ins using able where account = $2 and {ProviderOf("sign_ins.name")} = $3 returning key),
        ended as (insert into ended_passes (id) select unnest(array[key, '']) || ' ' || $2 from removed on conflict do nothing),
        {Told("removed")}
        select 1 from able
        """, static _ => 0, known, account, provider)).Count == 1;

    // ---- the support: `userUID` is the public ID that a player has told

    public async Task<string?> FindFieldsOf(string userUID) =>
        (await database.Ask($"select fields::text from records where {IsOf} and fields is not null", static row => row.GetString(0), userUID))
            .SingleOrDefault();

    const string IsOf = "account = (select owner from player_ids where id = $1)";

    /// <summary>Adds a gift. This changes the stamp, so that all of the player's computers notice it.</summary>
    public async Task<bool> Give(string userUID, byte[] gift) => (await database.Ask($"""
        update records set gifts = gifts || $2, stamp = gen_random_uuid() from {Sure} where {IsOf} and fields is not null returning 1
        """, static _ => 0, userUID, new Json(gift))).Count > 0;
}
