namespace Fernwick;

/// Tags of nodes that both the lessons and the screens use.
public static class NodeTags
{
    /// The spawner that the player has tapped last.
    public const string TappedSpawner = "TappedSpawner";

    /// The dark layer that a lesson puts over everything except what it explains.
    public const string Screen = "Screen";

    /// The box with the host's words in a lesson.
    public const string TextBox = "TextBox";

    /// Entry and exit of the first pair of portals on a board.
    public const string FirstPortalIn = "FirstPortalIn", FirstPortalOut = "FirstPortalOut";

    public static string GetTagBoosterButton(int boosterID) => $"BoosterButton_{boosterID}";

    /// `index`: place among the goals.
    public static string GetTagGoalInfoUnit(int index) => $"GoalInfoUnit_{index}";
}
