using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// The game's way to what this computer keeps: small values and whole records, each under a key.
public sealed class LocalSaveManager : Singleton<LocalSaveManager>
{
    const string KEYPREFIX_BACKUP = "BACKUP_", ASIDE = "_UNREADABLE_";

    /// Of texts under one key that could not be read.
    const int MostAside = 3;

    readonly KeyValueStore _store;

    /// Writes are ignored meanwhile.
    bool _locked;

    public LocalSaveManager(KeyValueStore store)
    {
        _store = store;
        _store.MakesCopies = false;
    }

    /// The player's record could be read, or a new one has begun: earlier ones are no longer needed.
    public void TakeAsSound() => _store.MakesCopies = true;

    /// What stands under a key; keys of a player begin with the ID.
    public static class Key
    {
        public const string USERIDLISTINFO = "USERIDLISTINFO", USERINFO = "USERINFO", USERINFO_TESTBACKUP = "USERINFO_TESTBACKUP",
            SERVERUSERDATA = "SERVERUSERDATA", USEDBOOSTERINFO = "USEDBOOSTERINFO", KEPTBOOSTERINFO = "KEPTBOOSTERINFO",
            BEGUNLEVEL = "BEGUNLEVEL", WAITINGLEVEL = "WAITINGLEVEL", RESTINGLEVELS = "RESTINGLEVELS",
            LASTSTARTINFO = "LASTSTARTINFO", LAPSEOFDATE = "LAPSEOFDATE", ALERTBADGE = "ALERTBADGE",
            RESOURCETHEMESHOWINFO = "RESOURCETHEMESHOWINFO", BIRTHTIME = "BIRTHTIME", PLATFORMDATA = "PLATFORMDATA",
            LANGUAGE = "LANGUAGE", NEXTSAMPLEAD = "NEXTSAMPLEAD", LOGLOCALDATA = "LOGLOCALDATA";
    }

    public static string MakeBackupKey(string key) => KEYPREFIX_BACKUP + key;

    public void SetLocked(bool locked) => _locked = locked;
    public bool HasKey(string key) => _store.Has(key);
    public string[] FindKeys(string ending) => _store.FindKeys(ending);
    public void DeleteAll() => _store.DeleteAll();

    /// Waits until everything is on the disk. Only the end of the game needs that: what was
    /// set survives the process, and reaches the disk within a second.
    public void Save() => _store.Flush();

    /// The same beside the game.
    public Task SaveBeside() => _store.Folder == "" ? Task.CompletedTask : Task.Run(_store.Flush);

    /// All that the action writes is kept, or nothing of it. False while it is not on the disk.
    public bool Together(Action writes) => !_locked && _store.Together(writes);

    public void DeleteKey(string key) => _store.Together(() =>
    {
        _store.Delete(key);
        _store.Delete(MakeBackupKey(key));
    });

    /// All that begins with the ID of a player.
    public void DeleteAllOf(string userID) => _store.Together(() =>
    {
        foreach (var key in _store.FindKeys(""))
            if (key.StartsWith($"{userID}_", StringComparison.Ordinal) || key.StartsWith(MakeBackupKey($"{userID}_"), StringComparison.Ordinal))
                _store.Delete(key);
    });

    // ---- values

    public void SetInt(string key, int value) => _ = !_locked && _store.Set(key, value);
    public void SetFloat(string key, float value) => _ = !_locked && _store.Set(key, value);
    public void SetString(string key, string value) => _ = !_locked && _store.Set(key, value);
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

    /// Written as plain JSON: packing it would take longer than everything else that a change of the record does. False while it is not on the disk.
    public bool SetObject(string key, object? value)
    {
        if (_locked) return false;
        if (value is null) return _store.Set(key, "");
        using var json = Json.WriteJson(value);
        return _store.Set(key, json.Written);
    }

    /// None when there is no such record. Of a damaged one, all that can be read; one that is no record at all is kept under
    /// another key, so that nothing is written over it.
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
            return _locked ? null : Salvage<T>(key, text);
        }
    }

    /// The record as the last good copy of all saves has it, which is some minutes old.
    public T? GetEarlier<T>(string key) where T : class
    {
        try
        {
            return ReadObject<T>(_store.ReadCopy(key));
        }
        catch (JsonException)
        {
            // Damaged too: there is no earlier one then.
            return null;
        }
    }

    T? Salvage<T>(string key, string text) where T : class
    {
        var lost = new List<string>();
        var salvaged = Json.Salvage(text, GetEarlier<T>(key), lost);
        _store.Together(() =>
        {
            _store.Set($"{key}{ASIDE}{GameTimeManager.UtcNow.Ticks}", text);
            var aside = _store.FindKeys("").Where(other => other.StartsWith(key + ASIDE, StringComparison.Ordinal));
            foreach (var old in aside.OrderDescending(StringComparer.Ordinal).Skip(MostAside)) _store.Delete(old);
            if (salvaged is null) _store.Delete(key);
            else SetObject(key, salvaged);
        });
        if (salvaged is not null) Log.Warning("Save", $"{key} goes on without what could not be read: {string.Join(", ", lost)}.");
        return salvaged;
    }

    /// Of plain JSON, or of its gzip as Base64. Throws a JsonException for anything else; no text is no record.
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
