namespace Fernwick;

/// Something that the player is on the way to: a chest, the next part of a picture, a building.
public sealed record GoalAhead(string TextID, ALevelProgress.State State)
{
    /// Who leaves now will hardly be back before it closes.
    internal const int HoursToClose = 4;

    public ALevelProgress? Progress { get; init; }

    /// In UTC; 0 for what waits as long as the player likes.
    public long EndTicks { get; init; }

    /// What a mission wants, or whom to pass. Others may want the same: then the sign of who asks stands beside it.
    public Picture? Icon => IsMission ? State.Gathered : State.Rival ?? Progress?.Icon;
    public Picture? Sign => IsMission || State.Rival is not null ? Progress?.Icon : null;
    bool IsMission => State.MissionUID != 0;

    public string Text => (State.Task != "" ? $"<b>{State.Task}</b>\n" : "")
        + (State.Words != "" ? State.Words
            : StringDataManager.I.GetString(TextID, Missing, State.Rank, Formats.GetRemainingMinutes(EndTicks - GameTimeManager.UtcNow.Ticks)));

    /// What is remembered of it: words of its own may be said again once they change, but no two days bring the same kind of news.
    public string ToldID => IsNews ? State.News : State.Words != "" ? State.Words : TextID;

    /// Whose goal it is, whatever it asks for.
    public string Subject => Progress?.Node.Name ?? "";

    /// The same as long as the player does nothing for it.
    public string Stand => $"{ToldID} {State.Value}/{State.Goal} {State.MissionUID} {State.SinceDay}";

    int Missing => State.Goal - State.Value;

    /// What waits to be taken comes after what is half done, and before all that has only begun.
    (float Way, int Missing) Distance => State.IsWaiting ? (-0.25f, 0) : GetDistance(State.Value, State.Goal);
    public bool IsNews => State.News != "";

    /// As the content says it, or sooner, if it is near and would be over tomorrow.
    public Urgency Urgency => State.Urgency is > Urgency.EndsToday and < Urgency.Offer && IsNear && EndsSoon ? Urgency.EndsToday
        : State.Urgency > Urgency.News && IsNews ? Urgency.News : State.Urgency;

    /// It has to be said today.
    public bool IsPressing => State.Urgency <= Urgency.EndsToday;

    /// The day's hello makes room for it.
    public bool ComesFirst => IsPressing || IsNews || IsNear && EndsSoon;
    bool IsNear => Distance.Way < 0;
    bool EndsSoon => EndTicks > 0 && DaysLeft < 1;

    public bool ClosesSoon => EndTicks > 0 && DaysLeft * 24 < HoursToClose && Urgency == Urgency.EndsToday;

    /// It has days left, and lacks more than a few levels bring.
    bool CanWait => EndTicks > 0 && DaysLeft > (State.Task == "" ? 1 : 7) && Missing > 5;

    /// Nobody gets there any more.
    bool IsTooLate => !IsPressing && EndTicks > 0 && DaysLeft < 1 / 24.0;

    double DaysLeft => (EndTicks - GameTimeManager.UtcNow.Ticks) / (double)TimeSpan.TicksPerDay;

    /// Another one than was told last, if there is any. Only what has to be done today may be told again.
    public static GoalAhead? FindNearest(PlayerView player, params IReadOnlyList<string> told) => FindNearest(FindAll(player), told);

    public static GoalAhead? FindNearest(IEnumerable<GoalAhead> all, IReadOnlyList<string> told)
    {
        var goals = all.Where(static goal => !goal.State.IsForGoodbye).ToArray();
        return NearestOf(goals.Where(goal => goal.IsPressing && !goal.IsNews || goal.ToldID != told.LastOrDefault()), told)
            ?? NearestOf(goals.Where(static goal => !goal.IsNews));
    }

    /// For who leaves: what has happened in the night is no news any more, and what the day's greetings were about has been said, if there is more.
    /// What costs coins comes last.
    public static GoalAhead? FindForGoodbye(PlayerView player, params IReadOnlyList<string> greeted)
    {
        var all = FindAll(player).Where(static goal => !goal.IsNews).ToArray();
        var others = Array.FindAll(all, goal => !greeted.Contains(goal.Subject));
        var goals = Array.Find([Array.FindAll(others, static goal => goal.State.Urgency is not (Urgency.Offer or Urgency.Affordable)), others], static some => some.Length > 0) ?? all;
        return NearestOf(goals.Where(static goal => goal.State.Urgency == Urgency.EndsToday))
            ?? Array.Find(goals, static goal => goal.State.IsForGoodbye) ?? NearestOf(goals);
    }

    /// The nearest of what else levels are won for, for who has just got there with one.
    public static GoalAhead? FindTaskBeside<TDone>(PlayerView player) where TDone : ALevelProgress =>
        NearestOf(FindAll(player).Where(static goal => goal.State.Task != "" && goal.Progress is not TDone));

    public static GoalAhead[] FindAll(PlayerView player) => FindAll(player, progress => progress.AheadOf(player));

    /// What some hours of the day have brought, the best of it first.
    public static GoalAhead[] FindMeanwhile(PlayerView player) => FindAll(player, progress => progress.MeanwhileOf(player));

    static GoalAhead[] FindAll(PlayerView player, Func<ALevelProgress, ALevelProgress.State?> find) =>
        [.. Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().Where(static progress => progress.Ahead != "")
            .Select(progress => Of(progress, player, find(progress))).OfType<GoalAhead>().Where(static goal => !goal.IsTooLate)];

    /// The least for what is nearest. What is half done is near, by how much of it that is. A long way that has only begun is not: of the rest it is
    /// what lacks least.
    public static (float Way, int Missing) GetDistance(int value, int goal) => (2 * value >= goal ? -(float)value / goal : 0, goal - value);

    /// Returns the most urgent one: of what ends today, what ends first, and of all else what was told longest ago, and then what is nearest.
    internal static GoalAhead? NearestOf(IEnumerable<GoalAhead> goals, params IReadOnlyList<string> told) =>
        goals.OrderBy(static goal => goal.Urgency)
            .ThenBy(static goal => goal.Urgency == Urgency.EndsToday && goal.EndTicks > 0 ? goal.EndTicks : long.MaxValue)
            .ThenBy(goal => told.ToList().LastIndexOf(goal.ToldID))
            .ThenBy(static goal => (goal.CanWait, goal.Distance)).FirstOrDefault();

    /// As it is now. None when the player has got there, or something else is to be said of it.
    public GoalAhead? Renew(PlayerView player) => Of(Progress!, player, Progress!.AheadOf(player)) is { } now
        && now.ToldID == ToldID && now.State.MissionUID == State.MissionUID ? now : null;

    static GoalAhead? Of(ALevelProgress progress, PlayerView player, ALevelProgress.State? found) => found is not { IsDone: false } state ? null
        : new(progress.Ahead, state) { Progress = progress, EndTicks = progress.GetEndTicks(player) };
}
