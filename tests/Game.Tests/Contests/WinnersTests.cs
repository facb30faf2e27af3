using Fernwick;

namespace Game.Tests;

/// <summary>Checks how often a player wins, by the real rules and against invented rivals. The moments of a rival's wins depend on how busy the
/// machine is, so limits are wide.</summary>
public class WinnersTests
{
    /// <summary>Players who keep their pace have a fair place, often the first. Players who win more come first, and a quiet week isn't lost. Players
    /// past the last level have the same chances, but one win isn't enough for a week. `before`, `now`: levels won a day in the last league and in
    /// this one. `least`, `most`: limits of the average place.</summary>
    [Theory]
    [InlineData(0, 1, 1.2, 8)]
    [InlineData(0, 4, 1, 4.5)]
    [InlineData(0, 8, 1.2, 4.5)]
    [InlineData(1, 1, 1.2, 7)]
    [InlineData(4, 4, 1.2, 4)]
    [InlineData(12, 12, 1.2, 4)]
    [InlineData(4, 8, 1, 1.5)]
    [InlineData(12, 4, 2, 9)]
    [InlineData(20, 20, 1.1, 4, true)]
    [InlineData(20, 4, 2, 9, true)]
    [InlineData(20, 0.2, 7, 10, true)]
    [InlineData(4, 8, 1, 2, true)]
    public void The_place_in_the_league_depends_on_how_steadily_one_wins(double before, double now, double least, double most, bool hasWonAll = false)
    {
        var random = new Random(1);
        Assert.InRange(Enumerable.Range(0, Malice.Times(20)).Average(_ => Contestant.PlayLeague(before, now, random, hasWonAll)), least, most);
    }

    /// <summary>A player who joins on the first evening climbs with the first wins, and has somebody to beat at any pace.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(20)]
    public void A_newcomer_has_rivals(int winsADay)
    {
        var (random, climbs, firsts, leagues) = (new Random(1), 0, 0, Malice.Times(60));
        for (var i = 0; i < leagues; i++)
        {
            var tuesday = new DateTime(2027, 1, 5, 20, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = new Contestant(tuesday, 17, 0, random);
            player.EnterLeague();
            Assert.Equal(10, Rank());
            player.WinLevels(2);
            if (Rank() < 9) climbs++;
            for (var day = 0; day < 5; day++)
            {
                player.Now = tuesday.AddDays(day).AddMinutes(30);
                player.WinLevels(winsADay);
            }
            player.Now = tuesday.AddDays(7);
            if (Rank() == 1) firsts++;

            int Rank() => RankOf(player);
        }
        Assert.InRange(climbs / (double)leagues, 0.8, 1);
        Assert.InRange(firsts / (double)leagues, 0.1, 0.85);
    }

    static int RankOf(Contestant player)
    {
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        return Contestant.Contests.CalculateForestLeagueRanking();
    }

    /// <summary>In most nights no rival passes the player. In some nights one does, and rarely several.</summary>
    [Theory]
    [InlineData(3, 0)]
    [InlineData(8, 2)]
    [InlineData(20, 3)]
    public void The_place_of_an_evening_mostly_lasts_until_the_next(int wins, int strength)
    {
        var (random, nights, quiet, several) = (new Random(1), 0, 0, 0);
        for (var i = 0; i < Malice.Times(12); i++)
        {
            var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = Contestant.ComeToLeague(monday, 8, wins, random, false, strength);
            for (var day = 1; day < 6; day++, nights++)
            {
                player.WinLevels(wins);
                var evening = RankOf(player);
                player.Now = monday.AddDays(day);
                var passed = RankOf(player) - evening;
                if (passed <= 0) quiet++;
                if (passed > 1) several++;
            }
        }
        Assert.InRange(quiet / (double)nights, 0.4, 0.8);
        Assert.InRange(several / (double)nights, 0, 0.25);
    }

    /// <summary>Standings show rivals asleep who have won nothing for a day.
    /// A result doesn't, because the player may see it some days after the end.</summary>
    [Fact]
    public void The_result_of_a_league_shows_no_rival_asleep()
    {
        var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc);
        using var player = Contestant.ComeToLeague(monday, 8, 4, new(1), false);
        player.WinLevels(4);
        player.Now = monday.AddDays(9);
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        Assert.Equal(ForestLeagueStage.Over, ForestLeagueStandings.GetForestLeagueStage(Global.Player!));
        Assert.DoesNotContain(ForestLeagueStandings.GetForestLeagueStandings(Global.Player!), static row => row.IsResting);
    }

