namespace Fernwick;

/// A goal that the host can name, such as a chest, the next part of a picture, or a building.
public sealed record GoalAhead(string TextID, ALevelProgress.State State)
{
    /// If a goal ends in fewer hours than this, a player who leaves now will hardly be back in time.
    internal const int HoursToClose = 4;

    /// Levels that hardly anybody plays in a day.
    const int MostLevelsInDay = 50;

    public ALevelProgress? Progress { get; init; }

    /// End of the goal in UTC ticks; 0 if it has none.
    public long EndTicks { get; init; }

    /// Picture of what a mission wants, of the rival to pass, or of the content. In the first two cases `Sign` shows the content beside it.
    public Picture? Icon => IsMission ? State.Gathered : State.Rival ?? Progress?.Icon;
    public Picture? Sign => IsMission || State.Rival is not null ? Progress?.Icon : null;
    bool IsMission => State.MissionUID != 0;

    public string Text => (State.Task != "" ? $"<b>{State.Task}</b>\n" : "")
        + (State.Words != "" ? State.Words
            : StringDataManager.I.GetString(TextID, Missing, State.Rank, Formats.GetRemainingMinutes(EndTicks - GameTimeManager.UtcNow.Ticks)));

    /// ID by which greetings remember the goal, so that the host doesn't name it again. New numbers in `State.Words` also make a new ID.
    public string ToldID => IsNews ? State.News : State.Words != "" ? State.Words : TextID;

    /// Name of the content.
    public string Subject => Progress?.Node.Name ?? "";

    /// Key of the goal and the player's progress with it. It changes with each progress.
    public string ProgressKey => $"{ToldID} {State.Value}/{State.Goal} {State.MissionUID} {State.SinceDay}";

    int Missing => State.Goal - State.Value;

    /// Value for sorting: smaller for nearer goals. Goals that need no level come between those that are half done and those that have only begun.
    (float Way, int Missing) Distance => State.IsWaiting ? (-0.25f, 0) : GetDistance(State.Value, State.Goal);
    public bool IsNews => State.News != "";

    /// The urgency of the content. `EndsToday` if the goal is near and ends within a day.
    public Urgency Urgency => State.Urgency is > Urgency.EndsToday and < Urgency.Offer && IsNear && EndsSoon ? Urgency.EndsToday
        : State.Urgency > Urgency.News && IsNews ? Urgency.News : State.Urgency;

    /// True if the host has to name the goal today, even if he did so at the last greeting.
    public bool IsPressing => State.Urgency <= Urgency.EndsToday;

    /// True if the host names the goal before the other words of the day's greeting.
    public bool ComesFirst => IsPressing || IsNews || IsNear && EndsSoon;
    bool IsNear => Distance.Way < 0;
    bool EndsSoon => EndTicks > 0 && DaysLeft < 1;

    public bool ClosesSoon => EndTicks > 0 && DaysLeft * 24 < HoursToClose && Urgency == Urgency.EndsToday;

    /// True if there are days left, and more is missing than a few levels bring.
    bool CanWait => EndTicks > 0 && DaysLeft > (State.Task == "" ? 1 : 7) && Missing > 5;

    /// True if there is no time left to reach the goal. Without a mission, each missing point is a level. News is told however much is missing.
    bool IsTooLate => !IsPressing && EndTicks > 0
        && (DaysLeft < 1 / 24.0 || !IsMission && !IsNews && Missing > MostLevelsInDay * Math.Ceiling(DaysLeft));

    double DaysLeft => (EndTicks - GameTimeManager.UtcNow.Ticks) / (double)TimeSpan.TicksPerDay;

    /// Returns the goal to name next. `told`: the `ToldID` of former greetings. The last of them isn't named again, unless it is pressing.
    public static GoalAhead? FindNearest(IEnumerable<GoalAhead> all, IReadOnlyList<string> told)
    {
        var goals = all.Where(static goal => !goal.State.IsOnlyForGoodbye).ToArray();
        return NearestOf(goals.Where(goal => goal.IsPressing && !goal.IsNews || goal.ToldID != told.LastOrDefault()), told)
            ?? NearestOf(goals.Where(static goal => !goal.IsNews));
    }

    /// Returns the goal to name when the player leaves the game. Leaves out news, and if possible what the day's greetings have named (`greeted`).
    /// Things that cost coins come last.
    public static GoalAhead? FindForGoodbye(PlayerView player, params IReadOnlyList<string> greeted)
    {
        var all = FindAll(player).Where(static goal => !goal.IsNews).ToArray();
        var others = Array.FindAll(all, goal => !greeted.Contains(goal.Subject));
        var free = Array.FindAll(others, static goal => goal.State.Urgency is not (Urgency.Offer or Urgency.Affordable));
        var goals = free.Length > 0 ? free : others.Length > 0 ? others : all;
        return NearestOf(goals.Where(static goal => goal.State.Urgency == Urgency.EndsToday))
            ?? Array.Find(goals, static goal => goal.State.IsOnlyForGoodbye) ?? NearestOf(goals);
    }

    /// Returns the nearest mission of the other contents, for a player who has just finished one of `TDone`.
    public static GoalAhead? FindTaskBeside<TDone>(PlayerView player) where TDone : ALevelProgress =>
        NearestOf(FindAll(player).Where(static goal => goal.State.Task != "" && goal.Progress is not TDone));

    public static GoalAhead[] FindAll(PlayerView player) => FindAll(player, progress => progress.FindGoal(player));

    /// Returns what has happened while the player was away for some hours of the same day, in the order of `UI/Common/LevelIcons`.
    public static GoalAhead[] FindMeanwhile(PlayerView player) => FindAll(player, progress => progress.FindNewsSinceVisit(player));

    static GoalAhead[] FindAll(PlayerView player, Func<ALevelProgress, ALevelProgress.State?> find) =>
        [.. Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().Where(static progress => progress.GoalTextID != "")
            .Select(progress => Of(progress, player, find(progress))).OfType<GoalAhead>().Where(static goal => !goal.IsTooLate)];

    /// Returns a value for sorting: smaller for nearer goals. Goals that are at least half done come first, sorted by the part that is done. All
    /// others are sorted by what is missing.
    public static (float Way, int Missing) GetDistance(int value, int goal) => (2 * value >= goal ? -(float)value / goal : 0, goal - value);

    /// Returns the most urgent goal. Among several it prefers the one that ends first today, then the one that was named longest ago, then the
    /// nearest.
    internal static GoalAhead? NearestOf(IEnumerable<GoalAhead> goals, params IReadOnlyList<string> told) =>
        goals.OrderBy(static goal => goal.Urgency)
            .ThenBy(static goal => goal.Urgency == Urgency.EndsToday && goal.EndTicks > 0 ? goal.EndTicks : long.MaxValue)
            .ThenBy(goal => told.ToList().LastIndexOf(goal.ToldID))
            .ThenBy(static goal => (goal.CanWait, goal.Distance)).FirstOrDefault();

    /// Returns the goal as it is now; null if it is reached, or the host would say something else about it.
    public GoalAhead? Renew(PlayerView player) => Of(Progress!, player, Progress!.FindGoal(player)) is { } now
        && now.ToldID == ToldID && now.State.MissionUID == State.MissionUID ? now : null;

    static GoalAhead? Of(ALevelProgress progress, PlayerView player, ALevelProgress.State? found) => found is not { IsDone: false } state ? null
        : new(progress.GoalTextID, state) { Progress = progress, EndTicks = progress.GetEndTicks(player) };
}
