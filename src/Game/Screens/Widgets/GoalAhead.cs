namespace Fernwick;

/// <summary>A goal that the host can name, such as a chest, the next part of a picture, or a building.</summary>
public sealed record GoalAhead(string TextID, ALevelProgress.State State)
{
    /// <summary>If a goal ends in fewer hours than this, a player who leaves now will hardly be back in time.</summary>
    internal const int HoursToClose = 4;

    /// <summary>Levels that hardly anybody plays in a day.</summary>
    const int MostLevelsInDay = 50;

    public ALevelProgress? Progress { get; init; }

    /// <summary>End of the goal in UTC ticks; 0 if it has none.</summary>
    public long EndTicks { get; init; }

    /// <summary>Picture of what a mission wants, of the rival to pass, or of the content.
    /// In the first two cases `Sign` shows the content beside it.</summary>
    public Picture? Icon => IsMission ? State.Gathered : State.Rival ?? Progress?.Icon;
    public Picture? Sign => IsMission || State.Rival is not null ? Progress?.Icon : null;
    bool IsMission => State.MissionUID != 0;

    public string Text => (State.Task != "" ? $"<b>{State.Task}</b>\n" : "")
        + (State.Words != "" ? State.Words
            : StringDataManager.I.GetString(TextID, Missing, State.Rank, Formats.GetRemainingMinutes(EndTicks - GameTimeManager.UtcNow.Ticks)));

    /// <summary>ID by which greetings remember the goal, so that the host doesn't name it again.
    /// New numbers in `State.Words` also make a new ID.</summary>
    public string ToldID => IsNews ? State.News : State.Words != "" ? State.Words : TextID;

    /// <summary>Name of the content.</summary>
    public string Subject => Progress?.Node.Name ?? "";

    /// <summary>Key of the goal and the player's progress with it. It changes with each progress.</summary>
    public string ProgressKey => $"{ToldID} {State.Value}/{State.Goal} {State.MissionUID} {State.SinceDay}";

    int Missing => State.Goal - State.Value;

    /// <summary>Value for sorting: smaller for nearer goals. Goals that need no level come between those that are half done
    /// and those that have only begun.</summary>
    (float Way, int Missing) Distance => State.IsWaiting ? (-0.25f, 0) : GetDistance(State.Value, State.Goal);
    public bool IsNews => State.News != "";

    /// <summary>The urgency of the content. `EndsToday` if the goal is near and ends within a day.</summary>
    public Urgency Urgency => State.Urgency is > Urgency.EndsToday and < Urgency.Offer && IsNear && EndsSoon ? Urgency.EndsToday
        : State.Urgency > Urgency.News && IsNews ? Urgency.News : State.Urgency;

    /// <summary>True if the host has to name the goal today, even if he did so at the last greeting.</summary>
    public bool IsPressing => State.Urgency <= Urgency.EndsToday;

    /// <summary>True if the host names the goal before the other words of the day's greeting.</summary>
    public bool ComesFirst => IsPressing || IsNews || IsNear && EndsSoon;
    bool IsNear => Distance.Way < 0;
    bool EndsSoon => EndTicks > 0 && DaysLeft < 1;

    public bool ClosesSoon => EndTicks > 0 && DaysLeft * 24 < HoursToClose && Urgency == Urgency.EndsToday;

    /// <summary>True if there are days left, and more is missing than a few levels bring.</summary>
    bool CanWait => EndTicks > 0 && DaysLeft > (State.Task == "" ? 1 : 7) && Missing > 5;

    /// <summary>True if there is no time left to reach the goal. Without a mission, each missing point is a level.
    /// News is told however much is missing.</summary>
    bool IsTooLate => !IsPressing && EndTicks > 0
        && (DaysLeft < 1 / 24.0 || !IsMission && !IsNews && Missing > MostLevelsInDay * Math.Ceiling(DaysLeft));

    double DaysLeft => (EndTicks - GameTimeManager.UtcNow.Ticks) / (double)TimeSpan.TicksPerDay;

