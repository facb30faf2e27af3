namespace Fernwick;

/// With which record a player goes on who signs in. Without a record from the cloud it is the one of this computer; without a document a
/// new one begins.
public sealed record AccountPlan(string DocumentID, List<string> SignIns, PlayerRecord? CloudRecord, PlayerRecord? Older = null)
{
    /// Null when the account belongs to another player than the present one. The records are those of all accounts signed in here.
    public static AccountPlan? Make(PlayerRecord local, List<PlayerRecord> records, string account, bool isSignedIn)
    {
        if (records.Find(record => record.signInUserIDList.Contains(account)) is { } own)
        {
            // The present account keeps what belongs to it. What was played without one is worth as much as it is further.
            var isCloudFurther = isSignedIn || RecordComparison.Compare(local, own) <= 0;
            return new(own.documentID!, own.signInUserIDList, isCloudFurther ? own : null, own);
        }
        if (!isSignedIn) return new("", [account], null);
        var present = records.Find(record => record.documentID == local.documentID);
        var provider = account[..(account.IndexOf('_') + 1)];
        return present is null || present.signInUserIDList.Exists(other => other.StartsWith(provider, StringComparison.Ordinal)) ? null
            : new(present.documentID!, [.. present.signInUserIDList, account], null);
    }

    public void Bind(PlayerRecord record, string documentID)
    {
        (record.documentID, record.signInUserIDList) = (documentID, [.. SignIns]);
        if (Older is not null)
            (record.firstDeviceUniqueID, record.firstDeviceUniqueIDWithTime) = (Older.firstDeviceUniqueID, Older.firstDeviceUniqueIDWithTime);
    }
}
