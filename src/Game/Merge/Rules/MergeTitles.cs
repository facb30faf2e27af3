namespace Fernwick;

/// What things, buildings and spawners are called: those that grow with their stage, "Beehive Lv. 3".
public static class MergeTitles
{
    /// A thing has a name of its own, others have that of their group. Buildings are called anew on each island.
    public static string GetMergeElementTitle(int episodeID, int elementID)
    {
        if (MergeIDs.CanMergeElementID(elementID))
            return WithStage($"merge_thing.{elementID}", DataManager.I.GetMergeElementData(elementID)?.Stage_Cooked ?? 0);
        var episode = MergeIDs.IsLandmark(elementID) ? episodeID : 0;
        return StringDataManager.I.GetString($"merge_element.{episode}.0.name.{MergeIDs.GetGroupID(elementID)}");
    }

    public static string GetMergeSpawnerTitle(int spawnerID) =>
        WithStage($"merge_element.0.0.name.{MergeIDs.GetGroupID(spawnerID)}", DataManager.I.GetMergeSpawnerData(spawnerID)?.Stage_Cooked ?? 0);

    static string WithStage(string nameID, int stage)
    {
        var texts = StringDataManager.I;
        return texts.GetString("common.param_001", texts.GetString(nameID), texts.GetString("common.param_Lvl", stage));
    }
}
