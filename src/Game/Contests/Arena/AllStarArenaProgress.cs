namespace Fernwick;

/// The player's place in the arena, which only its own rounds change.
public sealed class AllStarArenaProgress : ALevelProgress
{
    /// Who comes at the same hour tomorrow has no time for them any more: the host reminds of rounds that are left, as long as there is time for one.
    const double HoursOfLastDay = 25, MinutesOfRound = 4;

    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.AllStarArena;

    public override State? Of(PlayerView player)
    {
        if (AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Running) return null;
        var me = AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!;
        return new((int)me.Score, 0, Picture.Get("rewards/trophy_small"),
            Text: StringDataManager.I.GetString("contest.place", me.Rank), Rank: me.Rank);
    }

    public override State? AheadOf(PlayerView player)
    {
        var stage = AllStarArenaStandings.GetAllStarArenaStage(player);
        if (stage == AllStarArenaStage.Over)
        {
            var me = AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!;
            return Global.Notes!.afterAllStarArenaEndedFetch ? ResultOf("all_star_arena.title", me.Rank, me.Prize) : null;
        }
        // Who has not entered yet hears of it when there will hardly be another chance.
        var isLastChance = stage == AllStarArenaStage.Open && TimeLeft(player).TotalHours < GoalAhead.HoursToClose;
        if (!isLastChance && stage != AllStarArenaStage.Running) return null;
        var run = player.AllStarArenaPlayData!;
        if (run.IsFinished())
            return Of(player)!.Value with { Value = 0, Goal = 1, IsForGoodbye = true,
                Words = StringDataManager.I.GetString("ahead.arena_result", DescribeTimeLeft(player)) };
        return !IsLastDay(player) || TimeLeft(player).TotalMinutes < MinutesOfRound ? null
            : new(run.currRound - 1, ConstDataManager.I.Data.allStarArenaRoundMax, Picture.Get("rewards/trophy_small")) { Urgency = Urgency.EndsToday };
    }

    static TimeSpan TimeLeft(PlayerView player) =>
        TimeSpan.FromTicks(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player) - GameTimeManager.UtcNow.Ticks);

    internal static string DescribeTimeLeft(PlayerView player) => Formats.GetRemainingMinutes(TimeLeft(player).Ticks);

    internal static bool IsLastDay(PlayerView player) => TimeLeft(player).TotalHours <= HoursOfLastDay;

    public override long GetEndTicks(PlayerView player) => AllStarArenaStandings.GetAllStarArenaEndGameTicks(player);

    /// The others' trophies were heard not long ago.
    internal static bool IsKnown(PlayerView player) => AllStarArenaStandings.GetAllStarArenaStage(player) == AllStarArenaStage.Running
        && Global.Notes!.allStarArenaLastServerSyncTicks >= GameTimeManager.UtcNow.AddHours(-1).Ticks;
}
