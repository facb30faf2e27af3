namespace Fernwick;

public partial class Global
{
    /// What the screens see of the player. Empty until the record was loaded.
    public static ServerUserInfo? ServerUserInfo => World.Current.Find<ServerUserInfo>();
    public static void SetServerUserInfo(ServerUserInfo? serverUserInfo) => World.Current.Set(serverUserInfo);

    public static UserInfo? UserInfo => UserLocalInfoManager.I?.GetUserInfo();
}
