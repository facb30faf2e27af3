namespace Fernwick;

/// Something that the player is on the way to: a chest, the next part of a picture, a building.
public sealed record GoalAhead(string TextID, Picture Icon, int Value, int Goal)
{
    public ALevelProgress? Progress { get; init; }

    /// The player has left it half done.
    public bool IsBegun { get; init; }

    /// Today is the last chance, and there is time for it.
    public bool IsUrgent { get; init; }

    /// It has happened while the player was away: the ID of the text that tells it.
    public string News { get; init; } = "";
    public bool IsNews => News != "";

    /// Said in place of the text.
    public string Words { get; init; } = "";

    /// Of a contest: what is reached before its end.
    public int Place { get; init; }

    /// Stands on the gauge in place of the numbers.
    public string Label { get; init; } = "";

    /// In UTC; 0 for what waits as long as the player likes.
    public long EndTicks { get; init; }

    /// Of who asks, where the icon is what a mission wants: others may want the same.
    public Picture? Sign { get; init; }

    /// What a mission wants, in words.
    public string Task { get; init; } = "";

    public string Text => (Task != "" ? $"<b>{Task}</b>\n" : "") + (Words != "" ? Words : StringDataManager.I.GetString(TextID, Goal - Value, Place));

    /// What is remembered of it: words of its own may be said again once they change, but no two days bring the same kind of news.
    public string ToldID => IsNews ? News : Words != "" ? Words : TextID;

    bool IsNear => GetDistance(Value, Goal).Way < 0;
    bool EndsSoon => EndTicks > 0 && DaysLeft < 1;

    /// It has days left, and lacks more than a few levels bring.
    bool CanWait => EndTicks > 0 && DaysLeft > (Task == "" ? 1 : 7) && Goal - Value > 5;

    /// Nobody gets there any more.
    bool IsTooLate => !IsUrgent && EndTicks > 0 && DaysLeft < 1 / 24.0;
    double DaysLeft => (EndTicks - GameTimeManager.UtcNow.Ticks) / (double)TimeSpan.TicksPerDay;

    /// Another one than was told last, if there is any, unless it is urgent.
    public static GoalAhead? FindNearest(PlayerView player, params IReadOnlyList<string> told)
    {
        var goals = FindAll(player);
        return NearestOf(goals.Where(goal => goal.IsUrgent || goal.ToldID != told.LastOrDefault()), told)
            ?? NearestOf(goals.Where(static goal => !goal.IsNews));
    }

    /// For who leaves: what has happened in the night is no news any more.
    public static GoalAhead? FindForGoodbye(PlayerView player) => NearestOf(FindAll(player).Where(static goal => !goal.IsNews));

    static GoalAhead[] FindAll(PlayerView player) => [.. Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>()
        .Select(progress => Of(progress, player)).OfType<GoalAhead>().Where(static goal => !goal.IsTooLate)];

    /// The least for what is nearest. What is half done is near, by how much of it that is. A long way that has only begun is not: of the rest it is
    /// what lacks least.
    public static (float Way, int Missing) GetDistance(int value, int goal) => (2 * value >= goal ? -(float)value / goal : 0, goal - value);

    /// First what is urgent, what is near and would be over tomorrow, what was left half done, and what is news, then what was not told lately, or
    /// longest ago. Of that it is the nearest, but last what can wait.
    internal static GoalAhead? NearestOf(IEnumerable<GoalAhead> goals, params IReadOnlyList<string> told) =>
        goals.OrderByDescending(static goal => goal.IsUrgent).ThenByDescending(static goal => goal.IsNear && goal.EndsSoon)
            .ThenByDescending(static goal => goal.IsBegun).ThenByDescending(static goal => goal.IsNews)
            .ThenBy(goal => told.ToList().LastIndexOf(goal.ToldID))
            .ThenBy(static goal => goal.CanWait).ThenBy(static goal => GetDistance(goal.Value, goal.Goal)).FirstOrDefault();

    static GoalAhead? Of(ALevelProgress progress, PlayerView player)
    {
        if (progress.Ahead == "" || progress.AheadOf(player) is not { IsDone: false } state) return null;
        var isMission = state.MissionUID != 0;
        return new(progress.Ahead, isMission ? state.Gathered : progress.Icon, state.Value, state.Goal)
        {
            Progress = progress, IsBegun = state.IsBegun, IsUrgent = state.IsUrgent, News = state.News, Words = state.Words,
            Sign = isMission ? progress.Icon : null, Task = state.Task,
            Place = state.Rank, Label = state.Text, EndTicks = progress.GetEndTicks(player),
        };
    }
}