    /// <summary>Returns the goal to name next. `told`: the `ToldID` of former greetings.
    /// The last of them isn't named again, unless it is pressing.</summary>
    public static GoalAhead? FindNearest(IEnumerable<GoalAhead> all, IReadOnlyList<string> told)
    {
        var goals = all.Where(static goal => !goal.State.IsOnlyForGoodbye).ToArray();
        return NearestOf(goals.Where(goal => goal.IsPressing && !goal.IsNews || goal.ToldID != told.LastOrDefault()), told)
            ?? NearestOf(goals.Where(static goal => !goal.IsNews));
    }

    /// <summary>Returns the goal to name when the player leaves the game. Leaves out news, and if possible what the day's greetings have named
    /// (`greeted`). Things that cost coins come last.</summary>
    public static GoalAhead? FindForGoodbye(PlayerView player, params IReadOnlyList<string> greeted)
    {
        var all = FindAll(player).Where(static goal => !goal.IsNews).ToArray();
        var others = Array.FindAll(all, goal => !greeted.Contains(goal.Subject));
        var free = Array.FindAll(others, static goal => goal.State.Urgency is not (Urgency.Offer or Urgency.Affordable));
        var goals = free.Length > 0 ? free : others.Length > 0 ? others : all;
        return NearestOf(goals.Where(static goal => goal.State.Urgency == Urgency.EndsToday))
            ?? Array.Find(goals, static goal => goal.State.IsOnlyForGoodbye) ?? NearestOf(goals);
    }

    /// <summary>Returns the nearest mission of the other contents, for a player who has just finished one of `TDone`.</summary>
    public static GoalAhead? FindTaskBeside<TDone>(PlayerView player) where TDone : ALevelProgress =>
        NearestOf(FindAll(player).Where(static goal => goal.State.Task != "" && goal.Progress is not TDone));

    public static GoalAhead[] FindAll(PlayerView player) => FindAll(player, progress => progress.FindGoal(player));

    /// <summary>Returns what has happened while the player was away for some hours of the same day, in the order of `UI/Common/LevelIcons`.</summary>
    public static GoalAhead[] FindMeanwhile(PlayerView player) => FindAll(player, progress => progress.FindNewsSinceVisit(player));

    static GoalAhead[] FindAll(PlayerView player, Func<ALevelProgress, ALevelProgress.State?> find) =>
        [.. Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().Where(static progress => progress.GoalTextID != "")
            .Select(progress => Of(progress, player, find(progress))).OfType<GoalAhead>().Where(static goal => !goal.IsTooLate)];

    /// <summary>Returns a value for sorting: smaller for nearer goals. Goals that are at least half done come first, sorted by the part that is done.
    /// All others are sorted by what is missing.</summary>
    public static (float Way, int Missing) GetDistance(int value, int goal) => (2 * value >= goal ? -(float)value / goal : 0, goal - value);

    /// <summary>Returns the most urgent goal. Among several it prefers the one that ends first today, then the one that was named
    /// longest ago, then the nearest.</summary>
    internal static GoalAhead? NearestOf(IEnumerable<GoalAhead> goals, params IReadOnlyList<string> told) =>
        goals.OrderBy(static goal => goal.Urgency)
            .ThenBy(static goal => goal.Urgency == Urgency.EndsToday && goal.EndTicks > 0 ? goal.EndTicks : long.MaxValue)
            .ThenBy(goal => told.ToList().LastIndexOf(goal.ToldID))
            .ThenBy(static goal => (goal.CanWait, goal.Distance)).FirstOrDefault();

    /// <summary>Returns the goal as it is now; null if it is reached, or the host would say something else about it.</summary>
    public GoalAhead? Renew(PlayerView player) => Of(Progress!, player, Progress!.FindGoal(player)) is { } now
        && now.ToldID == ToldID && now.State.MissionUID == State.MissionUID ? now : null;

    static GoalAhead? Of(ALevelProgress progress, PlayerView player, ALevelProgress.State? found) => found is not { IsDone: false } state ? null
        : new(progress.GoalTextID, state) { Progress = progress, EndTicks = progress.GetEndTicks(player) };
}
