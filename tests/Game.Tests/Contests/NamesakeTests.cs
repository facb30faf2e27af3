using Fernwick;

namespace Game.Tests;

public sealed class NamesakeTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    /// <summary>Two people with accounts of their own have chosen the same name.</summary>
    [ServerFact]
    public void A_player_with_an_account_sees_a_namesake_in_the_ranking()
    {
        Support.SignIn().GetAwaiter().GetResult();
        Support.AccountPass = Support.SignIn("Beech", _servers.Prove("otherAnn", Support)).GetAwaiter().GetResult()!.Pass;
        Support.Write("league", "ann_1", new() { ["999"] = "ann_1", ["3"] = 52, ["7"] = "Ann", ["12"] = 0, ["17"] = 1 }).GetAwaiter().GetResult();
        using var visitor = Start(first);
        BeginAt(visitor, 50);
        SignIn(visitor, "ann");
        Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Ann" });
        bool? isKnown = null;
        var ranking = new GlobalRanking(true);
        ranking.Fetch(new(120, 1), answer => isKnown = answer);
        Wait(visitor, () => isKnown is not null);
        Assert.Contains(ranking.GetStandings(Visitor.Player), static row => row.ID == "ann_1");
    }
}
