using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// <summary>Saves small values and whole records on this computer, each under a key.</summary>
public sealed class LocalSaveManager : Singleton<LocalSaveManager>
{
    const string KeyPrefixBackup = "BACKUP_", Aside = "_UNREADABLE_";

    /// <summary>Highest number of unreadable texts that are kept for each key.</summary>
    const int MostAside = 3;

    readonly KeyValueStore _store;
    bool _ignoresWrites;

    public LocalSaveManager(KeyValueStore store)
    {
        _store = store;
        _store.MakesCopies = false;
    }

    /// <summary>Called when the player's record could be read, or a new one has begun.
    /// Only then may new copies of the saves replace the last good one.</summary>
    public void AllowNewCopies() => _store.MakesCopies = true;

    /// <summary>The keys of all values. Those of a player begin with the player's ID.</summary>
    public static class Key
    {
        public const string UserIDListInfo = "USERIDLISTINFO", UserInfo = "USERINFO", UserInfoTestBackup = "USERINFO_TESTBACKUP",
            ServerUserData = "SERVERUSERDATA", UsedBoosterInfo = "USEDBOOSTERINFO", KeptBoosterInfo = "KEPTBOOSTERINFO",
            BegunLevel = "BEGUNLEVEL", WaitingLevel = "WAITINGLEVEL", RestingLevels = "RESTINGLEVELS",
            LastStartInfo = "LASTSTARTINFO", LapseOfDate = "LAPSEOFDATE", AlertBadge = "ALERTBADGE",
            ResourceThemeShowInfo = "RESOURCETHEMESHOWINFO", BirthTime = "BIRTHTIME", PlatformData = "PLATFORMDATA",
            Language = "LANGUAGE", NextSampleAd = "NEXTSAMPLEAD", LogLocalData = "LOGLOCALDATA";
    }

    public static string MakeBackupKey(string key) => KeyPrefixBackup + key;

    public void SetLocked(bool locked) => _ignoresWrites = locked;
    public bool HasKey(string key) => _store.Has(key);
    public string[] FindKeys(string ending) => _store.FindKeys(ending);
    public void DeleteAll() => _store.DeleteAll();

    /// <summary>Waits until everything is on the disk. Only needed at the end of the game:
    /// saved values survive a crash anyway, and are on the disk within a second.</summary>
    public void Save() => _store.Flush();

    /// <summary>Does the same as `Save`, but on another thread.</summary>
    public Task SaveBeside() => _store.Folder == "" ? Task.CompletedTask : Task.Run(_store.Flush);

    /// <summary>Saves everything that the action writes, or nothing of it. Returns false if the values are only in memory for now.</summary>
    public bool Together(Action writes) => !_ignoresWrites && _store.Together(writes);

    public void DeleteKey(string key) => _store.Together(() =>
    {
        _store.Delete(key);
        _store.Delete(MakeBackupKey(key));
    });

    /// <summary>Deletes all values of one player.</summary>
    public void DeleteAllOf(string userID) => _store.Together(() =>
    {
        foreach (var key in _store.FindKeys(""))
            if (key.StartsWith($"{userID}_", StringComparison.Ordinal) || key.StartsWith(MakeBackupKey($"{userID}_"), StringComparison.Ordinal))
                _store.Delete(key);
    });

    // ---- values

    public void SetInt(string key, int value) => _ = !_ignoresWrites && _store.Set(key, value);
    public void SetFloat(string key, float value) => _ = !_ignoresWrites && _store.Set(key, value);
    public void SetString(string key, string value) => _ = !_ignoresWrites && _store.Set(key, value);
    public void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);
    public void SetLong(string key, long value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public int GetInt(string key, int missing = 0) => _store.GetInt(key, missing);
    public float GetFloat(string key) => _store.GetFloat(key);
    public string GetString(string key) => _store.GetText(key);
    public bool GetBool(string key) => GetInt(key) != 0;

    public long GetLong(string key)
    {
        var text = GetString(key);
        if (!long.TryParse(text, CultureInfo.InvariantCulture, out var value) && text != "")
            Log.Error("Save", $"long.Parse error. strValue : {text}");
        return value;
    }

    // ---- records

    /// <summary>Saves plain JSON, because packing it would take longer than all the rest of a change.
    /// Returns false if the record is only in memory for now.</summary>
    public bool SetObject(string key, object? value)
    {
        if (_ignoresWrites) return false;
        if (value is null) return _store.Set(key, "");
        using var json = Json.WriteJson(value);
        return _store.Set(key, json.Written);
    }

    /// <summary>Returns null if there is no such record. If the text is damaged, returns what can be read of it,
    /// and keeps the damaged text under another key.</summary>
    public T? GetObject<T>(string key) where T : class
    {
        var text = GetString(key);
        try
        {
            return ReadObject<T>(text);
        }
        catch (JsonException e)
        {
            Log.Error("Save", $"Failed GetObject. Key : {key}", e);
            return _ignoresWrites ? null : Salvage<T>(key, text);
        }
    }

    /// <summary>Returns the record from the last good copy of all saves, which lacks about a minute of play. Returns null if there is none.</summary>
    public T? GetEarlier<T>(string key) where T : class
    {
        try
        {
            return ReadObject<T>(_store.ReadCopy(key));
        }
        catch (JsonException)
        {
            // The copy is damaged, too.
            return null;
        }
    }

    T? Salvage<T>(string key, string text) where T : class
    {
        var lost = new List<string>();
        var salvaged = Json.Salvage(text, GetEarlier<T>(key), lost);
        _store.Together(() =>
        {
            _store.Set($"{key}{Aside}{GameTimeManager.UtcNow.Ticks}", text);
            var aside = _store.FindKeys("").Where(other => other.StartsWith(key + Aside, StringComparison.Ordinal));
            foreach (var old in aside.OrderDescending(StringComparer.Ordinal).Skip(MostAside)) _store.Delete(old);
            if (salvaged is null) _store.Delete(key);
            else SetObject(key, salvaged);
        });
        if (salvaged is not null) Log.Warning("Save", $"{key} goes on without what could not be read: {string.Join(", ", lost)}.");
        return salvaged;
    }

    /// <summary>Reads plain JSON, or its gzip as Base64. Returns null for "", and throws a JsonException for anything else.</summary>
    internal static T? ReadObject<T>(string text) where T : class
    {
        if (text == "" || Compression.IsNotBase64ButJson(text)) return Json.JsonToObject<T>(text);
        string? json = null;
        try
        {
            json = Compression.DecompressStringFromString(text);
        }
        catch (Exception e) when (e is FormatException or InvalidDataException)
        {
            Log.Error("Save", $"Decompress failed: {text[..Math.Min(20, text.Length)]}...", e);
        }
        return Json.JsonToObject<T>(json ?? text);
    }
}
