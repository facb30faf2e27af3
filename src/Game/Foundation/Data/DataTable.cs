namespace Fernwick;

/// <summary>The rows of one table, in the order of its file. All worlds share it.</summary>
public sealed class DataTable
{
    readonly Dictionary<DataID, AData> _byID;

    /// <summary>The rows, in an array of their own class: `DataManager.GetDatas` returns it without a copy.</summary>
    public AData[] Rows { get; }

    public DataTable(AData[] rows) : this(rows, rows.ToDictionary(row => row.GetID())) { }

    internal DataTable(AData[] rows, Dictionary<DataID, AData> byID) => (Rows, _byID) = (rows, byID);

    public AData? Find(DataID id) => _byID.GetValueOrDefault(id);
}
