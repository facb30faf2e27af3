using System.Globalization;
using Fernwick.CloudServer;

namespace Fernwick;

public class StandingsTests
{
    /// Both contests end while somebody plays on, the league on Sunday and the arena on Monday.
    [Theory]
    [InlineData("2027-03-07 12:00")]
    [InlineData("2027-03-08 08:00")]
    public void What_is_won_after_a_contest_does_not_count_for_it(string time)
    {
        var end = DateTime.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal);
        var (told, past) = (Tell(-600, 1), (string?)null);
        foreach (var next in (Fields[])[Tell(-10, 2), Tell(10, 3), Tell(600, 4), Tell(20_000, 5)])
            (told, past) = (next, Standings.Keep(past, told, new((long)next["6"]!, DateTimeKind.Utc)));
        Assert.Equal(2L, Standings.At(end, told, past)!["4"]);

        Fields Tell(int minutes, long score) => new() { ["4"] = score, ["6"] = end.AddMinutes(minutes).Ticks };
    }
}
