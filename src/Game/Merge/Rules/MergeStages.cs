namespace Fernwick;

/// <summary>Fills in the computed columns of the tables: the stage of each element and spawner, and what it becomes next.
/// A group is a chain, ordered by ID.</summary>
public static class MergeStages
{
    public static void OnCook(DataManager dataManager, StringDataManager stringDataManager, ConstDataManager constDataManager)
    {
        OnCook_MergeSpawnerData(dataManager);
        OnCook_MergeElementData(dataManager);
        Log.Info("System", "DataManager Cooked.");
    }

    static void OnCook_MergeSpawnerData(DataManager dataManager)
    {
        var rows = dataManager.GetDatas<MergeSpawnerData>();
        Chain(rows, static row => row.GetSpawnerGroupID(), static (row, stage, next) => (row.Stage_Cooked, row.NextSpawnerID_Cooked) = (stage, next));
    }

    static void OnCook_MergeElementData(DataManager dataManager)
    {
        var rows = dataManager.GetDatas<MergeElementData>().Where(static row => MergeIDs.CanMergeElementID(row.ID));
        Chain(rows, static row => row.GetElementGroupID(),
            static (row, stage, next) => (row.Stage_Cooked, row.MergeResultElementID_Cooked) = (stage, next));
    }

    static void Chain<T>(IEnumerable<T> rows, Func<T, int> groupOf, Action<T, int, int> set) where T : ASingleIDData_Int
    {
        foreach (var group in rows.GroupBy(groupOf))
        {
            var chain = group.OrderBy(static row => row.ID).ToArray();
            for (var i = 0; i < chain.Length; i++) set(chain[i], i + 1, i + 1 < chain.Length ? chain[i + 1].ID : 0);
        }
    }
}
