namespace Fernwick;

/// Something that the player is on the way to: a chest, the next part of a picture, a building.
public sealed record GoalAhead(string TextID, Picture Icon, int Value, int Goal)
{
    /// Whose goal it is; none for an attraction.
    public ALevelProgress? Progress { get; init; }

    /// Of something that opens at the level which is the goal.
    public string NameID { get; init; } = "";

    /// Of who asks, where the icon is what a mission wants: others may want the same.
    public Picture? Sign { get; init; }

    /// What a mission wants, in words.
    public string Task { get; init; } = "";

    public string Text => NameID != "" ? StringDataManager.I.GetString(TextID, StringDataManager.I.GetString(NameID), Goal)
        : Task != "" ? $"<b>{Task}</b>\n{StringDataManager.I.GetString(TextID)}" : StringDataManager.I.GetString(TextID, Goal - Value);

    /// Another one than that, if there is any.
    public static GoalAhead? FindNearest(PlayerView player, string told = "")
    {
        var goals = Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>()
            .Select(progress => Of(progress, player)).OfType<GoalAhead>().ToArray();
        return NearestOf(goals.Where(goal => goal.TextID != told)) ?? NearestOf(goals);
    }

    /// That of which most is done, from half of it on. A long way that has only begun is not near: then it is what lacks least.
    internal static GoalAhead? NearestOf(IEnumerable<GoalAhead> goals) =>
        goals.OrderByDescending(static goal => 2 * goal.Value >= goal.Goal ? (float)goal.Value / goal.Goal : 0)
            .ThenBy(static goal => goal.Goal - goal.Value).FirstOrDefault();

    static GoalAhead? Of(ALevelProgress progress, PlayerView player)
    {
        if (progress.Ahead == "" || !progress.IsAhead(player) || progress.Of(player) is not { IsDone: false } state) return null;
        var isMission = state.MissionUID != 0;
        return new(progress.Ahead, isMission ? state.Gathered : progress.Icon, state.Value, state.Goal)
        {
            Progress = progress, Sign = isMission ? progress.Icon : null, Task = state.Task,
        };
    }
}
