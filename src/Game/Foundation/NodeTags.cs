namespace Fernwick;

/// <summary>Tags of nodes that both the lessons and the screens use.</summary>
public static class NodeTags
{
    /// <summary>The spawner that the player has tapped last.</summary>
    public const string TappedSpawner = "TappedSpawner";

    /// <summary>The dark layer that a lesson puts over everything except what it explains.</summary>
    public const string Screen = "Screen";

    /// <summary>The box with the host's words in a lesson.</summary>
    public const string TextBox = "TextBox";

    /// <summary>Entry and exit of the first pair of portals on a board.</summary>
    public const string FirstPortalIn = "FirstPortalIn", FirstPortalOut = "FirstPortalOut";

    public static string GetTagBoosterButton(int boosterID) => $"BoosterButton_{boosterID}";

    /// <summary>`index`: place among the goals.</summary>
    public static string GetTagGoalInfoUnit(int index) => $"GoalInfoUnit_{index}";
}
