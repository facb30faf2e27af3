namespace Fernwick;

/// <summary>Values that belong to the current player.</summary>
public sealed partial class NotesKeeper
{
    public void SetInt(string key, int value) => localSaveManager.SetInt(MakeUserKey(key), value);
    public void SetFloat(string key, float value) => localSaveManager.SetFloat(MakeUserKey(key), value);
    public void SetString(string key, string value) => localSaveManager.SetString(MakeUserKey(key), value);
    public void SetBool(string key, bool value) => localSaveManager.SetBool(MakeUserKey(key), value);
    public void SetLong(string key, long value) => localSaveManager.SetLong(MakeUserKey(key), value);

    public int GetInt(string key) => localSaveManager.GetInt(MakeUserKey(key));
    public float GetFloat(string key) => localSaveManager.GetFloat(MakeUserKey(key));
    public string GetString(string key) => localSaveManager.GetString(MakeUserKey(key));
    public bool GetBool(string key) => localSaveManager.GetBool(MakeUserKey(key));
    public long GetLong(string key) => localSaveManager.GetLong(MakeUserKey(key));

    public void SetObject(string key, object? value) => localSaveManager.SetObject(MakeUserKey(key), value);

    public void DeleteKey(string key) => localSaveManager.DeleteKey(MakeUserKey(key));
    public T? GetObject<T>(string key) where T : class => localSaveManager.GetObject<T>(MakeUserKey(key));
}
