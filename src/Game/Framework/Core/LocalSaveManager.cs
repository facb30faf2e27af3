using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// The game's way to what this computer keeps: small values and whole records, each under a key.
public sealed class LocalSaveManager : Singleton<LocalSaveManager>
{
    const string KEYPREFIX_BACKUP = "BACKUP_";

    readonly KeyValueStore _store;

    /// Writes are ignored meanwhile.
    bool _locked;

    public LocalSaveManager(KeyValueStore store) => _store = store;

    /// What stands under a key; keys of a player begin with the ID.
    public static class Key
    {
        public const string USERIDLISTINFO = "USERIDLISTINFO", USERINFO = "USERINFO", USERINFO_TESTBACKUP = "USERINFO_TESTBACKUP", SERVERUSERDATA = "SERVERUSERDATA",
            SERVERUSERDATA_TESTBACKUP = "SERVERUSERDATA_TESTBACKUP", USEDBOOSTERINFO = "USEDBOOSTERINFO", ALERTBADGE = "ALERTBADGE", LAPSEOFDATE = "LAPSEOFDATE",
            INGAMESNAPSHOT_TESTBACKUP = "INGAMESNAPSHOT_TESTBACKUP", LASTSTARTINFO = "LASTSTARTINFO", RESOURCETHEMESHOWINFO = "RESOURCETHEMESHOWINFO", BIRTHTIME = "BIRTHTIME",
            PLATFORMDATA = "PLATFORMDATA", IAPLOCALDATA = "IAPLOCALDATA", LOGLOCALDATA = "LOGLOCALDATA", LOCALNOTIFICATIONMDATA = "LOCALNOTIFICATIONMDATA";
    }

    public static string MakeBackupKey(string key) => KEYPREFIX_BACKUP + key;

    public void SetLocked(bool locked) => _locked = locked;
    public bool HasKey(string key) => _store.Has(key);
    public void DeleteAll() => _store.DeleteAll();

    /// Waits until everything is on the disk. Only the end of the game needs that: what was set survives the process, and reaches the disk within a second.
    public void Save() => _store.Flush();

    public void DeleteKey(string key)
    {
        _store.Delete(key);
        _store.Delete(MakeBackupKey(key));
    }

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
        if (!long.TryParse(text, CultureInfo.InvariantCulture, out var value) && text != "") Log.Error("Save", $"long.Parse error. strValue : {text}");
        return value;
    }

    // ---- records

    /// Written as plain JSON: packing it would take longer than everything else that a change of the record does. False when it was not kept.
    public bool SetObject(string key, object? value) => !_locked && _store.Set(key, Common.ObjectToJson(value));

    /// None when there is no such record. One that can't be read is reported, and kept under another key.
    public T? GetObject<T>(string key) where T : class
    {
        var text = GetString(key);
        if (text == "") return null;
        try
        {
            return Common.JsonToObject<T>(Common.IsNotBase64ButJson(text) ? text : Common.DecompressStringFromString(text) ?? "");
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidDataException)
        {
            var keptKey = $"{key}_UNREADABLE_{GameTimeManager.UtcNow.Ticks}";
            _store.Set(keptKey, text);
            Log.Error("Save", $"Failed GetObject. Key : {key}. It is kept as {keptKey}.", e);
            return null;
        }
    }
}
