namespace Fernwick;

/// Tags of nodes that both the lessons and the screens use.
public static class NodeTags
{
    /// The spawner that the player taps again and again.
    public const string TAPPED_SPAWNER = "TappedSpawner";

    /// The dark layer that a lesson puts over everything except what it explains.
    public const string SCREEN = "Screen";

    /// What the host says in a lesson.
    public const string TEXTBOX = "TextBox";

    /// Both ends of the first way through portals on a board.
    public const string FIRST_PORTAL_IN = "FirstPortalIn", FIRST_PORTAL_OUT = "FirstPortalOut";

    public static string GetTagBoosterButton(int boosterID) => $"BoosterButton_{boosterID}";

    /// `index`: place among the goals.
    public static string GetTagGoalInfoUnit(int index) => $"GoalInfoUnit_{index}";
}
