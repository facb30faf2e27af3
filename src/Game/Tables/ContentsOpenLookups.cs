namespace Fernwick;

using Key = DataManager.Key;

public static class ContentsOpenLookups
{
    public static List<ContentsOpenData> GetContentsOpenDataList(this DataManager dataManager) =>
        dataManager.GetDataList<ContentsOpenData>(Key.ContentsOpenData);

    public static ContentsOpenData? FindContentsOpenData(this DataManager dataManager, ContentsOpenType type)
    {
        foreach (var row in dataManager.GetDatas<ContentsOpenData>(Key.ContentsOpenData)) if (row.contentsOpenType == type) return row;
        return null;
    }

    /// 0 for what has no row: it is open to everybody.
    public static int GetContentsOpenLevel(this DataManager dataManager, ContentsOpenType type)
    {
        if (dataManager.FindContentsOpenData(type) is { } row) return row.openLevel;
        Log.Error("Data", $"Not found ContentsOpenData : {type}");
        return 0;
    }

    public static bool IsOpenContentsLevel(this DataManager dataManager, int releaseLevel, ContentsOpenType type) =>
        releaseLevel >= dataManager.GetContentsOpenLevel(type);
}
