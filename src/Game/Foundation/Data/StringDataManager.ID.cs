namespace Fernwick;

public sealed partial class StringDataManager
{
    /// The IDs of texts that code asks for. Those with {0} and {1} are filled before they are looked up.
    public static class ID
    {
        public const string FORMAT_MERGE_ELEMENT_NAME = "merge_element.{0}.0.name.{1}";
        public const string FORMAT_MERGE_SPAWNER_NAME = "merge_element.{0}.0.name.{1}";
        public const string MERGE_ELEMENT_CANNOT_DRAG = "merge_board.toast.main.0.0.0.51";
        public const string EPISODE_ROADMAP_PAGE_MAIN_0_TITLE_ISLAND_NAME = "episode_roadmap.page.main.{0}.0.title.island_name";
        public const string FORMAT_MULTIPLICATION = "x{0}";

        public static string GetStringID_MergeElementName(int episodeID, int elementGroupID) => string.Format(FORMAT_MERGE_ELEMENT_NAME, episodeID, elementGroupID);
        public static string GetStringID_MergeSpawnerName(int episodeID, int spawnerGroupID) => string.Format(FORMAT_MERGE_SPAWNER_NAME, episodeID, spawnerGroupID);
        public static string GetString_EpisodeRoadMap_Page_Main_Title_Island_Name(int id) => string.Format(EPISODE_ROADMAP_PAGE_MAIN_0_TITLE_ISLAND_NAME, id);

        /// The text itself, not an ID.
        public static string GetString_MultiplicationName(int number) => string.Format(FORMAT_MULTIPLICATION, number);
    }
}
