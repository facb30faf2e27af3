namespace Fernwick;

/// Tags that carry a number: by them lessons find what the level has put there.
public static class NodeTags
{
    /// The one that the player taps on and on.
    public const string TAPPED_SPAWNER = "TappedSpawner";

    public static string GetTagBoosterButton(int boosterID) => $"BoosterButton_{boosterID}";

    /// In the order of the goals.
    public static string GetTagGoalInfoUnit(int index) => $"GoalInfoUnit_{index}";
}
