namespace Fernwick;

/// The player records of this device, as a server would keep them: read once, then held in memory, and written whole.
public sealed class RecordKeeper : SingletonComponent<RecordKeeper>
{
    /// None for a user who has no record yet.
    readonly Dictionary<string, PlayerRecord?> _recordDic = [];

    /// Those whose newest state is in memory only.
    readonly HashSet<string> _notSavedRecordHashSet = [];

    /// After every change, with what it was for.
    public event Action<string, PlayerRecord, PlayerRecord>? Changed;

    /// The change is stored by then: an error of whoever listens can't undo it.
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

    /// The record itself: who wants to change it makes a copy.
    public PlayerRecord? LoadRecord(string key)
    {
        if (_recordDic.TryGetValue(key, out var record)) return record;
        if (LocalSaveManager.I.GetObject<PlayerRecord>(key) is { } read) record = PlayerRecord.Tidy(read);
        return _recordDic[key] = record;
    }

    // ---- beside a record

    const string NOTES = "_RECORDNOTES", ASIDE = "_ASIDE";
    const int MostAside = 10;

    readonly Dictionary<string, RecordNotes> _notesDic = [];

    public RecordNotes NotesOn(string userID)
    {
        if (!_notesDic.TryGetValue(userID, out var notes))
            _notesDic[userID] = notes = LocalSaveManager.I.GetObject<RecordNotes>(userID + NOTES) ?? new();
        return notes;
    }

    public void ChangeNotes(string userID, Action<RecordNotes> change)
    {
        change(NotesOn(userID));
        LocalSaveManager.I.SetObject(userID + NOTES, NotesOn(userID));
    }

    /// The player's other games, as they were when another one went on; the last one first.
    public List<PlayerRecord> LoadAside(string userID) =>
        (LocalSaveManager.I.GetObject<List<PlayerRecord>>(userID + ASIDE) ?? []).ConvertAll(PlayerRecord.Tidy);

    public void LayAside(string userID, PlayerRecord record) => SaveAside(userID, [record, .. LoadAside(userID)]);

    public void SaveAside(string userID, IEnumerable<PlayerRecord> records) =>
        LocalSaveManager.I.SetObject(userID + ASIDE, records.Take(MostAside).ToList());

    /// Nothing of this player stays.
    public void Forget(string userID)
    {
        LocalSaveManager.I.DeleteAllOf(userID);
        _notesDic.Remove(userID);
        _recordDic.Remove(MakeKey(userID));
        _notSavedRecordHashSet.Remove(MakeKey(userID));
    }

    // ---- damage

    /// Whether a record was there that is none any more. An earlier one may be known.
    public bool IsLost(string userID, out PlayerRecord? earlier)
    {
        var key = MakeKey(userID);
        // Reading puts one that is no record aside.
        var isLost = LocalSaveManager.I.GetString(key) != "" && LoadRecord(key) is null;
        earlier = isLost && LocalSaveManager.I.GetEarlier<PlayerRecord>(key) is { } read ? PlayerRecord.Tidy(read) : null;
        return isLost;
    }

    /// Keeps it in memory until the next save.
    public void SetRecord(string key, PlayerRecord? record)
    {
        _notSavedRecordHashSet.Add(key);
        _recordDic[key] = record;
    }

    /// What this computer notes beside the record can be written with it: both are kept then, or neither.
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

    /// Whether the newest state would outlive the game.
    public bool IsSaved(string userID) => !_notSavedRecordHashSet.Contains(MakeKey(userID));

    public void SaveNotSavedRecordByUserID(string userID)
    {
        var key = MakeKey(userID);
        if (!_notSavedRecordHashSet.Contains(key)) return;
        Log.Info("Save", $"[Save] SaveNotSavedRecordByUserID. userID_: {userID}");
        SaveRecord(key, _recordDic[key]);
    }

    /// Nothing of this is ever written again.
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

    public static string MakeKey(string userID) => $"{userID}_{LocalSaveManager.Key.SERVERUSERDATA}";
}
