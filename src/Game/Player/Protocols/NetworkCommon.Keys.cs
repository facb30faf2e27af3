namespace Fernwick;

/// Small functions that protocols and screens share.
public static partial class NetworkCommon
{
    public static string MakeServerUserDataKey(string userID) => $"{userID}_{LocalSaveManager.Key.SERVERUSERDATA}";
}
