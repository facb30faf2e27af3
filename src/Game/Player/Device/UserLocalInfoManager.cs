namespace Fernwick;

/// The players of this computer, and what it remembers of the one who plays now.
public sealed partial class UserLocalInfoManager(LocalSaveManager localSaveManager) : Singleton<UserLocalInfoManager>
{
    UserInfo? _userInfo;
    UserIDListInfo? _userIDListInfo;

    public UserInfo? GetUserInfo() => _userInfo;
    public UserIDListInfo? GetUserIDListInfo() => _userIDListInfo;
    public bool HasUserID() => _userIDListInfo?.IDList.Count > 0;
    public bool ContainsUserID(string id) => _userIDListInfo?.IDList.Contains(id) == true;

    /// All that this computer keeps of everybody.
    public void DeleteAll()
    {
        FakeServer.I.Forget();
        (_userInfo, _userIDListInfo) = (null, null);
        CustomLocalSaveManager.I.DeleteAll();
        localSaveManager.DeleteAll();
    }

    // ---- keys

    public static string MakeUserInfoKey(string userID) => $"{userID}_{LocalSaveManager.Key.USERINFO}";
    public static string MakeUserInfoKey_TestBackup(string userID) => $"{userID}_{LocalSaveManager.Key.USERINFO_TESTBACKUP}";
    public static string MakeUsedBoosterInfoKey(string userID) => $"{userID}_{LocalSaveManager.Key.USEDBOOSTERINFO}";
    public static string MakeAlertKey(string userID, AlertType alertType) => $"{userID}_{LocalSaveManager.Key.ALERTBADGE}_{alertType}";

    /// The key of a value that belongs to the current player.
    public string MakeUserKey(string key) => _userInfo is null ? key : $"{_userInfo.ID}_{key}";

    // ---- the list of players

    /// Who has a record is a player, even if the list does not say so any more.
    public UserIDListInfo LoadUserIDListInfo()
    {
        const string ending = $"_{LocalSaveManager.Key.SERVERUSERDATA}";
        _userIDListInfo = localSaveManager.GetObject<UserIDListInfo>(LocalSaveManager.Key.USERIDLISTINFO) ?? new();
        if (_userIDListInfo.lastLoggedIn is not "" and var last
            && (localSaveManager.HasKey(MakeUserInfoKey(last)) || localSaveManager.HasKey(last + ending))) return _userIDListInfo;
        var found = localSaveManager.FindKeys(ending).Select(static key => key[..^ending.Length]).Order(StringComparer.Ordinal).ToArray();
        _userIDListInfo.IDList = [.. _userIDListInfo.IDList.Union(found)];
        if (found.Length > 0) _userIDListInfo.lastLoggedIn = found[0];
        return _userIDListInfo;
    }

    public void SaveUserIDListInfo() => localSaveManager.SetObject(LocalSaveManager.Key.USERIDLISTINFO, _userIDListInfo);

    /// The guest is who plays when nobody was chosen.
    public void MarkAsSelected(string id)
    {
        if (id.Equals(Common.GUEST_USER_ID, StringComparison.OrdinalIgnoreCase)) return;
        (_userIDListInfo ?? LoadUserIDListInfo()).lastLoggedIn = id;
        SaveUserIDListInfo();
    }

    // ---- one player

    public UserInfo? OnlyLoadUserInfo(string id) => localSaveManager.GetObject<UserInfo>(MakeUserInfoKey(id));

    /// Makes a player the current one; a new one if there is none of this ID, or if what was kept can't be read.
    public UserInfo LoadUserInfoOrAdd(string id)
    {
        if (id == "") id = Common.GUEST_USER_ID;
        _userInfo = OnlyLoadUserInfo(id) ?? AddUserInfo(id, 1, 1, true, true, LanguageID.English);
        if (_userInfo is null)
        {
            _userInfo = new() { ID = id, startLevelGroup = 1, startLevel = 1, isOnTutorial = true, isOnReleaseLevel = true,
                languageID = LanguageID.English };
            SaveUserInfo();
        }
        if (_userInfo.ID != id)
        {
            _userInfo.ID = id;
            SaveUserInfo();
        }
        Log.Info("System", "Loaded UserInfo");
        return _userInfo;
    }

    /// None when the ID is empty or taken. The new player does not become the current one.
    public UserInfo? AddUserInfo(string id, int startLevelGroup, int startLevel, bool isOnTutorial, bool isOnReleaseLevel, LanguageID languageID)
    {
        var list = _userIDListInfo ?? LoadUserIDListInfo();
        if (id == "" || list.IDList.Contains(id)) return null;
        list.IDList.Add(id);
        var user = new UserInfo
        {
            ID = id,
            languageID = languageID,
            startLevelGroup = startLevelGroup,
            startLevel = startLevel,
            isOnTutorial = isOnTutorial,
            isOnReleaseLevel = isOnReleaseLevel,
        };
        SaveUserInfo(user);
        SaveUserIDListInfo();
        return user;
    }

    public void SaveUserInfo()
    {
        if (_userInfo is not null) SaveUserInfo(_userInfo);
    }

    public void SaveUserInfo(UserInfo user) => localSaveManager.SetObject(MakeUserInfoKey(user.ID), user);

    public bool RemoveUserInfo(string id)
    {
        if (!(_userIDListInfo ?? LoadUserIDListInfo()).IDList.Remove(id)) return false;
        localSaveManager.DeleteKey(MakeUserInfoKey(id));
        localSaveManager.DeleteKey(MakeUserInfoKey_TestBackup(id));
        SaveUserIDListInfo();
        return true;
    }
}

/// The players that this computer knows.
public sealed class UserIDListInfo
{
    public List<string> IDList = [];
    public string lastLoggedIn = "";
}
