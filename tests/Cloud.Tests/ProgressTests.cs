using System.Globalization;
using Fernwick.CloudServer;

namespace Fernwick;

public sealed class ProgressTests
{
    /// <summary>The player has all trophies of the last arena, and claims as many in the next one. That has begun `minutes` ago, and it is twenty
    /// minutes since the last document.</summary>
    [Theory]
    [InlineData(15, 1, 5)]
    [InlineData(15, 5, 25)]
    [InlineData(1, 5, 5)]
    [InlineData(-10, 5, 0)]
    public void Only_trophies_count_that_were_won_since_the_arena_began(int minutes, long rounds, long trophies)
    {
        var now = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var (first, last, next) = (Tell(0, 0, 0), Tell(600, 0, 5), Tell(620, 620 - minutes, 5 + rounds));
        var pace = LeagueRules.Bound(last, first, LeagueRules.Bound(first, null, default));
        LeagueRules.Bound(next, last, pace);
        Assert.Equal((25L, trophies), (last["12"], next["12"]));

        Fields Tell(int minutes, int arena, long rounds) => new()
        {
            ["3"] = 60L, ["6"] = now.AddMinutes(minutes).Ticks, ["10"] = now.AddMinutes(arena).Ticks, ["12"] = 25L, ["15"] = rounds,
        };
    }

    /// <summary>Arena and time of entering, in minutes: of the last document, of the next one, and what the server keeps.</summary>
    [Theory]
    [InlineData("10 15", "10 60", "10 15")]
    [InlineData("10 15", "0 0", "10 15")]
    [InlineData("10 15", "50 60", "50 60")]
    public void Nobody_enters_an_arena_twice(string before, string next, string kept)
    {
        var began = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var (first, second) = (Tell(20, before), Tell(70, next));
        LeagueRules.Bound(second, first, LeagueRules.Bound(first, null, default));
        Assert.Equal(Tell(70, kept).Where(IsTime), second.Where(IsTime));

        static bool IsTime(KeyValuePair<string, object?> field) => field.Key is "10" or "11";
        Fields Tell(int minutes, string arena) => new()
        {
            ["6"] = began.AddMinutes(minutes).Ticks, ["10"] = TimeOf(arena.Split(' ')[0]), ["11"] = TimeOf(arena.Split(' ')[1]),
        };
        object TimeOf(string minutes) => minutes == "0" ? 0L : began.AddMinutes(double.Parse(minutes, CultureInfo.InvariantCulture)).Ticks;
    }

    /// <summary>Each document claims that all stars were won in the present league.</summary>
    [Fact]
    public void Stars_from_before_a_league_do_not_count_in_it()
    {
        var now = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var (last, pace, starts) = ((Fields?)null, default(Pace), new List<object?>());
        foreach (var (day, league, stars) in ((int, long, long)[])[(0, 1, 100), (1, 1, 103), (8, 2, 106), (9, 2, 109)])
        {
            var next = new Fields { ["2"] = 0L, ["3"] = 60L + day, ["4"] = stars, ["6"] = now.AddDays(day).Ticks, ["31"] = league };
            (pace, last) = (LeagueRules.Bound(next, last, pace), next);
            starts.Add(next["2"]);
        }
        Assert.Equal([100L, 100L, 103L, 103L], starts);
    }

    /// <summary>Levels, stars, arena rounds, races won in a row and trophies since the last document, `minutes` ago: what a player claims, and what
    /// the server accepts. Trophies need rounds. Stars also come from levels of the carnival, which no document counts.</summary>
    [Theory]
    [InlineData(0, "30 180 0 9 0", "2 12 0 0 0")]
    [InlineData(10, "3 9 1 1 5", "3 9 1 0 5")]
    [InlineData(10, "10 5000 3705 1000000 100", "7 72 5 0 25")]
    [InlineData(1440, "75 300 5 1000000 25", "75 300 5 8 25")]
    [InlineData(1440, "0 1000 0 0 25", "0 480 0 0 0")]
    [InlineData(14400, "60 400 25 20 25", "60 400 25 8 25")]
    public void A_document_is_limited_to_what_can_be_won_since_the_last_one(int minutes, string claimed, string accepted)
    {
        string[] fields = ["3", "4", "15", "9", "12"];
        var began = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var (first, next) = (Tell(0, "60 100 10 3 20"), Tell(minutes, claimed));
        var pace = LeagueRules.Bound(first, null, default);
        Assert.Equal((0L, 0L), (first["9"], first["12"]));
        for (var i = 0; i < 3; i++) next[fields[i]] = (long)next[fields[i]]! + (long)first[fields[i]]!;
        LeagueRules.Bound(next, first, pace);
        Assert.Equal(accepted, string.Join(' ', fields.Select(field => (long)next[field]! - (long)first[field]!)));

        Fields Tell(int minutes, string values) => new(fields.Zip(values.Split(' '), static (field, value) =>
            KeyValuePair.Create(field, (object?)long.Parse(value, CultureInfo.InvariantCulture)))) { ["6"] = began.AddMinutes(minutes).Ticks };
    }

    /// <summary>The player sends one document a second for five minutes.</summary>
    [Fact]
    public void Many_documents_in_a_row_add_no_more_levels_than_one()
    {
        var now = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var last = new Fields { ["3"] = 60L, ["6"] = now.Ticks };
        var pace = LeagueRules.Bound(last, null, default);
        for (var second = 1; second <= 300; second++)
        {
            var next = new Fields { ["3"] = 120L, ["6"] = now.AddSeconds(second).Ticks };
            (pace, last) = (LeagueRules.Bound(next, last, pace), next);
        }
        Assert.Equal(60L + 2 + 5, last["3"]);
    }

    /// <summary>The player has won all levels. Only days on which a document was written count as days of play.</summary>
    [Theory]
    [InlineData(17, 1, false)]
    [InlineData(1, 2, true)]
    public void Players_are_ranked_after_days_of_play(int daysBetween, int documents, bool isRanked)
    {
        var now = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var last = new Fields { ["3"] = 121L, ["6"] = now.Ticks };
        var pace = LeagueRules.Bound(last, null, default);
        for (var i = 1; i <= documents; i++)
        {
            var next = new Fields { ["3"] = 121L, ["6"] = now.AddDays(i * daysBetween).Ticks };
            (pace, last) = (LeagueRules.Bound(next, last, pace), next);
        }
        Assert.Equal(isRanked, LeagueRules.IsRanked(last, pace));
    }
}
