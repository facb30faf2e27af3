using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// <summary>Finds the rows of all tables. For a test group, a key may lead to another table.</summary>
public sealed partial class DataManager
{
    const string Folder = "Data/DataBuildObject";

    /// <summary>`CookedBy`: listeners of `OnCook` that were called for these tables already,
    /// and the type `AData` once `Cook` was called for all rows.</summary>
    sealed record TableSet(DataTable?[] Tables, HashSet<object> CookedBy);

    static readonly Lazy<TableSet> _shipped = new(() => ReadFolder(Content.FileOf(Folder)));

    /// <summary>Length of an array that is indexed by `Key`.</summary>
    static readonly int _places = (int)Enum.GetValues<Key>().Max() + 1;

    TableSet _set = new(new DataTable?[_places], []);
    Dictionary<Key, Key> _redirectedKeys = [];

    /// <summary>Tables that a test group has instead of the game's own; null if there are none.</summary>
    TableSet? _ofGroup;

    [AllowNull] public static DataManager I { get => World.Current.Find<DataManager>()!; set => World.Current.Set(value); }

    /// <summary>Raised after `AData.Cook` was called for all rows.</summary>
    public event Action<DataManager, StringDataManager, ConstDataManager>? OnCook;

    /// <summary>Reads the shipped tables, on any thread, so that Init finds them ready.</summary>
    public static void Preload() => _ = _shipped.Value;

    public static DataManager Init()
    {
        I = new();
        I.Load();
        Log.Info("System", "DataManager initialized");
        return I;
    }

    /// <summary>Uses the tables of the game. They are read once for all worlds.</summary>
    public void Load() => _set = _shipped.Value;

    /// <summary>Reads and uses the tables in another folder.</summary>
    public void LoadDataBuildObject(string directoryPath) => _set = ReadFolder(directoryPath);

    /// <summary>Replaces the table with this key, only for this world.</summary>
    public void SetTable<T>(Key key, params T[] rows) where T : AData
    {
        _set = new([.. _set.Tables], []);
        _set.Tables[(int)key] = new(rows);
    }

    /// <summary>Lets rows and listeners of `OnCook` derive values from several tables.
    /// Worlds share the rows, so each listener is called only once for them.</summary>
    public void Cook(StringDataManager stringDataManager, ConstDataManager constDataManager) => Cook(_set, stringDataManager, constDataManager);

    void Cook(TableSet raw, StringDataManager stringDataManager, ConstDataManager constDataManager)
    {
        lock (_set)
        {
            if (raw.CookedBy.Add(typeof(AData)))
            {
                foreach (var table in raw.Tables)
                {
                    if (table is null) continue;
                    foreach (var row in table.Rows) row.Cook(this, stringDataManager, constDataManager);
                }
            }
            foreach (var cook in Delegate.EnumerateInvocationList(OnCook))
            {
                if (raw.CookedBy.Add(cook)) cook(this, stringDataManager, constDataManager);
            }
        }
    }

    /// <summary>Returns null if there is no row with this ID.</summary>
    public T? GetData<T>(DataID dataID) where T : AData => GetData<T>(KeyOf<T>.Value, dataID);

    /// <summary>Returns the table's own array: read it, never change it.</summary>
    public T[] GetDatas<T>() where T : AData => GetDatas<T>(KeyOf<T>.Value);

    /// <summary>Finds a row in a table whose key has another name than the class of its rows. Returns null if there is none.</summary>
    public T? GetData<T>(Key dataDicKey, DataID dataID) where T : AData
    {
        if (Find(dataDicKey) is { } table) return (T?)table.Find(dataID);
        Log.Error("Data", $"Not found data dictionary. Key : {Redirect(dataDicKey)}");
        return null;
    }

    public T[] GetDatas<T>(Key dataDicKey) where T : AData
    {
        if (Find(dataDicKey)?.Rows is T[] rows) return rows;
        Log.Error("Data", $"Not found datas. Key : {Redirect(dataDicKey)}");
        return [];
    }

    /// <summary>Sets which table is read instead of another one. Replaces all earlier redirections.</summary>
    public void SetRedirectedDataKey(Dictionary<Key, Key> redirected) => _redirectedKeys = redirected;

    /// <summary>Uses the tables in this folder instead of the game's, until the next call.
    /// If there is no such folder, uses those of the game.</summary>
    public void ReadTablesOfGroup(string folder)
    {
        _ofGroup = null;
        if (!Directory.Exists(folder)) return;
        try
        {
            _ofGroup = ReadFolder(folder);
            Cook(_ofGroup, StringDataManager.I, ConstDataManager.I);
        }
        catch (AggregateException e)
        {
            Log.Error("Data", "A test group has tables that can't be read: it sees those of the game.", e.InnerExceptions[0]);
        }
    }

    Key Redirect(Key key) => _redirectedKeys.GetValueOrDefault(key, key);
    DataTable? Find(Key key) => _ofGroup?.Tables[(int)key] ?? _set.Tables[(int)Redirect(key)];

    static TableSet ReadFolder(string folder)
    {
        var tables = new DataTable?[_places];
        Parallel.ForEach(Enum.GetValues<Key>(), key =>
        {
            var file = Path.Combine(folder, $"{key}.json");
            if (RowClassOf(key) is { } rowClass && File.Exists(file)) tables[(int)key] = DataFile.ReadTable(file, rowClass);
        });
        return new(tables, []);
    }

    /// <summary>Key of the table whose rows are of class T.</summary>
    static class KeyOf<T>
    {
        internal static readonly Key Value = Enum.Parse<Key>(typeof(T).Name);
    }

    internal static Type? RowClassOf(Key key) => typeof(AData).Assembly.GetType($"{nameof(Fernwick)}.{key}");
}
