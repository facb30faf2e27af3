using System.Globalization;

namespace Fernwick;

/// <summary>Puts this device into one of the test groups, where it stays.</summary>
public sealed class ABTestManager : Singleton<ABTestManager>
{
    const string DefaultDataSet = "A";

    public string DataSet
    {
        get => PlatformData.Load().dataset is { Length: > 0 } name ? name : DefaultDataSet;
        private set
        {
            var data = PlatformData.Load();
            if (data.dataset == value) return;
            data.dataset = value;
            data.Save();
        }
    }

    public void Initialize()
    {
        var rows = DataManager.I.GetABTestData();
        var name = PlatformData.Load().dataset;
        ApplyDataSet(Array.Find(rows, row => row.dataset == name) ?? Draw(rows));
    }

    /// <summary>Returns the folder for tables that only this group has.</summary>
    public static string FolderOf(string dataset) => Content.FileOf($"Data/TestGroups/{dataset}");

    /// <summary>Returns false if there is no such group.</summary>
    public bool ChangeDataSet(string name)
    {
        if (Array.Find(DataManager.I.GetABTestData(), row => row.dataset == name) is not { } row) return false;
        ApplyDataSet(row);
        return true;
    }

    /// <summary>Chooses a group by the device's ID, so that each group gets its share of devices (`prob`).</summary>
    static ABTestData? Draw(ABTestData[] rows)
    {
        var id = PlatformData.GetDeviceUniqueIdentifier();
        _ = int.TryParse(id.AsSpan(0, Math.Min(id.Length, 7)), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number);
        var sum = rows.Sum(static row => row.prob);
        return Choose(rows, sum == 0 ? number : number % sum);
    }

    /// <summary>Returns the group whose share of all numbers contains `number`, or the last group if no share does.</summary>
    internal static ABTestData? Choose(ABTestData[] rows, int number)
    {
        var total = 0;
        return Array.Find(rows, row => (total += row.prob) > number) ?? rows.LastOrDefault();
    }

    static void ApplyDataSet(ABTestData? row)
    {
        var redirected = new Dictionary<DataManager.Key, DataManager.Key>();
        if (row is null) Log.Error("Data", "A/B test table doesn't exist");
        else for (var i = 0; i < row.redirectFrom.Length; i++) redirected[row.redirectFrom[i]] = row.redirectTo[i];
        I.DataSet = row?.dataset ?? DefaultDataSet;
        DataManager.I.SetRedirectedDataKey(redirected);
        DataManager.I.ReadTablesOfGroup(FolderOf(I.DataSet));
    }
}
