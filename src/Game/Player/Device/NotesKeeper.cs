namespace Fernwick;

/// <summary>Keeps the list of the players of this computer, and the notes about the current one.</summary>
public sealed partial class NotesKeeper(LocalSaveManager localSaveManager) : Singleton<NotesKeeper>
{
    public const string GuestUserID = "guest2";

    PlayerNotes? _notes;
    UserIDListInfo? _userIDListInfo;

    /// <summary>Changes that wait until the running protocol saves its record; null while no protocol runs.</summary>
    List<Action<PlayerNotes>>? _waitingChanges;

    public PlayerNotes? GetNotes() => _notes;
    public UserIDListInfo? GetUserIDListInfo() => _userIDListInfo;
    public bool HasUserID() => _userIDListInfo?.IDList.Count > 0;
    public bool ContainsUserID(string id) => _userIDListInfo?.IDList.Contains(id) == true;

    /// <summary>Deletes everything that is saved on this computer, for all players.</summary>
    public void DeleteAll()
    {
        RecordKeeper.I.Forget();
        (_notes, _userIDListInfo) = (null, null);
        CustomLocalSaveManager.I.DeleteAll();
        localSaveManager.DeleteAll();
    }

    // ---- keys

    public static string MakeNotesKey(string userID) => $"{userID}_{LocalSaveManager.Key.UserInfo}";
    public static string MakeNotesKey_TestBackup(string userID) => $"{userID}_{LocalSaveManager.Key.UserInfoTestBackup}";
    public static string MakeUsedBoosterInfoKey(string userID) => $"{userID}_{LocalSaveManager.Key.UsedBoosterInfo}";
    public static string MakeAlertKey(string userID, AlertType alertType) => $"{userID}_{LocalSaveManager.Key.AlertBadge}_{alertType}";

    /// <summary>The key of a value that belongs to the current player.</summary>
    public string MakeUserKey(string key) => _notes is null ? key : $"{_notes.ID}_{key}";

    // ---- the list of players

    /// <summary>Loads the list of players. If the list names no last player, or one without data, adds all players who have a record, and chooses the
    /// one whose record was saved last.</summary>
    public UserIDListInfo LoadUserIDListInfo()
    {
        const string ending = $"_{LocalSaveManager.Key.ServerUserData}";
        _userIDListInfo = localSaveManager.GetObject<UserIDListInfo>(LocalSaveManager.Key.UserIDListInfo) ?? new();
        if (_userIDListInfo.lastLoggedIn is not "" and var last
            && (localSaveManager.HasKey(MakeNotesKey(last)) || localSaveManager.HasKey(last + ending))) return _userIDListInfo;
        var found = localSaveManager.FindKeys(ending).Select(static key => key[..^ending.Length]).Order(StringComparer.Ordinal).ToArray();
        _userIDListInfo.IDList = [.. _userIDListInfo.IDList.Union(found)];
        if (found.Length > 0) _userIDListInfo.lastLoggedIn = found.MaxBy(id => ReadLastSave(localSaveManager.GetString(id + ending)))!;
        return _userIDListInfo;
    }

    /// <summary>Returns 0 for a damaged record. Leaves the record as it is: `RecordKeeper` deals with the damage later.</summary>
    static long ReadLastSave(string record) => Json.Salvage<PlayerRecord>(record, null, [])?.lastSaveTicks ?? 0;

    public void SaveUserIDListInfo() => localSaveManager.SetObject(LocalSaveManager.Key.UserIDListInfo, _userIDListInfo);

    /// <summary>Remembers the player for the next start. Ignores the guest, who plays if nobody was chosen.</summary>
    public void MarkAsSelected(string id)
    {
        if (id.Equals(GuestUserID, StringComparison.OrdinalIgnoreCase)) return;
        (_userIDListInfo ?? LoadUserIDListInfo()).lastLoggedIn = id;
        SaveUserIDListInfo();
    }

    // ---- one player

    public PlayerNotes? OnlyLoadNotes(string id) => localSaveManager.GetObject<PlayerNotes>(MakeNotesKey(id));

    /// <summary>Returns the copy that `SaveNotes_TestBackup` has kept, or null.</summary>
    public PlayerNotes? OnlyLoadNotes_TestBackup(string id) => localSaveManager.GetObject<PlayerNotes>(MakeNotesKey_TestBackup(id));

    /// <summary>Makes this player the current one. Adds a new player if there is none with this ID, or if the notes can't be read.</summary>
    public PlayerNotes LoadNotesOrAdd(string id)
    {
        if (id == "") id = GuestUserID;
        _notes = OnlyLoadNotes(id);
        if (_notes is null)
        {
            _notes = new() { ID = id, startLevelGroup = 1, startLevel = 1, isOnTutorial = true, isOnReleaseLevel = true,
                languageID = LanguageID.English };
            if (!AddNotes(_notes)) SaveNotes();
        }
        if (_notes.ID != id)
        {
            _notes.ID = id;
            SaveNotes();
        }
        Log.Info("System", "Loaded PlayerNotes");
        return _notes;
    }

    /// <summary>Adds a player, who does not become the current one. Returns false if the ID is empty or taken.</summary>
    public bool AddNotes(PlayerNotes notes)
    {
        var list = _userIDListInfo ?? LoadUserIDListInfo();
        if (notes.ID == "" || list.IDList.Contains(notes.ID)) return false;
        list.IDList.Add(notes.ID);
        SaveNotes(notes);
        SaveUserIDListInfo();
        return true;
    }

    /// <summary>Changes and saves the notes of the current player. While a protocol runs, the changes wait until it saves its record.</summary>
    public void Change(IReadOnlyCollection<Action<PlayerNotes>> changes)
    {
        if (_waitingChanges is not null) _waitingChanges.AddRange(changes);
        else if (_notes is not null && changes.Count > 0)
        {
            foreach (var change in changes) change(_notes);
            SaveNotes();
        }
    }

    /// <summary>Collects all changes in `changes`, instead of making them, until the result is disposed of.</summary>
    public IDisposable HoldBack(out List<Action<PlayerNotes>> changes)
    {
        var before = _waitingChanges;
        changes = _waitingChanges = [];
        return new Ending(() => _waitingChanges = before);
    }

    sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }

    public void SaveNotes()
    {
        if (_notes is not null) SaveNotes(_notes);
    }

    public void SaveNotes(PlayerNotes notes) => localSaveManager.SetObject(MakeNotesKey(notes.ID), notes);

    /// <summary>Keeps a copy of the notes for a tester, who may change the player and go back.</summary>
    public void SaveNotes_TestBackup()
    {
        if (_notes is not null) SaveNotes_TestBackup(_notes);
    }

    public void SaveNotes_TestBackup(PlayerNotes notes) => localSaveManager.SetObject(MakeNotesKey_TestBackup(notes.ID), notes);

    public bool RemoveNotes(string id)
    {
        if (!(_userIDListInfo ?? LoadUserIDListInfo()).IDList.Remove(id)) return false;
        localSaveManager.DeleteKey(MakeNotesKey(id));
        localSaveManager.DeleteKey(MakeNotesKey_TestBackup(id));
        SaveUserIDListInfo();
        return true;
    }
}

/// <summary>The players that this computer knows.</summary>
public sealed class UserIDListInfo
{
    public List<string> IDList = [];
    public string lastLoggedIn = "";
}
