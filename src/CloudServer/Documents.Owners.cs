namespace Fernwick.CloudServer;

/// <summary>Owners of the players' IDs. Everybody can read these IDs, so knowing an ID must give no rights: the ID stays with its first owner, even
/// after its documents are deleted. An ID of a computer passes to the first account that uses it there.</summary>
public sealed partial class Documents
{
    /// <summary>Most IDs that a player can take in a day, so that nobody can fill the table. The server never deletes an ID: otherwise its player
    /// could begin again with any number of stars, or come back after the operator has hidden them.</summary>
    const int MostIDs = 10;

    public const int LongestID = 100;

    /// <summary>A league takes in players who were here up to three days before it, and then lasts for a week.</summary>
    static readonly TimeSpan _longestContest = TimeSpan.FromDays(11);

    /// <summary>`onNew`: called before the player takes an ID that nobody has had, and may refuse it.</summary>
    public async Task<bool> Owns(Player player, string id, Action? onNew = null)
    {
        if (id == "" || id != player.Owner && Shape.Key(LongestID)(id) is null) return false;
        var known = await Ask("select owner from player_ids where id = $1", static row => row.GetString(0), id);
        if (known is [var owner] && (owner == player.Owner || owner != player.Computer)) return owner == player.Owner;
        if (known.Count == 0) onNew?.Invoke();
        // During an update, an older server may have let another player use this ID without noting the owner.
        var taken = await Ask($"""
            insert into player_ids as known (id, owner) select $1, $2
            where not exists (select from league where id = $1 and not owners && array[$2, $3])
                and (select count(*) from player_ids where owner = $2 and since > now() - interval '1 day') < {MostIDs}
            on conflict (id) do update set owner = $2 where known.owner in ($2, $3) returning 1
            """, static _ => 0, id, player.Owner, player.Computer);
        return taken.Count > 0;
    }

    /// <summary>Returns whether others may have met the player under another ID in a contest that still goes on. That happens if the player has
    /// deleted the account and begun anew, or wants several places in a contest.</summary>
    public async Task<bool> HasOtherID(Player player, string id, DateTime now) => (await Ask($"""
        select exists (select from player_ids left join league using (id)
            where owner = $1 and id <> $2 and (coalesce(fields, last)->>'{PlayerFields.ToldAt}')::bigint > $3)
        """, static row => row.GetBoolean(0), player.Owner, id, (now - _longestContest).Ticks))[0];
}
