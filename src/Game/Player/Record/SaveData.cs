using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Fernwick;

/// A player's settings and record in one file, for a report or a test.
public sealed class SaveData
{
    public string userInfoJson = "";
    public string serverUserDataJson = "";

    public SaveData() { }
    public SaveData(string userInfoJson, string serverUserDataJson) =>
        (this.userInfoJson, this.serverUserDataJson) = (userInfoJson, serverUserDataJson);
    public SaveData(UserInfo userInfo, ServerUserData serverUserData) : this(Common.ObjectToJson(userInfo), Common.ObjectToJson(serverUserData)) { }

    /// Both or none.
    public bool TryParse([NotNullWhen(true)] out UserInfo? userInfo, [NotNullWhen(true)] out ServerUserData? serverUserData)
    {
        (userInfo, serverUserData) = (null, null);
        try
        {
            var (user, record) = (Common.JsonToObject<UserInfo>(userInfoJson), Common.JsonToObject<ServerUserData>(serverUserDataJson));
            if (user is null || record is null) return false;
            (userInfo, serverUserData) = (user, record);
            return true;
        }
        catch (JsonException e)
        {
            Log.Error("Save", "The saved data can't be read.", e);
            return false;
        }
    }
}
