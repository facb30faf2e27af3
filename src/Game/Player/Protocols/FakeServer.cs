namespace Fernwick;

/// The player records of this device, as a server would keep them: read once, then held in memory, and written whole.
public sealed class FakeServer : SingletonMonoBehaviour<FakeServer>
{
    /// None for a user who has no record yet.
    readonly Dictionary<string, ServerUserData?> _serverUserDataDic = [];

    /// Those whose newest state is in memory only.
    readonly HashSet<string> _notSavedServerUserDataHashSet = [];

    /// After every change that the player's other devices should know.
    public event Action<ProtocolID, ServerUserData, ServerUserData>? Changed;

    /// The change is stored by then: an error of whoever listens can't undo it.
    internal void OnChanged(ProtocolID protocolID, ServerUserData before, ServerUserData after)
    {
        try
        {
            Changed?.Invoke(protocolID, before, after);
        }
        catch (Exception e)
        {
            Log.Error("Protocol", $"A change by {protocolID} was not passed on.", e);
        }
    }

    /// The record itself: who wants to change it makes a copy.
    public ServerUserData? LoadServerUserData(string key)
    {
        if (_serverUserDataDic.TryGetValue(key, out var record)) return record;
        if (LocalSaveManager.I.GetObject<ServerUserData>(key) is { } read) record = ServerUserData.Tidy(read);
        return _serverUserDataDic[key] = record;
    }

    /// Whether a record was there that is none any more. An earlier one may be known.
    public bool IsLost(string userID, out ServerUserData? earlier)
    {
        var key = NetworkCommon.MakeServerUserDataKey(userID);
        // Reading puts one that is no record aside.
        var isLost = LocalSaveManager.I.GetString(key) != "" && LoadServerUserData(key) is null;
        earlier = isLost && LocalSaveManager.I.GetEarlier<ServerUserData>(key) is { } read ? ServerUserData.Tidy(read) : null;
        return isLost;
    }

    /// Keeps it in memory until the next save.
    public void SetServerUserData(string key, ServerUserData? record)
    {
        _notSavedServerUserDataHashSet.Add(key);
        _serverUserDataDic[key] = record;
    }

    /// What this computer notes beside the record can be written with it: both are kept then, or neither.
    public void SaveServerUserData(string key, ServerUserData? record, Action? writeNotes = null)
    {
        var isSaved = LocalSaveManager.I.Together(() =>
        {
            LocalSaveManager.I.SetObject(key, record);
            var backupKey = LocalSaveManager.MakeBackupKey(key);
            if (LocalSaveManager.I.HasKey(backupKey)) LocalSaveManager.I.DeleteKey(backupKey);
            writeNotes?.Invoke();
        });
        SetServerUserData(key, record);
        if (isSaved) _notSavedServerUserDataHashSet.Remove(key);
    }

    /// Whether the newest state would outlive the game.
    public bool IsSaved(string userID) => !_notSavedServerUserDataHashSet.Contains(NetworkCommon.MakeServerUserDataKey(userID));

    public void SaveNotSavedServerUserDataByUserID(string userID)
    {
        var key = NetworkCommon.MakeServerUserDataKey(userID);
        if (!_notSavedServerUserDataHashSet.Contains(key)) return;
        Log.Info("Save", $"[Save] SaveNotSavedServerUserDataByUserID. userID_: {userID}");
        SaveServerUserData(key, _serverUserDataDic[key]);
    }

    public void SaveAllServerUserDatas()
    {
        foreach (var (key, record) in _serverUserDataDic) LocalSaveManager.I.SetObject(key, record);
        LocalSaveManager.I.Save();
        Log.Info("Save", "SaveAllServerUserDatas");
    }

    /// Nothing of this is ever written again.
    public void Forget()
    {
        _serverUserDataDic.Clear();
        _notSavedServerUserDataHashSet.Clear();
    }

    public void OnApplicationPause(bool isPaused)
    {
        if (isPaused) SaveCurrent();
    }

    protected override void OnDestroy()
    {
        SaveCurrent();
        base.OnDestroy();
    }

    void SaveCurrent()
    {
        if (UserLocalInfoManager.I?.GetUserInfo() is { } user) SaveNotSavedServerUserDataByUserID(user.ID);
    }
}
