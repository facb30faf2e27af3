using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// Holds what this device remembers of the player who plays now.
public sealed partial class UserLocalInfoManager(UserInfo userInfo)
{
    /// Empty until a player was chosen.
    [AllowNull] public static UserLocalInfoManager I { get => World.Current.Find<UserLocalInfoManager>()!; set => World.Current.Set(value); }

    public static string MakeUserInfoKey(string userID) => $"{userID}_USERINFO";

    public UserInfo GetUserInfo() => userInfo;

    public void SaveUserInfo()
    {
        if (World.Current.Find<KeyValueStore>() is not { } store) return;
        store.Set(MakeUserInfoKey(userInfo.ID), Common.ObjectToJson(userInfo));
        store.Flush();
    }
}