    /// <summary>The next win of the player resets the gains.</summary>
    [Fact]
    public void The_standings_show_what_rivals_have_won_since_the_players_last_win()
    {
        var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc);
        using var player = Contestant.ComeToLeague(monday, 8, 4, new(1), false);
        player.WinLevels(4);
        var evening = Look().ToDictionary(static row => row.ID!, static row => row.Score);
        player.Now = monday.AddDays(1);
        var now = Look();
        Assert.All(now, row => Assert.Equal(row.Score - evening[row.ID!], row.Gain));
        Assert.InRange(now.Count(static row => row.Gain > 0), 4, 9);
        Assert.All(now, static row => Assert.False(row.IsResting && row.Gain > 0));
        player.WinLevels(1);
        Assert.InRange(Look().Sum(static row => row.Gain), 0, 2);

        List<RankingRow> Look()
        {
            Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
            return ForestLeagueStandings.GetForestLeagueStandings(Global.Player!);
        }
    }

    /// <summary>The rivals have the same stars at any hour, whether the player wins much, little or nothing.</summary>
    [Fact]
    public void Rivals_in_a_league_play_independently_of_the_player()
    {
        for (var seed = 1; seed <= 5; seed++)
        {
            var weeks = new[] { 0, 4, 12 }.Select(wins => Play(seed, wins)).ToArray();
            Assert.All(weeks, week => Assert.Equal(weeks[0], week));
        }

        static string Play(int seed, int wins)
        {
            var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * seed);
            using var player = Contestant.ComeToLeague(monday, 8, 8, new(seed), false);
            var seen = new List<string>();
            for (var day = 0; day < 6; day++)
            {
                player.Now = monday.AddDays(day);
                player.WinLevels(wins);
                player.Now = monday.AddDays(day).AddHours(5);
                RankOf(player);
                seen.Add(string.Join(' ', Scores()));
            }
            return string.Join('\n', seen);
        }
    }

    /// <summary>After three evenings at the usual pace the player stops: each day costs some places, but not all at once.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(20)]
    public void An_absent_player_falls_behind_day_by_day(int wins)
    {
        var (random, lost, leagues) = (new Random(1), new double[3], Malice.Times(12));
        for (var i = 0; i < leagues; i++)
        {
            var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = Contestant.ComeToLeague(monday, 8, wins, random, false);
            for (var day = 0; day < 3; day++)
            {
                player.Now = monday.AddDays(day);
                player.WinLevels(wins);
            }
            var evening = RankOf(player);
            for (var day = 0; day < 3; day++)
            {
                player.Now = monday.AddDays(day + 3);
                lost[day] += (RankOf(player) - evening) / (double)leagues;
            }
        }
        Assert.InRange(lost[0], 0, 1.2);
        Assert.InRange(lost[1], lost[0], 2.5);
        Assert.InRange(lost[2], Math.Max(0.7, lost[1]), 4);
    }

    /// <summary>A player who keeps the usual pace on all other days is seldom worse than third, and sometimes first.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(8)]
    public void A_day_off_does_not_lose_the_league(int wins)
    {
        var random = new Random(1);
        var ranks = Enumerable.Range(0, Malice.Times(20)).Select(_ => Contestant.PlayLeague(wins, wins, random, dayOff: 2)).ToArray();
        Assert.InRange(ranks.Average(), 1, 3);
        Assert.Contains(1, ranks);
    }

    /// <summary>Wins of the night are there when the player comes back.
    /// After that the rivals go on as calmly as before, also during the next win.</summary>
    [Fact]
    public void Rivals_win_no_more_than_usual_right_after_the_greeting()
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var monday = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * seed).AddMinutes(15 * seed);
            using var player = new Contestant(monday, 8, 20, new(seed));
            player.EnterLeague();
            for (var day = 1; day < 5; day++)
            {
                player.WinLevels(8);
                Look();
                player.Now = monday.AddDays(day);
                var greeted = Look();
                foreach (var minutes in new[] { 1, 3, 5 })
                {
                    player.Now = monday.AddDays(day).AddMinutes(minutes);
                    AssertCalm(1);
                }
                player.WinLevels(1);
                AssertCalm(3);

                // A rival who passes the player never stops at the player's own score. So allow one star more.
                void AssertCalm(int most)
                {
                    var mine = Contestant.Contests.forestLeagueData.GetTotalScore();
                    Assert.All(Look().Zip(greeted), score =>
                        Assert.InRange(score.First, score.Second, score.Second + most + (score.Second < mine && mine < score.First ? 1 : 0)));
                }
            }

            long[] Look()
            {
                Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
                return Scores();
            }
        }
    }

    /// <summary>While the player wins a level a minute, rivals win stars now and then: no more than a hard level brings, and only one rival passes
    /// the player. During a night, a few more rivals win stars.</summary>
    [Fact]
    public void Rivals_in_a_league_win_stars_at_a_human_pace()
    {
        var random = new Random(1);
        var (moves, wins) = (0, 0);
        for (var i = 0; i < 5; i++)
        {
            var evening = new DateTime(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = new Contestant(evening, 8, 20, random) { MinutesForLevel = 1 };
            player.EnterLeague();
            for (var day = 0; day < 3; day++)
            {
                player.Now = evening.AddDays(day);
                var last = Look(player);
                for (var win = 0; win < 30; win++, wins++)
                {
                    var place = Contestant.Contests.CalculateForestLeagueRanking();
                    player.WinLevels(1);
                    var gains = Look(player).Zip(last, static (now, before) => now - before).ToArray();
                    Assert.All(gains, static gain => Assert.InRange(gain, 0, 4));
                    moves += gains.Count(static gain => gain > 0);
                    if (win > 0) Assert.InRange(Contestant.Contests.CalculateForestLeagueRanking(), 1, Math.Max(2, place));
                    last = Scores();
                }
                player.Now = player.Now.AddHours(12);
                Assert.InRange(Look(player).Zip(last).Count(static score => score.First > score.Second), 1, 9);
            }
        }
        Assert.InRange(moves / (double)wins, 0, 3);

        static long[] Look(Contestant player)
        {
            Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
            return Scores();
        }
    }

    /// <summary>Results follow from the player's record and the time, not from how often this or another computer has asked for them.</summary>
    [Fact]
    public void Rivals_have_the_same_results_however_often_the_player_looks()
    {
        for (var seed = 1; seed <= 5; seed++) Assert.Equal(Play(seed, 0), Play(seed, 7));

        static string Play(int seed, int looksADay)
        {
            var friday = new DateTime(2027, 1, 8, 8, 0, 0, DateTimeKind.Utc).AddDays(7 * seed);
            using var player = new Contestant(friday.AddDays(-3), 17, 0, new(seed));
            player.EnterLeague();
            player.Now = friday;
            player.EnterRace();
            MeetStrangers(seed);
            var seen = new List<string>();
            foreach (var wins in new[] { 2, 1, 0, 2 })
            {
                player.WinLevels(wins);
                for (var look = 0; look < looksADay; look++, player.Now = player.Now.AddHours(3)) Look(player);
                player.Now = friday.AddDays(seen.Count + 1);
                Look(player);
                seen.Add($"{string.Join(' ', Scores())}, {string.Join(' ', Steps())}");
            }
            return string.Join('\n', seen);
        }
    }

    static void Look(Contestant player) =>
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague) && player.Fetch(Global.ContestManager.PonyRace));

    /// <summary>Replaces the rivals by players that the cloud doesn't know.
    /// Known ones also win elsewhere, which the game only learns from the cloud.</summary>
    static void MeetStrangers(int seed)
    {
        var (league, race) = (RuleWorld.Record.contests.forestLeagueData, RuleWorld.Record.contests.ponyRaceData);
        foreach (var (i, rival) in league.competitorList.Index()) rival.userUID = rival.deviceID = $"crowd_{int.MaxValue - 100 * seed - i}";
        foreach (var (i, racer) in race.competitorList.Index()) racer.nickName = $"racer {seed} {i}";
        Global.UpdatePlayer(RuleWorld.Record);
    }

    /// <summary>Some rivals win while the player plays. The others follow one by one while the player waits in the fair. A computer that has not
    /// asked for their results meanwhile shows the same standings.</summary>
    [Fact]
    public void Rivals_win_one_by_one_while_the_player_waits()
    {
        const int Levels = 5;
        var (atWins, later, moments) = (0, 0, 0);
        for (var seed = 1; seed <= 10; seed++)
        {
            var friday = new DateTime(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc).AddDays(7 * seed);
            using var player = new Contestant(friday, 17, 0, new(seed)) { MinutesForLevel = 0.5 };
            player.EnterLeague();
            player.EnterRace();
            MeetStrangers(seed);
            for (var level = 1; level <= Levels; level++)
            {
                player.Now = player.Now.AddMinutes(10);
                Look(player);
                var (seen, stars) = (Standings(), Contestant.Contests.forestLeagueData.GetTotalScore());
                player.WinLevels(1);
                // A rival wins at most as much as the player, or what a hard level brings in a streak.
                var most = Math.Max(4, 1 + Contestant.Contests.forestLeagueData.GetTotalScore() - stars);
                atWins += CountMoved();
                var saved = RuleWorld.Record.Clone();
                for (var look = 0; look < 10; look++)
                {
                    player.Now = player.Now.AddSeconds(30);
                    Look(player);
                    var moved = CountMoved();
                    later += moved;
                    if (moved > 0) moments++;
                }
                Global.UpdatePlayer(saved);
                Look(player);
                Assert.Equal(seen, Standings());

                int CountMoved()
                {
                    var (now, before) = (Standings(), seen);
                    Assert.All(now.Zip(before), standing => Assert.InRange(standing.First, standing.Second, standing.Second + most));
                    seen = now;
                    return now.Zip(before).Count(static standing => standing.First > standing.Second);
                }
            }
        }
        Assert.InRange(atWins / (10.0 * Levels), 0, 3);
        Assert.InRange(later / (10.0 * Levels), 0.8, 10);
        Assert.InRange(moments / (10.0 * Levels), 0.8, 10);

        static int[] Standings() => [.. Scores().Select(static score => (int)score), .. Steps()];
    }

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
    static int[] Steps() => [.. Contestant.Contests.ponyRaceData.competitorList.Select(static racer => racer.GetPonyRacePlayLevel())];

    [Fact]
    public void Ponies_hardly_ever_stand_side_by_side_after_the_first_wins()
    {
        var alike = 0;
        for (var seed = 1; seed <= 30; seed++)
        {
            var friday = new DateTime(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc);
            using var player = new Contestant(friday, 17, 0, new(seed)) { MinutesForLevel = 0.5 };
            player.EnterRace();
            MeetStrangers(seed);
            player.WinLevels(3);
            for (var minute = 0; minute < 6; minute++, player.Now = player.Now.AddMinutes(1))
                if (Steps().Distinct().Count() == 1) alike++;
        }
        Assert.InRange(alike / (30 * 6.0), 0, 0.2);
    }

    static long[] Scores() => [.. Contestant.Contests.forestLeagueData.competitorList.Select(static rival => (long)rival.GetLeagueStars())];

    /// <summary>Rivals win stars before the player's first level of the evening, during the levels and after them.</summary>
    [Fact]
    public void Rivals_in_a_league_win_stars_in_any_half_hour_of_the_evening()
    {
        var (random, waited, played, rested, evenings) = (new Random(1), 0L, 0L, 0L, 0);
        for (var i = 0; i < 10; i++)
        {
            var evening = new DateTime(2027, 1, 5, 19, 0, 0, DateTimeKind.Utc).AddDays(7 * i).AddMinutes(random.Next(120));
            using var player = Contestant.ComeToLeague(evening, 8, 8, random, false);
            player.WinLevels(8);
            for (var day = 1; day < 4; day++, evenings++)
            {
                player.Now = evening.AddDays(day).AddMinutes(-30);
                var before = Sum();
                player.Now = evening.AddDays(day);
                waited += Sum() - before;
                before = Sum();
                player.WinLevels(8);
                played += Sum() - before;
                before = Sum();
                player.Now = player.Now.AddMinutes(30);
                rested += Sum() - before;
            }

            long Sum()
            {
                Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
                return Scores().Sum();
            }
        }
        Assert.All(new[] { waited, played, rested }, stars => Assert.InRange(stars / (double)evenings, 0.5, 8));
    }

    /// <summary>The player can win at any pace, also with nights between the levels, but doesn't always.
    /// `part`: share of the usual levels a day; infinite if all levels are won at one visit. The limits are shares of races with the first place, and
    /// with any prize.</summary>
    [Theory]
    [InlineData(0.5, 0.15, 0.9, 0.9, 1)]
    [InlineData(1, 0.15, 0.9, 0.9, 1)]
    [InlineData(double.PositiveInfinity, 0.4, 1, 0.95, 1)]
    public void A_race_can_be_won_or_lost_at_any_pace(double part, double leastFirst, double mostFirst, double leastPrizes, double mostPrizes) =>
        Play(Contestant.PlayRace, part, leastFirst, mostFirst, leastPrizes, mostPrizes);

    /// <summary>Each pony has its own pace, and none leaps ahead while the player is away.
    /// After some weeks two have finished, and the player can still win the third prize.</summary>
    [Fact]
    public void A_race_goes_on_without_the_player()
    {
        var (random, spread) = (new Random(1), 0.0);
        for (var i = 0; i < 10; i++)
        {
            var evening = new DateTime(2027, 1, 8, 20, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = new Contestant(evening, 5, 20, random);
            player.EnterRace();
            player.WinLevels(2);
            player.Now = player.Now.AddMinutes(5);
            var last = Look(player);
            spread += (Math.Max(2, last.Max()) - Math.Min(2, last.Min())) / 10.0;
            foreach (var (hours, least, furthest) in new[] { (12, 0, Goal - 2), (48, 1, Goal - 1), (60 * 24, 1, Goal) })
            {
                player.Now = player.Now.AddHours(hours);
                var now = Look(player);
                Assert.All(now.Zip(last), steps => Assert.InRange(steps.First, steps.Second, Math.Max(steps.Second, furthest)));
                Assert.InRange(now.Zip(last).Count(static steps => steps.First > steps.Second), least, 4);
                last = now;
            }
            Assert.Equal(2, last.Count(static steps => steps == Goal));
            Assert.False(Contestant.Contests.IsEndedPonyRace());
        }
        Assert.InRange(spread, 0.8, 4);

        static int[] Look(Contestant player)
        {
            Assert.True(player.Fetch(Global.ContestManager.PonyRace));
            return Steps();
        }
    }

    /// <summary>Rivals finish while the player plays or soon after, but not in the next two days. If none has finished by then, one does within a
    /// week. The ponies are never all at the same step.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    public void Nobody_finishes_a_race_for_two_days_while_the_player_is_away_near_the_finish(int wins)
    {
        var random = new Random(1);
        for (var i = 0; i < 10; i++)
        {
            var evening = new DateTime(2027, 1, 8, 20, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = new Contestant(evening, 5, 20, random) { NeverLoses = true };
            player.EnterRace();
            player.WinLevels(wins);
            var evenings = ArrivedAfter(0.1);
            Assert.Equal(evenings, ArrivedAfter(10));
            Assert.Equal(evenings, ArrivedAfter(37));
            Assert.InRange(ArrivedAfter(48), evenings, Math.Max(1, evenings));
            Assert.Equal(Math.Max(1, evenings), ArrivedAfter(24 * 7));
            Assert.InRange(Steps().Distinct().Count(), 2, 4);

            int ArrivedAfter(double hours)
            {
                player.Now = player.Now.AddHours(hours);
                Assert.True(player.Fetch(Global.ContestManager.PonyRace));
                return Steps().Count(static steps => steps == Goal);
            }
        }
    }

    /// <summary>A pony wins at most two levels while the player wins one, and at least one pony stands still. In most races the player is behind at
    /// some time and ahead at another. Players win about two races in three, or one in three if they lose two tries, and more against weak rivals
    /// (`strength`). `without`: races since the last victory.</summary>
    [Theory]
    [InlineData(10, 0, 0, 0, 0.65, 1)]
    [InlineData(10, 3, 0, 0, 0.5, 0.8)]
    [InlineData(3, 3, 0, 0, 0.4, 0.8)]
    [InlineData(10, 3, 2, 0, 0.8, 1)]
    [InlineData(10, 0, 0, 2, 0.35, 0.7)]
    [InlineData(10, 3, 0, 2, 0.2, 0.5)]
    public void Ponies_run_unevenly_and_the_lead_changes(int winsADay, int strength, int without, int lostTries, double leastFirst, double mostFirst)
    {
        var (firsts, behind, ahead, beside, pairs, races) = (0, 0, 0, 0, 0, Malice.Times(60));
        for (var seed = 1; seed <= races; seed++)
        {
            var random = new Random(seed);
            var friday = new DateTime(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
            using var player = new Contestant(friday, 5, 12 + random.Next(50), random) { NeverLoses = true, MinutesForLevel = 2 };
            var race = RuleWorld.Record.contests.ponyRaceData;
            (race.company, race.racesWithoutVictory, race.accumulatedAttendedCount) = (strength, without, seed);
            player.EnterRace();
            var leads = new List<int>();
            var news = new List<string?>();
            for (var win = 1; win <= Goal; win++)
            {
                var before = Look();
                if (win % 2 == 0 && win / 2 <= lostTries) player.LoseLevel();
                var then = Look();
                var level = new PlayerView();
                level.SetInfo(RuleWorld.Record.Clone());
                player.WinLevels(1);
                news.Add(PonyRaceStandings.DescribeNews(level, Global.Player!)?.Text);
                foreach (var gains in new[] { then.Zip(before, Gain).ToArray(), [.. Look().Zip(then, Gain)] })
                {
                    Assert.All(gains, static gain => Assert.InRange(gain, 0, 2));
                    Assert.Contains(0, gains);
                    if (gains.Count(static gain => gain == 2) > 1) pairs++;
                }
                if (win < Goal) leads.Add(win - Steps().Max());
                if (win % winsADay == 0 && win < Goal) player.Now = player.Now.AddHours(22);
            }
            if (leads.Min() < 0) behind++;
            if (leads.Max() > 0) ahead++;
            beside += news.Count(static line => line?.Contains("neck and neck", StringComparison.Ordinal) is true);
            Assert.InRange(Steps().Min(), 1, Goal);
            if (Contestant.Contests.CalculatePonyRaceRanking() == 1) firsts++;

            int[] Look()
            {
                Assert.True(player.Fetch(Global.ContestManager.PonyRace));
                return Steps();
            }
        }
        Assert.InRange(firsts / (double)races, leastFirst, mostFirst);
        Assert.InRange(behind / (double)races, 0.6, 1);
        Assert.InRange(ahead / (double)races, 0.5, 1);
        Assert.InRange(pairs / (double)races, 0, 1);
        Assert.InRange(beside / (double)races, 0.5, 3);

        static int Gain(int now, int then) => now - then;
    }

    /// <summary>Earlier versions stored a flag in the field `gainToCome`.</summary>
    [Fact]
    public void A_race_that_began_before_an_update_goes_on()
    {
        using var player = new Contestant(new(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc), 8, 20, new(1)) { NeverLoses = true };
        player.EnterRace();
        player.WinLevels(3);
        foreach (var racer in RuleWorld.Record.contests.ponyRaceData.competitorList) racer.gainToCome = 1;
        var before = Steps();
        player.WinLevels(4);
        Assert.All(Steps().Zip(before), static steps => Assert.True(steps.First > steps.Second));
    }

    /// <summary>Races were once ten levels long. No racer finishes only because the length changes.</summary>
    [Fact]
    public void A_longer_race_goes_on_at_the_same_part_of_its_way()
    {
        using var player = new Contestant(new(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc), 8, 20, new(1));
        player.EnterRace();
        var race = RuleWorld.Record.contests.ponyRaceData;
        (race.way, race.currentLevel) = (0, race.startLevel + 5);
        foreach (var (i, racer) in race.competitorList.Index())
            (racer.currentLevel, racer.gainToCome) = (racer.startLevel + new[] { 10, 9, 4, 0 }[i], 0);
        for (var time = 0; time < 2; time++) new PonyRaceEvent().OnTimePassed(RuleWorld.Record, new(player.Now, RuleWorld.Record.level));
        Assert.Equal([3, 6, 5, 2, 0], RuleWorld.Record.contests.ponyRaceData.competitorList.Select(static racer => racer.GetPonyRacePlayLevel())
            .Prepend(RuleWorld.Record.contests.GetPonyRaceTotalClearCount()));
    }

    [Fact]
    public void No_two_races_in_a_row_have_the_same_course()
    {
        for (var seed = 1; seed <= 3; seed++)
        {
            var last = "";
            for (var race = 0; race < 5; race++)
            {
                using var player = new Contestant(new(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc), 5, 12, new(seed)) { NeverLoses = true };
                RuleWorld.Record.contests.ponyRaceData.accumulatedAttendedCount = race;
                player.EnterRace();
                var course = "";
                for (var win = 0; win < 9; win++)
                {
                    player.WinLevels(1);
                    course += string.Join(' ', Steps().OrderDescending()) + ", ";
                }
                Assert.NotEqual(last, course);
                last = course;
            }
        }
    }

    /// <summary>A steady player wins about four contests of ten, and hardly ever misses the podium three times in a row.</summary>
    [Theory]
    [InlineData(ContentsOpenType.PonyRace, 3)]
    [InlineData(ContentsOpenType.PonyRace, 20)]
    [InlineData(ContentsOpenType.ForestLeague, 8)]
    [InlineData(ContentsOpenType.AllStarArena, 5)]
    public void The_strength_of_the_rivals_adapts_to_a_steady_player(ContentsOpenType contest, int winsADay)
    {
        var ranks = Enumerable.Range(1, Malice.Times(2)).Select(seed => Contestant.PlayInARow(contest, winsADay, seed)).ToArray();
        Assert.InRange(ranks.Average(static row => row.Count(static rank => rank == 1)), 2, 7.5);
        Assert.InRange(ranks.Average(static row => row.Count(static rank => rank <= 3)), 6, 10);
    }

    /// <summary>Players who win each round at the first try are first, however late they enter.
    /// Players who lose some have a fair chance of a chest.</summary>
    [Theory]
    [InlineData(10, 5, 1, 1, 1, 1, 1)]
    [InlineData(30, 5, 1, 1, 1, 1, 1)]
    [InlineData(10, 3, 1, 1, 1, 1, 1)]
    [InlineData(10, 5, 0.7, 0.1, 0.75, 0.4, 1)]
    public void A_good_player_seldom_misses_the_chests_of_the_arena(double hours, int roundsADay, double chance, double leastFirst,
        double mostFirst, double leastChests, double mostChests)
    {
        var random = new Random(1);
        var arenas = Enumerable.Range(0, Malice.Times(15)).Select(_ => Contestant.PlayArena(hours, roundsADay, chance, random)).ToArray();
        Assert.InRange(arenas.Count(static arena => arena.Rank == 1) / (double)arenas.Length, leastFirst, mostFirst);
        Assert.InRange(arenas.Count(static arena => arena.Rank <= 3) / (double)arenas.Length, leastChests, mostChests);
        Assert.All(arenas, arena =>
        {
            Assert.InRange(arena.AtEnd.Length, 5, 13);
            Assert.InRange(arena.AtEnd[0], 16, 25);
            Assert.True(arena.AtEnd.Sum() > arena.AtFirst.Sum(), "They get on after the first evening.");
        });
    }

    /// <summary>In most arenas the last round decides. In the others the champion can't win any more,
    /// so the player may lose a try in that round.</summary>
    [Theory]
    [InlineData(0, new[] { 1, 1, 1, 1, 1 }, 1, 1)]
    [InlineData(3, new[] { 1, 1, 1, 1, 1 }, 1, 1)]
    [InlineData(0, new[] { 1, 2, 1, 1, 1 }, 0.6, 1)]
    [InlineData(3, new[] { 1, 2, 1, 1, 1 }, 0.1, 0.7)]
    [InlineData(3, new[] { 1, 1, 1, 1, 2 }, 0.2, 0.8)]
    public void A_single_lost_try_may_cost_the_first_place_in_the_arena_but_no_prize(int strength, int[] tries, double leastFirst, double mostFirst)
    {
        var ranks = Enumerable.Range(0, Malice.Times(15)).Select(i => Contestant.PlayArena(tries, strength, 400 + 7 * i)).ToArray();
        Assert.InRange(ranks.Count(static rank => rank == 1) / (double)ranks.Length, leastFirst, mostFirst);
        Assert.All(ranks, static rank => Assert.InRange(rank, 1, 3));
    }

    [Fact]
    public void Rivals_get_stronger_after_a_victory_and_weaker_after_a_bad_place()
    {
        var (strength, seen) = (0, new List<int>());
        foreach (var rank in new[] { 6, 1, 2, 5, 1, 1, 1, 6, 10 }) seen.Add(strength = RivalStrength.After(strength, rank, 10));
        Assert.Equal([0, 1, 1, 1, 2, 3, 3, 2, 1], seen);
        // The middle place of a race changes nothing.
        Assert.Equal(2, RivalStrength.After(2, 3, 5));
    }

    [Fact]
    public void The_champion_of_the_arena_is_never_a_real_player()
    {
        using var player = Contestant.ComeToArena(440, 10, new(1), lastRounds: 5, champion: 3);
        var other = new Competitor { deviceID = "A", currentTrophy = 3 };
        AllStarArenaChampion.PlayOn(Contestant.Contests.allStarData, [other], rounds: 3);
        Assert.Equal(3, other.currentTrophy);
    }

    /// <summary>One rival keeps up with a player who wins round after round, and is at most one round behind before the last.</summary>
    [Fact]
    public void An_arena_is_mostly_undecided_before_its_last_round()
    {
        var (open, arenas) = (0, Malice.Times(10));
        for (var i = 1; i <= arenas; i++)
        {
            using var player = Contestant.ComeToArena(440 + i, 10, new(i), 5);
            player.Prepare(Global.ContestManager.AllStarArena, moreUser: true);
            for (var round = 0; round < 4; round++, player.Now = player.Now.AddMinutes(6)) player.EndRound(true);
            Assert.True(player.Fetch(Global.ContestManager.AllStarArena));
            if (Contestant.Contests.allStarData.competitorList.Max(static rival => rival.currentTrophy) >= 15) open++;
        }
        Assert.InRange(open / (double)arenas, 0.8, 1);
    }

    /// <summary>Rivals of a player who plays few rounds play few, too. `rounds`: rounds played in the last arena.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_player_of_few_rounds_has_a_middle_place_in_the_arena(int rounds)
    {
        var random = new Random(1);
        Assert.InRange(Enumerable.Range(0, Malice.Times(15)).Average(_ => Contestant.PlayArena(10, 2, 0.8, random, rounds).Rank), 3, 8);
    }

    [Fact]
    public void Rivals_win_trophies_in_each_half_day_until_the_arena_ends()
    {
        using var player = Contestant.ComeToArena(440, 2, new(1));
        for (var before = Sum(); !Contestant.Contests.IsEndedAllStarArena(); before = Sum())
        {
            player.Now = player.Now.AddHours(12);
            Assert.True(player.Fetch(Global.ContestManager.AllStarArena));
            Assert.True(Sum() > before, $"Nobody has got on until {player.Now}.");
        }

        static int Sum() => Contestant.Contests.allStarData.competitorList.Sum(static rival => rival.currentTrophy);
    }

    [Fact]
    public void The_result_of_a_contest_does_not_depend_on_when_it_is_seen()
    {
        var ends = new[] { 7, 14, 35 }.Select(Contestant.ComeBackAfter).ToArray();
        Assert.All(ends, end => Assert.Equal(ends[0], end));
        Assert.True(ends[0] is { League: > 1, Arena: > 1 }, $"{ends[0]}");
    }

    static void Play(Func<double, double, Random, int> contest, double part, double leastFirst, double mostFirst, double leastPrizes,
        double mostPrizes)
    {
        var contests = Malice.Times(20);
        var random = new Random(1);
        var ranks = Enumerable.Range(0, contests).Select(_ => contest(5, part, random)).ToArray();
        Assert.InRange(ranks.Count(static rank => rank == 1) / (double)contests, leastFirst, mostFirst);
        Assert.InRange(ranks.Count(static rank => rank <= 3) / (double)contests, leastPrizes, mostPrizes);
    }
}
