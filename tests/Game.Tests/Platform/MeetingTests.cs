using Fernwick;
using Sending = Fernwick.PlayerRecord.Sending;

namespace Game.Tests;

public sealed class MeetingTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 100, levelGroupID = 1, useReleaseLevel = true });

    public void Dispose() => _world.Dispose();

    static PlayerRecord Make(int level, string line) => new()
    {
        level = level,
        line = [.. line.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static sending => new Sending { run = sending[..1], number = sending[1] - '0' })],
    };

    static string Write(PlayerRecord record) => string.Join(' ', record.line.Select(static sending => $"{sending.run}{sending.number}"));

    /// <summary>`here`, `there`: runs of the game that have sent each record, with the number of their last sending.
    /// "a2 b1": run a has sent it twice, run b once.</summary>
    [Theory]
    [InlineData("a1", false, "a1", "7 of here, a1")]
    [InlineData("a2", true, "a1", "7 of here, a2")]
    [InlineData("a1 b1", false, "a2", "9 of there, a2, laid aside 7")]       // both were played side by side, and the other record is further
    [InlineData("a1", false, "a1 b1", "9 of there, a1 b1")]
    [InlineData("a1", true, "a1 b1", "9 of there, a1 b1, laid aside 7")]
    [InlineData("", true, "", "7 of here, ")]
    public void The_record_that_continues_the_other_one_is_kept(string here, bool isNew, string there, string expected)
    {
        var meeting = Meeting.Of(Make(7, here), isNew, Make(9, there), []);
        Assert.Equal(expected, $"{meeting.Next.level} of {(meeting.IsFromThere ? "there" : "here")}, {Write(meeting.Next)}"
            + (meeting.Aside is { } aside ? $", laid aside {aside.level}" : ""));
    }

    [Fact]
    public void The_record_with_more_progress_continues_both_from_then_on()
    {
        var meeting = Meeting.Of(Make(9, "a1 b2"), true, Make(7, "a2 c1"), []);
        Assert.Equal((9, "c1 a2 b2", 7, true), (meeting.Next.level, Write(meeting.Next), meeting.Aside!.level, meeting.IsNew));
        // The computer that has played the other record also lays it aside. A computer with only an older state has nothing to lay aside.
        Assert.Equal(7, Meeting.Of(Make(7, "a2 c1"), false, meeting.Next, []).Aside!.level);
        Assert.Null(Meeting.Of(Make(6, "a2"), false, meeting.Next, []).Aside);
        // A game that was further is kept, too: the player, or a guest with the same account, has begun anew elsewhere.
        Assert.Equal(7, Meeting.Of(Make(7, "a2"), false, Make(3, "a2 d1"), []).Aside!.level);
    }

    /// <summary>Only the computer on which a level was begun has its board. A game that is laid aside keeps the price that it has paid.</summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, false, false)]
    public void A_level_goes_on_where_it_was_begun(bool isBegunHere, bool isNew, bool goesOn)
    {
        var (here, there) = (Make(7, "a1"), Make(9, "a1 b1"));
        (here.isPlaying, there.isPlaying) = (isBegunHere, !isBegunHere);
        Assert.Equal(goesOn, Meeting.Of(here, isNew, there, []).Next.isPlaying);
    }

    /// <summary>Otherwise the game that the player has left would come back as soon as the two games are compared again.</summary>
    [Fact]
    public void The_other_game_continues_both_once_the_player_has_chosen_it()
    {
        var (other, present) = (Make(7, "a1 b1"), Make(9, "a1 c1"));
        // The player had left it in the middle of a level, whose board is gone.
        other.isPlaying = true;
        var next = Meeting.Take(other, present);
        Assert.Equal((7, "c1 a1 b1", false), (next.level, Write(next), next.isPlaying));
        Assert.Equal(7, Meeting.Of(next, true, present, []).Next.level);
    }

    /// <summary>The game at home was not opened for weeks, while the player went on elsewhere. The chosen game may be somebody else's.</summary>
    [Fact]
    public void Even_an_old_state_of_the_game_is_kept_if_the_player_has_chosen_another_one()
    {
        var present = Make(9, string.Join(' ', "abcdefghijklmnopqrst".Select(static run => $"{run}3")));
        var next = Meeting.Take(Make(12, "z1"), present);
        Assert.Equal(7, Meeting.Of(Make(7, "a1"), false, next, []).Aside!.level);
    }

    /// <summary>Somebody takes the game of a shared computer into the account of a guest, and then the account's game again.</summary>
    [Fact]
    public void Purchases_and_gifts_stay_in_the_game_of_their_player()
    {
        var (guests, others) = (Make(7, "a1"), Make(9, "b1"));
        others.purchasedShopItemDataList =
            [new() { id = DataManager.I.GetShopItemDataByProductID("fernwick.coins_1")!.ID, transactionID = "receipt" }];
        others.receivedGiftList = [new() { UID = 1, coin = 5 }];
        var next = Meeting.Take(guests, Meeting.Take(others, guests));
        Assert.Equal((0, 0), (next.GetCoin(), next.csRewardData.coin));
    }

    /// <summary>Rivals know the player by this ID.</summary>
    [Fact]
    public void The_player_keeps_the_ID_that_the_server_knows_whichever_game_goes_on()
    {
        var (here, there) = (Make(9, "a1 b2"), Make(7, "a2 c1"));
        (here.userUID, there.userUID) = ("here", "there");
        Assert.Equal((9, "there"), Meeting.Of(here, true, there, []).Next is var next ? (next.level, next.userUID) : default);
        Assert.Equal("here", Meeting.Take(there, here).userUID);
        // A record that continues the server's record keeps its own new ID: the server may have refused the old one.
        Assert.Equal("here", Meeting.Of(here, true, Make(7, "a1"), []).Next.userUID);
    }

    /// <summary>Results of rivals may be newer here than in the game from the other computer: asking for them doesn't count as progress.</summary>
    [Fact]
    public void Rivals_never_fall_back_when_a_game_from_another_computer_goes_on()
    {
        var (here, there) = (Make(7, "a1"), Make(9, "a1 b1"));
        foreach (var (record, more) in new[] { (here, 2), (there, 0) })
        {
            record.contests.forestLeagueData.competitorList = [.. Enumerable.Range(0, 3).Select(i => new Competitor
            {
                deviceID = $"rival{i}", startScore = 100, currentScore = 105 + i * more,
            })];
            record.contests.ponyRaceData.competitorList = [new() { deviceID = "racer", startLevel = 50, currentLevel = 53 + more }];
        }
        there.contests.forestLeagueData.competitorList[0].currentScore = 106;
        var contests = Meeting.Of(here, false, there, []).Next.contests;
        Assert.Equal([106, 107, 109], contests.forestLeagueData.competitorList.Select(static rival => rival.currentScore));
        Assert.Equal(55, contests.ponyRaceData.competitorList[0].currentLevel);
        // In the next league the rivals begin anew.
        there.contests.forestLeagueData.leagueStartTicks++;
        Assert.Equal(105, Meeting.Of(here, false, there, []).Next.contests.forestLeagueData.competitorList[2].currentScore);
    }

    [Fact]
    public void A_record_remembers_the_last_hundred_runs_of_the_game()
    {
        var record = new PlayerRecord();
        for (var i = 0; i < 150; i++) record.line = PlayerRecord.Join(record.line, [new() { run = $"{i}", number = 1 }]);
        Assert.Equal((100, "50", "149"), (record.line.Count, record.line[0].run, record.line[^1].run));
    }

    /// <summary>Purchases for coins have no receipt. The coins were paid from the other game.</summary>
    [Fact]
    public void Purchases_for_coins_are_not_given_to_the_other_game()
    {
        var (here, there) = (Make(9, "a1 b2"), Make(7, "a2 c1"));
        there.purchasedShopItemDataList = [new() { id = DataManager.I.GetShopItemDataByProductID("fernwick.coins_1")!.ID }];
        here.GiveWhatIsMissing(there, []);
        Assert.Equal(0, here.GetCoin());
    }

    /// <summary>The next parade has the same offer again. The old receipt brings nothing more,
    /// whether it comes from the store or from another computer.</summary>
    [Fact]
    public void An_offer_of_the_parade_is_paid_once_and_can_be_bought_again()
    {
        var item = DataManager.I.GetShopItemDataByProductID("fernwick.coins_1")!;
        _world.With(new NeverEndingParadeData { ID = 1, goodsIDType = GoodsIDType.Shop, goodsID = item.ID });
        Buy("receipt 1");
        var coins = RuleWorld.Record.GetCoin();
        var other = RuleWorld.Record.Clone();
        ParadeRules.RefreshNeverEndingParade(RuleWorld.Record, _world.Now);
        Assert.False(RuleWorld.Record.IsPurchasedShopItem(item.ID, item.groupID));
        RuleWorld.Record.GiveWhatIsMissing(other, []);
        Buy("receipt 1");
        Assert.Equal(coins, RuleWorld.Record.GetCoin());
        Buy("receipt 2");
        Assert.Equal(2 * coins, RuleWorld.Record.GetCoin());

        void Buy(string receipt) => _world.Ask<Protocol_PurchaseShopItem.ResponseParam>(ProtocolID.PurchaseShopItem,
            new Protocol_PurchaseShopItem.RequestParam { productID = "fernwick.coins_1", transactionID = receipt });
    }
}
