using Fernwick;

namespace Game.Tests;

/// Two players, each with a whole game, who meet on a server with a real database.
public sealed class RivalsTests(CloudServers servers) : IClassFixture<CloudServers>
{
    static PlayerRecord.ContestData Contests => Visitor.Player.Contests;

    /// Has a name, and the server knows it.
    static ContestVisitor Come(DateTime now, int level, ContentsOpenType contest, string server, string name)
    {
        var visitor = new ContestVisitor(now, level, contest, server);
        visitor.Await(static () => ContestManager.IsConnected);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = name });
        visitor.LookAround();
        Tell(visitor);
        return visitor;
    }

    /// Comes into the fair until the server knows how far the player is.
    static void Tell(ContestVisitor visitor)
    {
        visitor.World.Enter();
        visitor.ComeIn();
        visitor.LookAround();
        var (level, read) = (Visitor.Player.Level, Task.FromResult(new List<Fields>()));
        visitor.Await(() =>
        {
            if (read.IsCompletedSuccessfully && read.Result.Exists(document => (long)document["3"]! == level)) return true;
            if (read.IsCompleted) read = CloudLink.I.Cloud.Read(CloudNames.LEAGUE_COLLECTION_ID, [Visitor.Player.UserUID!]);
            return false;
        });
    }

    /// Somebody calls themselves the same, and says that they sit at the same computer. They take nobody's place.
    static void Copy(string id, string address)
    {
        using var impostor = new RemoteCloud(new(address), "", static _ => { });
        var document = impostor.Read(CloudNames.LEAGUE_COLLECTION_ID, [id]).GetAwaiter().GetResult()[0];
        (document["999"], document["3"]) = ("copy_1", (long)document["3"]! + 1);
        impostor.Write(CloudNames.LEAGUE_COLLECTION_ID, "copy_1", document).GetAwaiter().GetResult();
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

    /// Until the game has found whom it looks for beside the player.
    static void Find(ContestVisitor visitor, string id, Func<List<Competitor>> rivals)
    {
        visitor.World.Enter();
        visitor.ComeIn();
        visitor.Await(() => rivals().Exists(rival => rival.GetID() == id));
        visitor.LookAround();
    }

    [ServerFact]
    public void Two_players_meet_in_a_league_whoever_came_first_and_see_the_same_end_whenever_they_look()
    {
        var monday = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        var address = servers.Start(now: monday);
        using var ann = Come(monday, 50, ContentsOpenType.ForestLeague, address, "Ann");
        var ids = new List<string>();
        Join(ann);
        Copy(ids[0], address);
        // Ann's places are all taken by then.
        using var ben = Come(monday.AddSeconds(1), 52, ContentsOpenType.ForestLeague, address, "Ben");
        Join(ben);
        Assert.Contains(Contests.forestLeagueData.competitorList, rival => rival.GetID() == ids[0]);
        Find(ann, ids[1], static () => Contests.forestLeagueData.competitorList);
        Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);

        void Join(ContestVisitor visitor)
        {
            visitor.World.Enter();
            ids.Add(Visitor.Player.UserUID!);
            visitor.Tap("league");
            visitor.Meet(PopupID.ForestLeagueStart);
            visitor.Tap("join");
            visitor.TakeReward();
            visitor.Meet(PopupID.ForestLeaguePlay);
            visitor.Tap("close");
            Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);
        }

        using (var database = Npgsql.NpgsqlDataSource.Create(servers.Database))
        using (var count = database.CreateCommand("select count(*) from base_users where id = any($1)"))
        {
            count.Parameters.Add(new() { Value = ids.ToArray() });
            Assert.Equal(2L, count.ExecuteScalar());
        }

        // While the server is away, Ann plays on, and only the league can't be seen.
        servers.Kill(address);
        ann.WaitForOthers(5);
        ann.WinLevels(5);
        ann.LookAround();
        ann.Tap("league");
        ann.Meet(PopupID.General);
        ann.Tap("ok");
        Assert.Equal(55, Visitor.Player.Level);
        servers.Start(address, ann.Clock.Now);
        ann.WaitForOthers(120);
        Tell(ann);
        ben.World.Enter();
        ben.WinLevels(2);
        Tell(ben);

        var seen = new List<string>();
        foreach (var (visitor, days) in new[] { (ann, 7), (ben, 14) })
        {
            Move(address, servers, monday.AddDays(days), visitor);
            visitor.World.Enter();
            visitor.ComeIn();
            visitor.Meet(PopupID.ForestLeagueResult);
            var standings = ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player);
            seen.Add(string.Join(", ", standings.Where(row => ids.Contains(row.ID!)).Select(static row => $"{row.NickName} {row.Score}")));
            var (coins, prize) = (Visitor.Player.GetCoin(), standings.Find(static row => row.IsMe)!.Reward!);
            visitor.Tap("claim");
            visitor.TakeReward();
            // The fair may have more to give by then.
            Assert.InRange(Visitor.Player.GetCoin(), coins + prize.gold, int.MaxValue);
            Assert.True(Contests.IsReadyToStartForestLeague());
            Assert.Empty(visitor.Errors);
            // What Ann wins from now on belongs to another league.
            visitor.WinLevels(3);
            Tell(visitor);
        }
        Assert.StartsWith("Ann ", seen[0]);
        Assert.Equal(seen[0], seen[1]);
    }

    [ServerFact]
    public void Two_players_race_whoever_came_first_and_the_second_sees_the_first_arrive()
    {
        var friday = new DateTime(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc);
        var address = servers.Start(now: friday);
        using var ann = Come(friday, 60, ContentsOpenType.PonyRace, address, "Ann");
        var ids = new List<string>();
        Join(ann);
        // Ben's computer is an hour behind, which must not make him the first.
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
        Tell(ann);

        ben.World.Enter();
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
