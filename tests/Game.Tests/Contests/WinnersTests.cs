using Fernwick;
using Xunit.Abstractions;

namespace Game.Tests;

/// How often a player wins, by the real rules and against the crowd of the game. Who plays as usual is first in a quarter of the leagues
/// and among the first three in two of three; who plays more wins more.
public class WinnersTests(ITestOutputHelper output)
{
    const int Contests = 60;
    static int points, levels;

    [Theory]
    [InlineData(2, 0.5)]
    [InlineData(2, 1)]
    [InlineData(2, 1.5)]
    [InlineData(5, 0.5)]
    [InlineData(5, 0.75)]
    [InlineData(5, 1)]
    [InlineData(5, 1.25)]
    [InlineData(5, 1.5)]
    [InlineData(12, 0.5)]
    [InlineData(12, 1)]
    [InlineData(12, 1.5)]
    public void League(double usual, double now)
    {
        var random = new Random(1);
        var ranks = Enumerable.Range(0, Contests).Select(_ => PlayLeague(usual, usual * now, random)).ToArray();
        output.WriteLine($"{usual} a day, now {now}: {100 * ranks.Count(static rank => rank == 1) / Contests} / {100 * ranks.Count(static rank => rank <= 3) / Contests}");
    }

    static int PlayLeague(double usual, double pace, Random random)
    {
        var start = new DateTime(2027, 1, 4, 8, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100)).AddMinutes(random.Next(600));        // a Monday morning
        using var player = new Contestant(start, usual, (int)(48 / usual) + random.Next((int)(300 / usual)), random);
        var league = Global.MultiPlayManager.ForestLeague;
        Assert.True(player.Prepare(league));
        Assert.True(ServerUserData.AsyncMultiPlayData.GetForestLeagueContentsCycleTime(start, out var from, out var to));
        player.Ask(ProtocolID.ForestLeagueProgressSequence, new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = from, leagueEnd = to });
        var won = 0;
        for (var day = 0; day < 7; day++)
        {
            var due = (int)(pace * (day + random.NextDouble()));
            player.WinLevels(due - won);
            won = Math.Max(won, due);
            player.Now = start.Date.AddDays(day + 1).AddHours(8 + 2 * random.NextDouble());
        }
        Assert.True(player.Fetch(league));
        points += Contestant.Contests.forestLeagueInfo.GetTotalScore(); levels += Contestant.Contests.forestLeagueInfo.currentLevel - Contestant.Contests.forestLeagueInfo.startLevel;
        return Contestant.Contests.CalculateForestLeagueRanking();
    }
}
