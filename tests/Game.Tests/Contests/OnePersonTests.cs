using Fernwick;

namespace Game.Tests;

public sealed class OnePersonTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    static PlayerRecord.ContestData Contests => Visitor.Player.Contests;

    /// <summary>Ann has played on two computers before she signs in. On one of them she has taken another name meanwhile.</summary>
    [ServerFact]
    public void A_player_with_two_computers_is_never_her_own_rival()
    {
        Support.SignIn().GetAwaiter().GetResult();
        Support.AccountPass = Support.SignIn("Beech", _servers.Prove("ben", Support)).GetAwaiter().GetResult()!.Pass;
        Support.Write("league", "ben_1", new() { ["999"] = "ben_1", ["3"] = 51, ["7"] = "Ben", ["12"] = 0, ["17"] = 1 }).GetAwaiter().GetResult();
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 52);
            GiveName(visitor, "Ann");
        }
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 50);
            GiveName(visitor, "Ann");
            MeetsOnlyBen(visitor);
            SignIn(visitor, "ann");
            Tell(visitor);
            MeetsOnlyBen(visitor);
        }
        using (var visitor = Start(second))
        {
            visitor.Enter();
            GiveName(visitor, "Fern");
            foreach (var (isIn, name) in ((bool, string)[])[(true, "Ann"), (false, "Fern"), (true, "Ann")])
            {
                if (isIn) SignIn(visitor, "ann");
                else SignOut(visitor);
                Wait(visitor, static () => !CloudLink.I.HasDebts);
                Assert.Equal(name, Contests.nickName);
                Tell(visitor);
                // Without the account, her brother may be playing.
                if (isIn) MeetsOnlyBen(visitor);
                // Others find only her account, also while she is signed out.
                Assert.Equal(["Ann", "Ben"], FindNames().Values.Order());
            }
            Assert.Empty(visitor.Errors);
        }
    }

    void GiveName(Visitor visitor, string name)
    {
        Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = name });
        Tell(visitor);
    }

    /// <summary>Waits until the server has the player's document.</summary>
    void Tell(Visitor visitor)
    {
        Global.ContestManager.UploadMultiPlayDoc();
        Wait(visitor, () => LevelOf(Record.userUID!) is not null);
    }

    /// <summary>Searches for the rivals of a new league and of a new race.</summary>
    void MeetsOnlyBen(Visitor visitor)
    {
        foreach (var matching in (AMatching[])[Global.ContestManager.ForestLeague, Global.ContestManager.PonyRace])
        {
            bool? isDone = null;
            matching.Prepare(new(120, 1), moreUser: false, hasRivals => isDone = hasRivals);
            Wait(visitor, () => isDone is not null);
            Assert.True(isDone);
        }
        foreach (var rivals in (List<Competitor>[])[Contests.forestLeagueData.competitorList, Contests.ponyRaceData.competitorList])
            Assert.Equal(["Ben"], rivals.FindAll(static rival => !rival.IsInvented()).ConvertAll(static rival => rival.nickName));
    }
}
