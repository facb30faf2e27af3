namespace Fernwick.CloudServer;

/// Everybody reads the IDs of players, so that an ID opens nothing: it belongs to whoever had it first, also when nothing is kept under it any
/// more. What was a computer's becomes the account's that is signed in there, and no other's.
public sealed partial class Documents
{
    /// Nobody needs many. The oldest go, so that nobody fills the table.
    const int MostIDs = 10, LongestID = 100;

    public async Task<bool> Owns(Player player, string id)
    {
        if (id.Length is 0 or > LongestID) return false;
        var known = await Ask("select owner from player_ids where id = $1", static row => row.GetString(0), id);
        if (known is [var owner] && (owner == player.Owner || owner != player.Computer)) return owner == player.Owner;
        // A server from before may have let somebody else begin it a moment ago.
        var taken = await Ask("""
            insert into player_ids as known (id, owner) select $1, $2
            where not exists (select from league where id = $1 and not owners && array[$2, $3])
            on conflict (id) do update set owner = $2 where known.owner in ($2, $3) returning xmax = 0
            """, static row => row.GetBoolean(0), id, player.Owner, player.Computer);
        if (taken is [true])
            await Ask($"""
                delete from player_ids where owner = $1 and id in
                    (select id from player_ids where owner = $1 order by since desc offset {MostIDs}) returning 1
                """, static _ => 0, player.Owner);
        return taken.Count > 0;
    }
}
