namespace Fernwick;

/// Small functions that protocols and screens share.
public static partial class NetworkCommon
{
    public static string MakeServerUserDataKey(string userID) => $"{userID}_SERVERUSERDATA";
    public static string MakeServerUserDataKey_TestBackup(string userID) => $"{userID}_SERVERUSERDATA_TESTBACKUP";
    public static string MakeBackUpServerUserDataKey() => "SERVERUSERDATA_backup";
}
