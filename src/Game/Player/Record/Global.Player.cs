namespace Fernwick;

public partial class Global
{
    /// What the screens see of the player. Empty until the record was loaded.
    public static ServerUserInfo? ServerUserInfo => World.Current.Find<ServerUserInfo>();
    public static void SetServerUserInfo(ServerUserInfo? serverUserInfo) => World.Current.Set(serverUserInfo);

    /// The screens keep the object they hold, and see the new state in it.
    public static void UpdateServerUserInfo(ServerUserData record)
    {
        if (ServerUserInfo is null) SetServerUserInfo(new());
        ServerUserInfo!.SetInfo(record);
    }

    public static UserInfo? UserInfo => UserLocalInfoManager.I?.GetUserInfo();

    /// Changes what this device remembers of the player, and keeps it.
    public static void ChangeUserInfo(Action<UserInfo> change)
    {
        if (UserInfo is not { } user) return;
        change(user);
        UserLocalInfoManager.I.SaveUserInfo();
    }

    public static TemporaryInfoManager TemporaryInfoManager => World.Current.GetOrMake<TemporaryInfoManager>();
}
