namespace Fernwick;

/// Small functions that protocols and screens share.
public static partial class NetworkCommon
{
    public static string MakeServerUserDataKey(string userID) => $"{userID}_{LocalSaveManager.Key.SERVERUSERDATA}";
    public static string MakeServerUserDataKey_TestBackup(string userID) => $"{userID}_{LocalSaveManager.Key.SERVERUSERDATA_TESTBACKUP}";
    public static string MakeBackUpServerUserDataKey() => "SERVERUSERDATA_backup";
}
