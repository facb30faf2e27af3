namespace Fernwick;

/// The rows of one table, in the order of its file. All worlds share it.
public sealed class DataTable
{
    readonly Dictionary<DataID, AData> byID;

    /// An array of the table's row class.
    public AData[] Rows { get; }

    public DataTable(AData[] rows)
    {
        Rows = rows;
        byID = new(rows.Length);
        foreach (var row in rows) byID.Add(row.GetID(), row);
    }

    public AData? Find(DataID id) => byID.GetValueOrDefault(id);
}
