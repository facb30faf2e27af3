namespace Fernwick;

/// <summary>The player's trophies and place in the arena. Only arena rounds change them.</summary>
public sealed class AllStarArenaProgress : ALevelProgress
{
    /// <summary>`HoursOfLastDay`: hours before the end of the arena in which the host mentions rounds that are left; more than a day, for players who
    /// come at the same hour each day. `MinutesOfRound`: time that a round needs. With less time left, the host doesn't mention any.</summary>
    const double HoursOfLastDay = 25, MinutesOfRound = 4;

    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.AllStarArena;

    public override State? Of(PlayerView player)
    {
        if (AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Running) return null;
        var me = AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!;
        return new((int)me.Score, 0, Picture.Get("rewards/trophy_small"),
            Text: StringDataManager.I.GetString("contest.place", me.Rank), Rank: me.Rank);
    }

    public override State? FindGoal(PlayerView player)
    {
        var stage = AllStarArenaStandings.GetAllStarArenaStage(player);
        if (stage == AllStarArenaStage.Over)
        {
            var me = AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!;
            // Arenas end every few days: only a medal is worth a greeting.
            return Global.Notes!.afterAllStarArenaEndedFetch && me.HasMedal ? ResultOf("all_star_arena.title", me.Rank, me.Prize) : null;
        }
        // Players who have not entered hear of the arena only shortly before its end.
        var isLastChance = stage == AllStarArenaStage.Open && TimeLeft(player).TotalHours < GoalAhead.HoursToClose;
        if (!isLastChance && stage != AllStarArenaStage.Running) return null;
        var run = player.AllStarArenaPlayData!;
        if (run.IsFinished())
            return Of(player)!.Value with { Value = 0, Goal = 1, IsOnlyForGoodbye = true,
                Words = StringDataManager.I.GetString("ahead.arena_result", DescribeTimeLeft(player)) };
        return !IsLastDay(player) || TimeLeft(player).TotalMinutes < MinutesOfRound ? null
            : new(run.currRound - 1, ConstDataManager.I.Data.allStarArenaRoundMax, Picture.Get("rewards/trophy_small"))
                { Urgency = isLastChance ? Urgency.EndsToday : Urgency.Rest };
    }

    static TimeSpan TimeLeft(PlayerView player) =>
        TimeSpan.FromTicks(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player) - GameTimeManager.UtcNow.Ticks);

    internal static string DescribeTimeLeft(PlayerView player) => Formats.GetRemainingMinutes(TimeLeft(player).Ticks);

    internal static bool IsLastDay(PlayerView player) => TimeLeft(player).TotalHours <= HoursOfLastDay;

    public override long GetEndTicks(PlayerView player) => AllStarArenaStandings.GetAllStarArenaEndGameTicks(player);

    /// <summary>True if the rivals' trophies were fetched within the last hour.</summary>
    internal static bool IsKnown(PlayerView player) => AllStarArenaStandings.GetAllStarArenaStage(player) == AllStarArenaStage.Running
        && Global.Notes!.allStarArenaLastServerSyncTicks >= GameTimeManager.UtcNow.AddHours(-1).Ticks;
}
