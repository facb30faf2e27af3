using Fernwick;

namespace Game.Tests;

/// <summary>Two players meet on a server with a real database, at which nobody has an account. Each has a whole game.</summary>
public sealed class RivalsTests : IClassFixture<CloudServers>
{
    readonly CloudServers _servers;

    public RivalsTests(CloudServers servers)
    {
        _servers = servers;
        servers.HasAccounts = false;
    }

    static PlayerRecord.ContestData Contests => Visitor.Player.Contests;

    /// <summary>Returns a player who has a nickname and is known to the server.</summary>
    static ContestVisitor Come(DateTime now, int level, ContentsOpenType contest, string server, string name)
    {
        var visitor = new ContestVisitor(now, level, contest, server);
        visitor.Await(static () => ContestManager.IsConnected);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = name });
        visitor.LookAround();
        Tell(visitor);
        return visitor;
    }

    /// <summary>Comes into the fair and waits until the server has the player's present level.</summary>
    static void Tell(ContestVisitor visitor)
    {
        visitor.World.Enter();
        visitor.ComeIn();
        visitor.LookAround();
        var (level, read) = (Visitor.Player.Level, Task.FromResult(new List<Fields>()));
        visitor.Await(() =>
        {
            if (read.IsCompletedSuccessfully && read.Result.Exists(document => (long)document["3"]! == level)) return true;
            if (read.IsCompleted) read = CloudLink.I.Cloud.Read(CloudNames.LeagueCollectionID, [Visitor.Player.UserUID!]);
            return false;
        });
    }

    /// <summary>Adds a copy of the player's document with another name, but with the same device.
    /// The copy must not take the player's place.</summary>
    static void Copy(string id, string address)
    {
        using var impostor = new RemoteCloud(new(address), "", static _ => { });
        var document = impostor.Read(CloudNames.LeagueCollectionID, [id]).GetAwaiter().GetResult()[0];
        (document["999"], document["7"], document["3"]) = ("copy_1", "Copy", (long)document["3"]! + 1);
        impostor.Write(CloudNames.LeagueCollectionID, "copy_1", document).GetAwaiter().GetResult();
    }

    static void Move(string address, CloudServers servers, DateTime now, params ContestVisitor[] visitors)
    {
        servers.Kill(address);
        servers.Start(address, now);
        foreach (var visitor in visitors)
        {
            visitor.SleepUntil(now);
            visitor.Await(() => ContestManager.SyncedUtcNow >= now);
        }
    }

    /// <summary>Comes into the fair and waits until this player takes part in the contest.</summary>
    static void Find(ContestVisitor visitor, string id, Func<List<Competitor>> rivals)
    {
        visitor.World.Enter();
        visitor.ComeIn();
        visitor.Await(() => rivals().Exists(rival => rival.GetID() == id));
        visitor.LookAround();
    }

    /// <summary>Joins the league, and returns the player's ID.</summary>
    static string JoinLeague(ContestVisitor visitor)
    {
        visitor.World.Enter();
        visitor.Tap("league");
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.Tap("join");
        visitor.TakeReward();
        visitor.Meet(PopupID.ForestLeaguePlay);
        visitor.Tap("close");
        Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);
        return Visitor.Player.UserUID!;
    }

    [ServerFact]
    public void Two_players_in_a_league_see_the_same_result_at_any_time()
    {
        var monday = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var address = _servers.Start(now: monday);
        using var ann = Come(monday, 50, ContentsOpenType.ForestLeague, address, "Ann");
        var ids = new List<string>();
        ids.Add(JoinLeague(ann));
        Copy(ids[0], address);
        // All places in Ann's league are taken by then.
        using var ben = Come(monday.AddSeconds(1), 52, ContentsOpenType.ForestLeague, address, "Ben");
        ids.Add(JoinLeague(ben));
        Assert.Contains(Contests.forestLeagueData.competitorList, rival => rival.GetID() == ids[0]);
        Find(ann, ids[1], static () => Contests.forestLeagueData.competitorList);
        Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);

        using (var database = Npgsql.NpgsqlDataSource.Create(_servers.Database))
        using (var count = database.CreateCommand("select count(*) from base_users where id = any($1)"))
        {
            count.Parameters.Add(new() { Value = ids.ToArray() });
            Assert.Equal(2L, count.ExecuteScalar());
        }

        // While the server is away, Ann can play levels, but not see the league.
        _servers.Kill(address);
        ann.WaitForOthers(5);
        ann.WinLevels(5);
        ann.LookAround();
        ann.Tap("league");
        ann.Meet(PopupID.General);
        ann.Tap("ok");
        Assert.Equal(55, Visitor.Player.Level);
        _servers.Start(address, ann.Clock.Now);
        ann.WaitForOthers(120);
        Tell(ann);
        ben.World.Enter();
        ben.WinLevels(2);
        Tell(ben);

        var seen = new List<string>();
        foreach (var (visitor, days) in new[] { (ann, 7), (ben, 14) })
        {
            Move(address, _servers, monday.AddDays(days), visitor);
            visitor.World.Enter();
            visitor.ComeIn();
            visitor.Meet(PopupID.ForestLeagueResult);
            var standings = ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player);
            seen.Add(string.Join(", ", standings.Where(row => ids.Contains(row.ID!)).Select(static row => $"{row.NickName} {row.Score}")));
            var (coins, prize) = (Visitor.Player.GetCoin(), standings.Find(static row => row.IsMe)!.Reward!);
            visitor.Tap("claim");
            visitor.TakeReward();
            // The fair may also give other coins.
            Assert.InRange(Visitor.Player.GetCoin(), coins + prize.gold, int.MaxValue);
            Assert.True(Contests.IsReadyToStartForestLeague());
            Assert.Empty(visitor.Errors);
            // Levels that Ann wins from now on count for another league.
            visitor.WinLevels(2);
            Tell(visitor);
        }
        Assert.StartsWith("Ann ", seen[0]);
        Assert.Equal(seen[0], seen[1]);
    }

    /// <summary>Ann plays on Monday and on Saturday, Ben on Wednesday and on Saturday, Cem on Friday.</summary>
    [ServerFact]
    public void Friends_who_play_on_different_evenings_meet_in_one_league()
    {
        var monday = new DateTime(2027, 3, 1, 19, 0, 0, DateTimeKind.Utc);
        var address = _servers.Start(now: monday);
        using var ann = Play(0, "Ann", 50);
        using var ben = Play(2, "Ben", 58);
        Assert.Equal(["Ann"], RealRivals());
        using var cem = Play(4, "Cem", 54);
        Assert.Equal(["Ann", "Ben"], RealRivals());

        foreach (var (visitor, others) in ((ContestVisitor, string[])[])[(ann, ["Ben", "Cem"]), (ben, ["Ann", "Cem"])])
        {
            Move(address, _servers, monday.AddDays(5), visitor);
            visitor.World.Enter();
            visitor.ComeIn();
            visitor.Await(() => RealRivals().SequenceEqual(others));
            Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);
            Assert.InRange(Contests.forestLeagueData.competitorList.Find(rival => rival.nickName == others[0])!.GetLeagueStars(), 0, 100);
            Assert.Empty(visitor.Errors);
        }

        ContestVisitor Play(int day, string name, int level)
        {
            Move(address, _servers, monday.AddDays(day));
            var visitor = Come(monday.AddDays(day), level, ContentsOpenType.ForestLeague, address, name);
            JoinLeague(visitor);
            visitor.WinLevels(3);
            Move(address, _servers, monday.AddDays(day).AddMinutes(20), visitor);
            Tell(visitor);
            return visitor;
        }
        static IEnumerable<string?> RealRivals() => Contests.forestLeagueData.competitorList
            .FindAll(static rival => !rival.IsInvented()).ConvertAll(static rival => rival.nickName).Order();
    }

    [ServerFact]
    public void The_second_of_two_players_in_a_race_sees_the_first_one_finish()
    {
        var friday = new DateTime(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc);
        var address = _servers.Start(now: friday);
        using var ann = Come(friday, 60, ContentsOpenType.PonyRace, address, "Ann");
        var ids = new List<string>();
        Join(ann);
        // The clock of Ben's computer is an hour slow. That must not make him the first.
        using var ben = Come(friday.AddHours(-1), 61, ContentsOpenType.PonyRace, address, "Ben");
        Join(ben);
        Assert.Contains(Contests.ponyRaceData.competitorList, racer => racer.GetID() == ids[0]);
        Find(ann, ids[1], static () => Contests.ponyRaceData.competitorList);
        Assert.Equal(4, Contests.ponyRaceData.competitorList.Count);

        void Join(ContestVisitor visitor)
        {
            visitor.World.Enter();
            ids.Add(Visitor.Player.UserUID!);
            visitor.Tap("race");
            visitor.Meet(PopupID.PonyRacePlay);
            visitor.Tap("join");
            visitor.Meet(PopupID.PonyRace);
            visitor.Tap("close");
        }

        ann.World.Enter();
        ann.WinLevels(10);
        Claim(ann);
        // Let some minutes pass, because nobody wins ten levels in a moment.
        Move(address, _servers, friday.AddMinutes(11), ann);
        Tell(ann);

        // After a pause, Ben's game asks for the server's time again.
        ben.SleepUntil(ben.Clock.Now);
        ben.Await(() => ContestManager.SyncedUtcNow >= friday.AddMinutes(11));
        ben.WinLevels(5);
        ben.Await(() => Racers.Exists(racer => racer.ID == ids[0] && racer.HasArrived));
        ben.Open("race", PopupID.PonyRace);
        ben.Tap("close");
        ben.WinLevels(5);
        ben.Meet(PopupID.PonyRace);
        Assert.True(Racers.FindIndex(racer => racer.ID == ids[0]) < Racers.FindIndex(static racer => racer.IsMe));
        Claim(ben);
        Assert.Empty(ann.Errors);
        Assert.Empty(ben.Errors);
    }

    static List<PonyRacer> Racers => PonyRaceStandings.GetPonyRacers(Visitor.Player);

    static void Claim(ContestVisitor visitor)
    {
        visitor.Meet(PopupID.PonyRace);
        var row = DataManager.I.GetPonyRaceBaseRewardData(Contests.CalculatePonyRaceRanking());
        var (coins, prize) = (Visitor.Player.GetCoin(), DataManager.I.GetRewardData(row?.rewardID ?? 0));
        visitor.Tap("claim");
        if (prize is not null) visitor.TakeReward();
        visitor.Until(static () => Contests.IsReadyToStartPonyRace());
        Assert.Equal(coins + (prize?.gold ?? 0), Visitor.Player.GetCoin());
    }
}
