using System.Globalization;
using Fernwick.CloudServer;

namespace Fernwick;

public class StandingsTests
{
    /// Both contests end while somebody plays on, the league on Sunday and an arena every other day.
    [Theory]
    [InlineData("2027-03-07 12:00")]
    [InlineData("2027-03-09 08:00")]
    public void Wins_after_the_end_of_a_contest_do_not_count_for_it(string time)
    {
        var end = DateTime.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal);
        var (told, past) = (Tell(-600, 1), (string?)null);
        foreach (var next in (Fields[])[Tell(-10, 2), Tell(10, 3), Tell(600, 4), Tell(20_000, 5)])
            (told, past) = (next, Standings.Keep(past, told, next, new((long)next["6"]!, DateTimeKind.Utc)));
        Assert.Equal(2L, Standings.At(end, told, past)!["4"]);

        Fields Tell(int minutes, long score) => new() { ["4"] = score, ["6"] = end.AddMinutes(minutes).Ticks };
    }

    /// The player had no network at the end of the league and of the arena. The prize may be taken before the server hears of anything.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wins_before_the_end_of_a_contest_count_however_late_they_are_sent(bool isClaimed)
    {
        DateTime league = new(2027, 3, 7, 12, 0, 0, DateTimeKind.Utc), arena = new(2027, 3, 9, 8, 0, 0, DateTimeKind.Utc);
        var (told, past) = (Tell(-1, 2, 5, league, league.AddDays(-7), 0), (string?)null);
        var late = isClaimed ? Tell(2, 9, 15, league.AddDays(7), league, 7) : Tell(2, 7, 15, league, league.AddDays(-7), 0);
        var (soon, later) = (Tell(4, 11, 15, league.AddDays(7), league, 7), Tell(9, 20, 0, league.AddDays(14), league.AddDays(7), 12));
        foreach (var next in (Fields[])[late, soon, later])
            (told, past) = (next, Standings.Keep(past, told, next, new((long)next["6"]!, DateTimeKind.Utc)));
        Assert.Equal((7L, 15L), (Standings.At(league, new(told), past)!["4"], Standings.At(arena.AddTicks(-1), new(told), past)!["12"]));

        Fields Tell(int days, long score, long trophies, DateTime end, DateTime endBefore, long scoreBefore) => new()
        {
            ["4"] = score, ["6"] = league.AddDays(days).Ticks, ["10"] = (arena - Crowd.ArenaLength).Ticks, ["12"] = trophies, ["31"] = end.Ticks,
            ["32"] = endBefore.Ticks, ["33"] = scoreBefore,
        };
    }

    /// After the last level, carnival levels count. `known`: the score that the server accepts, as much as somebody can play in these `days`.
    [Theory]
    [InlineData(1, 300, 300)]
    [InlineData(1, 1000, 400)]
    [InlineData(10, 1000, 1000)]
    public void After_the_last_level_the_score_in_the_league_still_grows(int days, long score, long known)
    {
        var document = Tell(days, score);
        LeagueRules.Bound(document, Tell(0, 100), Tell(0, 100));
        Assert.Equal(known, document["4"]);

        static Fields Tell(int days, long score) => new() { ["3"] = 121L, ["4"] = score, ["6"] = days * TimeSpan.TicksPerDay, ["15"] = 0L };
    }
}
