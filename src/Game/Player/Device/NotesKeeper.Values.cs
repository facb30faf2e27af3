namespace Fernwick;

/// Values that belong to the current player.
public sealed partial class NotesKeeper
{
    public void SetObject(string key, object? value) => localSaveManager.SetObject(MakeUserKey(key), value);

    public void DeleteKey(string key) => localSaveManager.DeleteKey(MakeUserKey(key));
    public T? GetObject<T>(string key) where T : class => localSaveManager.GetObject<T>(MakeUserKey(key));
}
