namespace Fernwick;

using Key = DataManager.Key;

public static class ContentsOpenLookups
{
    public static List<ContentsOpenData> GetContentsOpenDataList(this DataManager dataManager) =>
        dataManager.GetDataList<ContentsOpenData>(Key.ContentsOpenData);

    public static ContentsOpenData? FindContentsOpenData(this DataManager dataManager, ContentsOpenType type)
    {
        foreach (var row in dataManager.GetDatas<ContentsOpenData>()) if (row.contentsOpenType == type) return row;
        return null;
    }

    /// <summary>Returns 0 if there is no row: the content is then always open.</summary>
    public static int GetContentsOpenLevel(this DataManager dataManager, ContentsOpenType type)
    {
        if (dataManager.FindContentsOpenData(type) is { } row) return row.openLevel;
        Log.Error("Data", $"Not found ContentsOpenData : {type}");
        return 0;
    }

    /// <summary>Returns the contents that have opened before this level.
    /// For a player who is new on this computer, they count as announced already.</summary>
    public static List<ContentsOpenType> GetContentsOpenAt(this DataManager dataManager, int level) =>
        dataManager.GetContentsOpenDataList().FindAll(row => row.openLevel < level).ConvertAll(static row => row.contentsOpenType);

    public static bool IsOpenContentsLevel(this DataManager dataManager, int releaseLevel, ContentsOpenType type) =>
        releaseLevel >= dataManager.GetContentsOpenLevel(type);
}
