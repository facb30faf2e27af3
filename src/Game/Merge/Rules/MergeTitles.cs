namespace Fernwick;

/// <summary>Names of things, buildings and spawners. A name with a stage looks like "Beehive Stage 3".</summary>
public static class MergeTitles
{
    public static string GetMergeElementTitle(int episodeID, int elementID) =>
        Join(GetMergeElementName(episodeID, elementID), GetMergeElementStage(elementID));

    public static string GetMergeSpawnerTitle(int spawnerID) => Join(GetMergeSpawnerName(spawnerID), GetMergeSpawnerStage(spawnerID));

    static string Join(string name, string stage) => stage == "" ? name : StringDataManager.I.GetString("common.param_001", name, stage);

    // ---- name and stage alone, for places with little room

    /// <summary>Returns the name without the stage. Each thing has a name of its own. All boxes of a group have the same name. All buildings of a
    /// group do, too, but another one on each island.</summary>
    public static string GetMergeElementName(int episodeID, int elementID) => StringDataManager.I.GetString(MergeIDs.CanMergeElementID(elementID)
        ? $"merge_thing.{elementID}"
        : $"merge_element.{(MergeIDs.IsLandmark(elementID) ? episodeID : 0)}.0.name.{MergeIDs.GetGroupID(elementID)}");

    /// <summary>Returns an empty text for elements without stages.</summary>
    public static string GetMergeElementStage(int elementID) =>
        MergeIDs.CanMergeElementID(elementID) ? ToStage(DataManager.I.GetMergeElementData(elementID)?.Stage_Cooked ?? 0) : "";

    public static string GetMergeSpawnerName(int spawnerID) =>
        StringDataManager.I.GetString($"merge_element.0.0.name.{MergeIDs.GetGroupID(spawnerID)}");

    public static string GetMergeSpawnerStage(int spawnerID) => ToStage(DataManager.I.GetMergeSpawnerData(spawnerID)?.Stage_Cooked ?? 0);

    static string ToStage(int stage) => StringDataManager.I.GetString("common.param_Lvl", stage);
}
