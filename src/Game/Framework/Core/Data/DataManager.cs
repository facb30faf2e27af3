namespace Fernwick;

/// Answers which rows a table holds and which row has an ID. A test group may see other tables under the same keys.
public sealed partial class DataManager
{
    readonly DataTable?[] tables = new DataTable?[Enum.GetValues<Key>().Length];
    Dictionary<Key, Key> redirectedKeys = [];

    public static DataManager I { get => World.Current.Find<DataManager>()!; set => World.Current.Set(value); }

    /// Raised after all rows were cooked.
    public event Action<DataManager, StringDataManager, ConstDataManager>? OnCook;

    public void Add(Key key, DataTable table) => tables[(int)key] = table;

    public void Cook(StringDataManager stringDataManager, ConstDataManager constDataManager)
    {
        foreach (var table in tables)
        {
            if (table is null) continue;
            foreach (var row in table.Rows) row.Cook(this, stringDataManager, constDataManager);
        }
        OnCook?.Invoke(this, stringDataManager, constDataManager);
    }

    /// The row with this ID, if there is one.
    public T? GetData<T>(Key dataDicKey, DataID dataID) where T : AData
    {
        var key = Redirect(dataDicKey);
        if (tables[(int)key] is { } table) return (T?)table.Find(dataID);
        Log.Error("Data", $"Not found data dictionary. Key : {key}");
        return null;
    }

    /// The table's own array: read it, never change it.
    public T[] GetDatas<T>(Key dataDicKey) where T : AData
    {
        var key = Redirect(dataDicKey);
        if (tables[(int)key]?.Rows is T[] rows) return rows;
        Log.Error("Data", $"Not found datas. Key : {key}");
        return [];
    }

    /// Replaces all earlier redirections.
    public void SetRedirectedDataKey(Dictionary<Key, Key> redirected) => redirectedKeys = redirected;

    Key Redirect(Key key) => redirectedKeys.GetValueOrDefault(key, key);
}
