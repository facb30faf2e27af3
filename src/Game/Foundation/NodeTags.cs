namespace Fernwick;

/// Tags that both the lessons and what they speak of know.
public static class NodeTags
{
    /// The one that the player taps on and on.
    public const string TAPPED_SPAWNER = "TappedSpawner";

    /// The dark that a lesson lays over everything but what it lights up.
    public const string SCREEN = "Screen";

    /// What the host says in a lesson.
    public const string TEXTBOX = "TextBox";

    /// Both ends of the first way through portals on a board.
    public const string FIRST_PORTAL_IN = "FirstPortalIn", FIRST_PORTAL_OUT = "FirstPortalOut";

    public static string GetTagBoosterButton(int boosterID) => $"BoosterButton_{boosterID}";

    /// In the order of the goals.
    public static string GetTagGoalInfoUnit(int index) => $"GoalInfoUnit_{index}";
}
