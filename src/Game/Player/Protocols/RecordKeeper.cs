namespace Fernwick;

/// <summary>The player records on this device. Each is read once, then held in memory, and always written as a whole.</summary>
public sealed class RecordKeeper : SingletonComponent<RecordKeeper>
{
    /// <summary>Null for a user without a record.</summary>
    readonly Dictionary<string, PlayerRecord?> _recordDic = [];

    /// <summary>Keys of records whose latest state is only in memory.</summary>
    readonly HashSet<string> _notSavedRecordHashSet = [];

    /// <summary>Raised after every change, with its name for the analytics (`AProtocol.ItemName`), and the record before and after.</summary>
    public event Action<string, PlayerRecord, PlayerRecord>? Changed;

    /// <summary>Called when the change is saved already, so an error of a listener is only logged.</summary>
    internal void OnChanged(string itemName, PlayerRecord before, PlayerRecord after)
    {
        try
        {
            Changed?.Invoke(itemName, before, after);
        }
        catch (Exception e)
        {
            Log.Error("Protocol", $"A change by {itemName} was not passed on.", e);
        }
    }

    /// <summary>Returns the record itself: make a copy before you change it.</summary>
    public PlayerRecord? LoadRecord(string key)
    {
        if (_recordDic.TryGetValue(key, out var record)) return record;
        if (LocalSaveManager.I.GetObject<PlayerRecord>(key) is { } read) record = PlayerRecord.Tidy(read);
        return _recordDic[key] = record;
    }

    // ---- notes and replaced games beside a record

    const string Notes = "_RECORDNOTES", Aside = "_ASIDE";
    const int MostAside = 10;

    readonly Dictionary<string, RecordNotes> _notesDic = [];

    public RecordNotes NotesOn(string userID)
    {
        if (!_notesDic.TryGetValue(userID, out var notes))
            _notesDic[userID] = notes = LocalSaveManager.I.GetObject<RecordNotes>(userID + Notes) ?? new();
        return notes;
    }

    public void ChangeNotes(string userID, Action<RecordNotes> change)
    {
        change(NotesOn(userID));
        LocalSaveManager.I.SetObject(userID + Notes, NotesOn(userID));
    }

    /// <summary>Returns the records of this player that were replaced by another record, for example from another computer.
    /// The latest comes first.</summary>
    public List<PlayerRecord> LoadAside(string userID) =>
        (LocalSaveManager.I.GetObject<List<PlayerRecord>>(userID + Aside) ?? []).ConvertAll(PlayerRecord.Tidy);

    /// <summary>Keeps a record that was replaced, but each state only once. `taken`: the one among those kept that goes on now.</summary>
    public void LayAside(string userID, PlayerRecord record, PlayerRecord? taken = null) => LocalSaveManager.I.SetObject(userID + Aside,
        LoadAside(userID).ExceptBy([LookOf(record), LookOf(taken ?? record)], LookOf).Prepend(record).Take(MostAside).ToList());

    /// <summary>Returns what tells saved games apart. A look into a game doesn't change it.</summary>
    public static ((int, int, int), int) LookOf(PlayerRecord record) => (record.HowFar, record.GetCoin());

    /// <summary>Deletes everything that is saved for this player.</summary>
    public void Forget(string userID)
    {
        LocalSaveManager.I.DeleteAllOf(userID);
        _notesDic.Remove(userID);
        _recordDic.Remove(MakeKey(userID));
        _notSavedRecordHashSet.Remove(MakeKey(userID));
    }

    // ---- damage

    /// <summary>Returns whether the player has had a record that can't be read any more.
    /// `earlier` is the one in the last good copy of the saves, or null.</summary>
    public bool IsLost(string userID, out PlayerRecord? earlier)
    {
        var key = MakeKey(userID);
        // `LoadRecord` moves an unreadable text to another key, so ask for the text first.
        var isLost = LocalSaveManager.I.GetString(key) != "" && LoadRecord(key) is null;
        earlier = isLost && LocalSaveManager.I.GetEarlier<PlayerRecord>(key) is { } read ? PlayerRecord.Tidy(read) : null;
        return isLost;
    }

    /// <summary>Keeps the record in memory until the next save.</summary>
    public void SetRecord(string key, PlayerRecord? record)
    {
        _notSavedRecordHashSet.Add(key);
        _recordDic[key] = record;
    }

    /// <summary>Saves the record together with this computer's notes: both or neither.</summary>
    public void SaveRecord(string key, PlayerRecord? record, Action? writeNotes = null)
    {
        var isSaved = LocalSaveManager.I.Together(() =>
        {
            LocalSaveManager.I.SetObject(key, record);
            var backupKey = LocalSaveManager.MakeBackupKey(key);
            if (LocalSaveManager.I.HasKey(backupKey)) LocalSaveManager.I.DeleteKey(backupKey);
            writeNotes?.Invoke();
        });
        SetRecord(key, record);
        if (isSaved) _notSavedRecordHashSet.Remove(key);
    }

    /// <summary>Returns whether the latest state is saved, and not only in memory.</summary>
    public bool IsSaved(string userID) => !_notSavedRecordHashSet.Contains(MakeKey(userID));

    public void SaveNotSavedRecordByUserID(string userID)
    {
        var key = MakeKey(userID);
        if (!_notSavedRecordHashSet.Contains(key)) return;
        Log.Info("Save", $"[Save] SaveNotSavedRecordByUserID. userID_: {userID}");
        SaveRecord(key, _recordDic[key]);
    }

    /// <summary>Forgets all records, so that none of them is written again.</summary>
    public void Forget()
    {
        _recordDic.Clear();
        _notesDic.Clear();
        _notSavedRecordHashSet.Clear();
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
        if (NotesKeeper.I?.GetNotes() is { } notes) SaveNotSavedRecordByUserID(notes.ID);
    }

    public static string MakeKey(string userID) => $"{userID}_{LocalSaveManager.Key.ServerUserData}";
}
