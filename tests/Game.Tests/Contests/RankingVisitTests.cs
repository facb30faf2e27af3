using Fernwick;

namespace Game.Tests;

/// <summary>The ranking beside the fair, and names that come from other players.</summary>
public class RankingVisitTests
{
    [Fact]
    public void The_player_is_listed_in_the_ranking()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 2, 9, 0, 0), 44, ContentsOpenType.ForestLeague);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        visitor.LookAround();
        visitor.Tap("toRanking");
        var list = visitor.World.Root.Find<UILobbyGlobalRankingPanel>()!.Node.Find<UIScrollRankingList>()!;
        visitor.Until(() => list.GetDataCount() > 90);
        var rows = Enumerable.Range(0, list.GetDataCount()).Select(list.GetData).ToArray();
        Assert.Equal("Clover", Assert.Single(rows, static row => row.IsMe).NickName);
        Assert.Equal(rows.Select(static row => row.Score).OrderDescending(), rows.Select(static row => row.Score));
        visitor.Wait(3);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player is at level 50, with these `trophies`. `levels`: levels to win until the next better place, which is `place`. Players with
    /// equal results are passed together.</summary>
    [Theory]
    [InlineData(0, 4, 3)]
    [InlineData(1, 3, 4)]
    [InlineData(2, 3, 3)]
    public void The_next_place_is_counted_in_levels(int trophies, int levels, int place)
    {
        (long Level, int Trophies)[] players = [(60, 0), (54, 0), (53, 1), (53, 0), (50, trophies)];
        var standings = players.Select((player, i) => new RankingRow($"{i}", "", player.Level, i == 4)
        {
            Rank = i + 1, Extra = player.Trophies,
        }).ToList();
        Assert.Equal((levels, place), RankingRow.GetNextPlace(standings));
        Assert.Null(RankingRow.GetNextPlace(standings[4..]));
    }

    /// <summary>After the last level, trophies decide between equal players. `most`: the most trophies that anybody can have.</summary>
    [Theory]
    [InlineData(25, 4, 2)]
    [InlineData(5, 0, 0)]
    public void After_the_last_level_the_next_place_is_counted_in_trophies(int most, int trophies, int place)
    {
        (long Level, int Trophies)[] players = [(801, 9), (801, 5), (801, 5), (801, 2), (700, 20)];
        var standings = players.Select((player, i) => new RankingRow($"{i}", "", player.Level, i == 3)
        {
            Rank = i + 1, Extra = player.Trophies,
        }).ToList();
        Assert.Equal((trophies, place), RankingRow.GetNextPlaceByExtra(standings, most) ?? default);
    }

    [Fact]
    public void The_line_about_the_next_place_has_room_for_the_longest_name()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        StringDataManager.Init(LanguageID.English);
        var line = Template.Get("UI/Screens/Contests/LeagueTable").Instantiate(world).Find<UINextPlace>(true)!;
        var prize = Picture.Get("ui/coin");
        line.SetInfo([new("ann", "WWWWWWWWWWWW", 1000) { Rank = 1, Prize = prize }, new("me", "Clover", 1, IsMe: true) { Rank = 2 }]);
        world.Layouts.Update();
        var room = line.Node.Rect!.WorldBox;
        Assert.All(line.Node.Find("chase")!.Children.ToArray(), part =>
            Assert.True(part.Rect!.WorldBox.X >= room.X && part.Rect.WorldBox.Right <= room.Right, part.Name));
    }

    /// <summary>Names of invented players differ from all others by more than the number at their end. Only real players may share a name.</summary>
    [Fact]
    public void No_invented_player_shares_the_name_of_another_player()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var record = Visitor.Player.ToRecord();
        record.contests.nickName = "Wren12";
        Global.UpdatePlayer(record);
        (string? ID, string? Name)[] others =
            [("crowd_1", "wren7"), ("ann", "Moss"), ("crowd_2", "Moss"), ("bob", "Moss"), ("crowd_3", "Finch"), ("crowd_4", "Finch61")];
        var names = Names.OfAll([.. others, (Visitor.Player.UserUID, "Wren12")]);
        Assert.Equal(["Moss", "Moss", "Finch", "Wren12"], [names[1], names[3], names[4], names[6]]);
        Assert.Equal(6, Words(names).Distinct().Count());
        // The changed name depends neither on the order nor on whether the player is in the list.
        Assert.Equal(names[0], Names.OfAll([others[2], others[0]])[1]);

        // The ranking of the best hundred is the longest list.
        Assert.Equal(100, Words(Names.OfAll([.. Enumerable.Range(0, 100).Select(static i => ((string?)$"crowd_{i}", (string?)$"Otto{i}"))]))
            .Distinct().Count());

        static IEnumerable<string> Words(string[] names) => names.Select(static name => name.TrimEnd([.. "0123456789"]).ToLowerInvariant());
    }

    [Fact]
    public void A_rival_has_the_same_portrait_in_all_contests()
    {
        var known = new Dictionary<string, Picture>();
        for (var seed = 1; seed <= 5; seed++)
        {
            using var player = Contestant.ComeToArena(700 + seed, 20, new(seed));
            player.EnterLeague();
            player.EnterRace();
            Meet(AllStarArenaStandings.GetAllStarArenaStandings(Visitor.Player).ConvertAll(static row => (row.IsMe, row.NickName!, row.Portrait)));
            Meet(ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player).ConvertAll(static row => (row.IsMe, row.NickName!, row.Portrait)));
            Meet(PonyRaceStandings.GetPonyRacers(Visitor.Player).ConvertAll(static racer => (racer.IsMe, racer.NickName!, racer.Portrait)));
        }
        Assert.True(known.Count > 40);

        // All players in a contest have different portraits.
        void Meet(List<(bool IsMe, string Name, Picture Portrait)> all)
        {
            Assert.Equal(all.Count, all.DistinctBy(static one => one.Portrait).Count());
            foreach (var (_, name, portrait) in all.Where(static one => !one.IsMe))
            {
                known.TryAdd(name.TrimEnd([.. "0123456789"]), portrait);
                Assert.Equal(known[name.TrimEnd([.. "0123456789"])], portrait);
            }
        }
    }

    /// <summary>The player may open the ranking of the world, and switch to that of the region at once.</summary>
    [Fact]
    public void The_animation_of_a_climb_ends_when_another_list_is_shown()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 2, 9, 0, 0), 44, ContentsOpenType.ForestLeague);
        visitor.LookAround();
        visitor.Tap("toRanking");
        var list = visitor.World.Root.Find<UILobbyGlobalRankingPanel>()!.Node.Find<UIScrollRankingList>()!;
        // The saved list is shown at once. Wait for the answer of the cloud, which may bring a new list.
        visitor.Until(() => list.GetDataCount() > 90 && Global.Notes!.worldRankingLastShownRanking > 0);
        var rows = Enumerable.Range(1, 90)
            .Select(static rank => new RankingRow($"{rank}", "", 100 - rank, rank == 3) { Rank = rank }).ToList();
        list.SetInfo(rows, rows[2]);
        visitor.Wait(1);
        var distance = Distance(2);
        list.ShowClimb(80);
        visitor.Wait(1);
        Assert.True(list.IsRankChanging);
        rows = [.. rows[..2], .. rows[3..5], rows[2] with { Rank = 5 }, .. rows[5..20]];
        list.SetInfo(rows, rows[4]);
        visitor.Wait(4);
        Assert.Equal(distance, Distance(4), 1f);
        Assert.Empty(visitor.Errors);

        // Distance between the player's row and its place in the list.
        float Distance(int place) => list.Node.Find("mine")!.WorldPosition.Y - list.GetUnit(place)!.Node.WorldPosition.Y;
    }

    /// <summary>On a slow network, the player can switch from one list to the other and back before the answer comes. The replaced question must not
    /// tell the player that the cloud is away.</summary>
    [Fact]
    public void A_ranking_that_is_requested_twice_only_answers_the_last_request()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        _ = new Node(World.Current).Add(new CustomLocalSaveManager(""));
        var (ranking, answers) = (new GlobalRanking(true), new List<(int Call, bool IsKnown)>());
        ranking.Fetch(new(120, 1), isKnown => answers.Add((1, isKnown)));
        ranking.Fetch(new(120, 1), isKnown => answers.Add((2, isKnown)));
        player.Until(() => answers.Count > 0);
        Assert.Equal([(2, true)], answers);
    }

    /// <summary>Other players find the player by these documents.</summary>
    [Fact]
    public async Task The_cloud_gets_the_players_level_and_name()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 2, 9, 0, 0), 50, ContentsOpenType.ForestLeague);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        visitor.WinLevels(2);
        visitor.LookAround();
        var (cloud, id) = (CloudLink.I.Cloud, Visitor.Player.UserUID!);
        var (read, readProfile) = (cloud.Read("league", [id]), cloud.Read("base_users", [id]));
        visitor.Until(() => read.IsCompleted && readProfile.IsCompleted);
        var document = Assert.Single(await read);
        Assert.Equal((id, 52L, "Clover"), (document["999"], document["3"], document["7"]));
        Assert.False(document.ContainsKey("99"));
        var profile = Assert.Single(await readProfile);
        Assert.Equal((id, 52L, "Clover", 29 + 1), (profile["1"], profile["5"], profile["4"], profile.Count));
        Assert.Equal([cloud.User], (List<object?>)profile["2"]!);
    }

    /// <summary>Trophies count until their arena is over.</summary>
    [Fact]
    public void Without_the_cloud_the_saved_ranking_is_shown()
    {
        var folder = Directory.CreateTempSubdirectory("ranking").FullName;
        using (var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1)))
        {
            _ = new Node(World.Current).Add(new CustomLocalSaveManager(folder));
            Assert.Empty(new GlobalRanking(true).GetStandings(Visitor.Player));
            var (ranking, isKnown) = (new GlobalRanking(true), false);
            ranking.Fetch(new(120, 1), answer => isKnown = answer);
            player.Until(() => isKnown && File.Exists(folder + CustomLocalSaveManager.Path.WorldRankingDataPath));
            var seen = ranking.GetStandings(Visitor.Player);
            Assert.True(seen.Count > 90);
            Assert.Equal(seen, new GlobalRanking(true).GetStandings(Visitor.Player));

            // A player who enters the list pushes the last one out.
            var record = Visitor.Player.ToRecord();
            (record.level, record.contests.nickName) = (500, "Clover");
            Global.UpdatePlayer(record);
            var now = ranking.GetStandings(Visitor.Player);
            Assert.Equal((100, true), (now.Count, now.Exists(static row => row.IsMe)));
            Assert.Contains(now, static row => row.Extra > 0);
            player.Now = player.Now.AddDays(7);
            var later = new GlobalRanking(true).GetStandings(Visitor.Player);
            Assert.Equal(100, later.Count);
            Assert.All(later, static row => Assert.Equal(0, row.Extra));
        }
        Patience.Delete(folder);
    }

    [Theory]
    [InlineData("DE", "Deutschland")]
    [InlineData("AT", "Near you")]
    public async Task A_country_has_its_own_ranking_or_shares_that_of_its_region(string country, string name)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        _ = new Node(World.Current).Add(new CustomLocalSaveManager(""));
        Global.ChangeNotes(notes => notes.countryCode = country);
        Assert.Equal(name, GlobalRanking.RegionName);
        var (ranking, isKnown) = (new GlobalRanking(false), false);
        ranking.Fetch(new(120, 1), answer => isKnown = answer);
        player.Until(() => isKnown);
        var ids = ranking.GetStandings(Visitor.Player).Where(static row => !row.IsMe).Select(static row => row.ID!).ToList();
        Assert.True(ids.Count > 90);
        var read = CloudLink.I.Cloud.Read("league", ids);
        player.Until(() => read.IsCompleted);
        Assert.All(await read, other => Assert.Equal(country == "DE", (string)other["18"]! == "DE"));
    }

    /// <summary>The player is at level 55.</summary>
    [Theory]
    [InlineData(false, 27_500, 165, 199, 0)]
    [InlineData(true, 27_501, 0, 0, 0)]
    [InlineData(false, 27_501, 0, 0, 0, true)]
    [InlineData(true, 0, 166, 0, 0)]
    [InlineData(true, 0, 0, 200, 0)]
    [InlineData(true, 0, 0, 0, 1)]
    public async Task A_player_with_impossible_balances_is_reported(bool isReported, int coins, int boosters, int hours, int bought,
        bool hasGift = false)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var record = Visitor.Player.ToRecord();
        Assert.Equal(55, record.level);
        record.AddCoin_Rewarded(coins);
        if (hasGift) record.receivedGiftList.Add(new() { UID = 1, coin = coins });
        record.rewardedUserAssetData.AddBoosterCount(1, boosters);
        record.SetTimeBasedData(TimeBasedItemType.Heart, player.Now.AddHours(hours).Ticks);
        // Add an item of the shop. The `bought` coins belong to no purchase.
        var item = DataManager.I.GetDatas<ShopItemData>().First(static item => item.rewardID > 0);
        record.purchasedShopItemDataList = [new() { id = item.ID }];
        record.ApplyRewardData(DataManager.I.GetRewardData(item.rewardID), true);
        record.AddCoin_Purchased(bought);
        Global.UpdatePlayer(record);

        Global.ContestManager.CheckAssetAbuser();
        var read = CloudLink.I.Cloud.Read("black_list_user", [ContestManager.DeviceID]);
        player.Until(() => read.IsCompleted);
        Assert.Equal(isReported, (await read).Count == 1);
    }

    [Fact]
    public async Task Rewards_of_a_season_dont_look_like_cheating()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var season = DataManager.I.GetAllContentEventDatas().First(static row => row.IsFrameDeal);
        player.Ask(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = season.ID });
        RuleWorld.Record.GetContentEventData(season.ID)!.currentObjectiveCount = 100;
        foreach (var part in DataManager.I.GetContentEventFrameDealData(season.frameDealID))
            player.Ask(ProtocolID.PurchaseContentEvent, new Protocol_PurchaseContentEvent.RequestParam { seasonID = season.ID, order = part.order });
        Assert.NotEqual(0, Visitor.Player.GetBoosterCount(3));

        Global.ContestManager.CheckAssetAbuser();
        var read = CloudLink.I.Cloud.Read("black_list_user", [ContestManager.DeviceID]);
        player.Until(() => read.IsCompleted);
        Assert.Empty(await read);
    }

    [Fact]
    public void Results_of_other_players_are_cached_for_a_few_minutes()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var known = new CompetitorMultiPlayCachingData();
        known.Keep([new() { userUID = "ann", currentLevel = 7 }, new() { deviceID = "nobody" }]);
        known.Keep([new() { userUID = "ann", currentLevel = 8 }]);
        Assert.Equal(8, Assert.Single(known.competitorUserCachingDataList).userCachingData.level);
        Assert.Equal(8, known.Find("ann")!.level);
        player.Now = player.Now.AddSeconds(ConstDataManager.I.Data.dataLifeTimeInSeconds);
        Assert.Null(known.Find("ann"));
    }

    [Theory]
    [InlineData("<size=900>Big</size>", "size900Bigsi")]
    [InlineData("  \n<br>", "br")]
    [InlineData("Ann 2", "Ann 2")]
    [InlineData(null, "?")]
    [InlineData("\u202Eolleh\0", "olleh")]
    public void A_name_from_outside_is_shown_as_plain_text(string? sent, string shown)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        Fields[] strange = [[], .. new object[] { "many", "2147483647", 2147483647.0, (long)int.MaxValue, -1L, new string('x', 200_000) }
            .Select(static value => new Fields { ["999"] = "b", ["0"] = "b", ["3"] = value })];
        var read = PlayerDocument.ReadAll([new() { ["999"] = "a", ["0"] = "a", ["7"] = sent }, .. strange]);
        Assert.Equal(shown, Assert.Single(read).nickName);
    }
}
