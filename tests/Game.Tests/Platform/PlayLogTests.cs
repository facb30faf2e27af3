using System.IO.Compression;
using System.Text;
using Fernwick;

namespace Game.Tests;

public sealed class PlayLogTests(CloudServers servers) : IClassFixture<CloudServers>, IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("logs").FullName;

    string Waiting => Path.Combine(_folder, "LogDataFiles");

    public void Dispose() => Patience.Delete(_folder);

    /// <summary>Returns the logs of one kind. Errors of tests that run at the same time are reported, too.</summary>
    static T[] Read<T>(string folder, string kind) where T : ALog
    {
        while (true)
        {
            try
            {
                return Directory.Exists(folder) ?
                    [.. Directory.GetFiles(folder, $"*{kind}_*.gz", SearchOption.AllDirectories).Order().Select(Unpack<T>)] : [];
            }
            catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
            {
                // Another thread sends or deletes a log at this moment.
            }
        }
    }

    static T Unpack<T>(string file) where T : ALog
    {
        using var text = new StreamReader(new GZipStream(File.OpenRead(file), CompressionMode.Decompress), Encoding.UTF8);
        return Json.JsonToObject<T>(text.ReadToEnd())!;
    }

    [Fact]
    public void A_level_is_logged_when_the_player_leaves_it()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.TapBoard();
        visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsPlayingOrWaiting());
        visitor.Level.GiveUp(static () => { });
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Await(() => Read<PlayData>(Path.Combine(_folder, "SentLogDataFiles"), "levelplay").Length == 1
            && Read<PlayData>(Waiting, "levelplay").Length == 0);

        var log = Read<PlayData>(_folder, "levelplay")[0];
        var play = log.levelPlay!;
        Assert.Equal((1, "Fail", "GiveupFail", 1), (play.fileLevelID, play.tryResult, play.failType, play.tryCount));
        Assert.Equal((2, -1, 3), (play.consumeCount_moves, play.remainCount_moves, log.movesProgressStatus.Count));
        Assert.Equal((1, Visitor.Player.UserUID, Visitor.Player.GetCoin()),
            (play.end_failStreakCount, log.accountID, log.user_currency!.balance_coin));
        Assert.Matches(@"^Log/log/\w+schema2\.0_user/levelPlay/\d{4}-\d\d-\d\d/levelplay_\d{14}_\w{32}_\d+\.gz$", log.remotePath);

        LogScheduler.I.DeleteAll();
        CustomLocalSaveManager.I.DeleteAll();
        DailyBonusLogs.SendDailyBonusLog();
        Assert.Empty(Directory.GetDirectories(_folder));
    }

    [Fact]
    public void An_interrupted_level_is_logged_at_the_next_start()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.TapBoard();
        }
        using (var visitor = new Visitor(_folder)) visitor.Enter();

        var log = Assert.Single(Read<PlayData>(_folder, "levelplay"));
        Assert.Equal((1, "SessionFail", 1), (log.levelPlay!.fileLevelID, log.levelPlay.failType, log.levelPlay.tryCount));
    }

    [Fact]
    public void A_log_that_cannot_be_written_waits_among_the_saves_for_the_next_start()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.Await(static () => !LogScheduler.I.IsWriting);
            if (Directory.Exists(Waiting)) Directory.Delete(Waiting, true);
            File.WriteAllText(Waiting, "in the way");
            DailyBonusLogs.SendDailyBonusLog();
            visitor.Await(static () => LocalLogData.GetLocalLogData().containerList.Count == 1);
            File.Delete(Waiting);
        }
        using (var visitor = new Visitor(_folder))
        {
            visitor.Await(() => Read<PlayData>(_folder, "contentplay").Length == 1);
            Assert.Empty(LocalLogData.GetLocalLogData().containerList);
        }
        Assert.Equal("DailyBonus", Read<PlayData>(_folder, "contentplay")[0].contentPlay!.contentType);
    }

    [Fact]
    public void An_error_while_logging_is_reported_with_the_values_of_the_log()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var data = DataManager.I;
        using var errors = new Errors();
        DataManager.I = null;
        PurchaseLogs.TrySendIAPLog(IAPLogTiming.IAPResult, "coins", StoreFailReason.PaymentDeclined, "no money");
        PlayLogs.TrySendContentsLog("Bingo", ContentProgressType.Clear, new() { missionType = "LevelClear", progress100 = 3 });
        DataManager.I = data;
        Assert.Collection(errors.Messages, static purchase => Assert.StartsWith("""
            SendIAPLog Exception
            iapLogTiming : IAPResult
            purchaseResult : False
            productID : coins
            failReason : PaymentDeclined
            failDescription : no money
            """, purchase), static content => Assert.StartsWith("""
            SendContentsLog Exception
            contentType : Bingo
            missionType : LevelClear
            statusRanking : 0
            progressType : Clear
            progress10 : 0
            progress100 : 3
            """, content));
    }

    [ServerFact]
    public void Logs_wait_for_a_server_and_are_sent_there()
    {
        using var visitor = new Visitor(_folder);
        visitor.World.Set(new ServerAddress(new(servers.Address)));
        visitor.Enter();
        // Wait for a transfer in progress: it could still take one of the new logs along.
        visitor.Await(() => !LogScheduler.I.IsWriting);
        DailyBonusLogs.SendDailyBonusLog();
        PurchaseLogs.TrySendIAPLog(IAPLogTiming.IAPResult, "no.such.thing", StoreFailReason.UserCancelled);
        visitor.Await(() => Read<PlayData>(Waiting, "contentplay").Length == 1 && Read<PlayData>(Waiting, "inapppurchase").Length == 1);
        PopupManager.I.Push(PopupID.InGameOption);
        visitor.Await(() => Read<PlayData>(servers.Files, "contentplay").Length == 1 && Read<PlayData>(servers.Files, "inapppurchase").Length == 1);

        var purchase = Assert.Single(Read<PlayData>(servers.Files, "inapppurchase")).inAppPurchase!;
        Assert.Equal(("unknown", "fail", "UserCancelled"), (purchase.productName, purchase.eventType, purchase.purchaseFailureReason));
        Assert.Equal("DailyBonus", Read<PlayData>(servers.Files, "contentplay")[0].contentPlay!.contentType);

        // Deleting the player also deletes the logs at the server.
        CloudLink.I.RequestDeleteUser(static _ => { });
        visitor.Await(() => Read<PlayData>(servers.Files, "contentplay").Length == 0);
    }

    /// <summary>A game that plays itself sends no logs, and ends when it has played enough.</summary>
    [Fact]
    public void A_game_that_plays_itself_keeps_its_logs_until_they_are_fetched()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        LogScheduler.I.IsAutoPlayMode = true;
        LogScheduler.I.AutoPlayer = new() { AIVersion = "8", playType = 4 };
        LogScheduler.I.SetMaxCount(2);
        // Wait for a transfer in progress: it could still take one of the new logs along.
        visitor.Await(() => !LogScheduler.I.IsWriting);
        DailyBonusLogs.SendDailyBonusLog();
        visitor.Level.GiveUp(static () => { });
        visitor.Until(() => visitor.World.App.HasQuit);
        visitor.Await(() => Read<PlayData>(Waiting, "contentplay").Length == 1 && Read<PlayData>(Waiting, "levelplay").Length == 1);

        var fetching = LogScheduler.I.SendAll(CloudLink.I.Cloud, 1000);
        visitor.Await(() => fetching.IsCompleted);
        Assert.Empty(Read<PlayData>(Waiting, "levelplay"));
        var player = Read<PlayData>(Path.Combine(_folder, "SentLogDataFiles"), "levelplay")[0].autoPlay_info!;
        Assert.Equal(("8", 4), (player.AIVersion, player.playType));
    }

    [Fact]
    public void Analytics_events_of_one_visit_are_written_together()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            Analytics.I.LogEvent("many", Enumerable.Range(1, 30).Select(static i => ($"p{i}", (object)i)));
        }
        var page = Assert.Single(Read<Analytics.EventPage>(_folder, "events"));
        Assert.Equal("first_open_custom", page.events[0].eventName);
        Assert.Superset(new HashSet<string> { "level_name:1", "tryCount:1" },
            page.events.Find(static logged => logged.eventName == "level_start")!.paramList.ToHashSet());
        Assert.Equal((25, "p25:25"), (page.events[^1].paramList.Count, page.events[^1].paramList[^1]));
    }

    [Fact]
    public void Events_name_the_currency_that_was_spent_and_earned()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            Visitor.SetCoins(5000);
            visitor.Until(static () => Visitor.Player.GetCoin() == 5000);
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.PurchaseNonCashShopItem,
                new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = 1 });
            visitor.Until(static () => Visitor.Player.GetCoin() < 5000);
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
            visitor.Until(static () => !ProtocolManager.I.IsRunning);
        }
        var events = Read<Analytics.EventPage>(_folder, "events").SelectMany(static page => page.events).ToList();
        var told = events.Where(static logged => logged.eventName.EndsWith("virtual_currency")).TakeLast(3)
            .Select(static logged => $"{logged.eventName.Split('_')[0]} {logged.paramList[0].Split(':')[1]} {logged.paramList[2].Split(':')[1]}");
        Assert.Equal(["spend Coin NonCashShopItem_1", "spend Coin Energy", "earn Energy Energy"], told);
        // `AnalyticsListing`, which is made for authors, names the same parameters.
        Assert.All(events, static logged =>
        {
            var own = AnalyticsListing.GetAdditionalParamList(logged.eventName);
            Assert.Equal(own, logged.paramList.Select(static parameter => parameter.Split(':')[0]).Take(own.Length));
        });
    }

    [Fact]
    public void The_event_about_spent_coins_has_the_balance_after_that()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            Visitor.SetCoins(40);
            visitor.Until(static () => Visitor.Player.GetCoin() == 40);
        }
        var spent = Read<Analytics.EventPage>(_folder, "events").SelectMany(static page => page.events)
            .Last(static logged => logged.eventName.EndsWith("virtual_currency"));
        Assert.Contains("balance_coin:40", spent.paramList);
    }

    /// <summary>Starts a new reporter: each one reports a limited number of errors, and errors of other tests count, too.</summary>
    static void ReportAnew(Visitor visitor)
    {
        CrashReporter.I.Destroy();
        visitor.Wait(0.1f);
        new Node(visitor.World).Add<CrashReporter>();
    }

    [Fact]
    public void Each_error_is_reported_once()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            ReportAnew(visitor);
            foreach (var reason in (string[])["no row", "no column", "no row"])
                Log.Error("Test", "A step failed.", new InvalidOperationException(reason));
            visitor.Await(() => Read<CrashReporter.Report>(_folder, "errors").Count(static report => report.category == "Test") == 2);
        }
        var reports = Read<CrashReporter.Report>(_folder, "errors").Where(static report => report.category == "Test");
        Assert.Equal(["no column", "no row"], reports.Select(static report => report.exception.Split(": ")[1]).Order());
    }

    /// <summary>People who run a server use `CrashReporterTrial` to see whether reports arrive.</summary>
    [Fact]
    public void An_error_that_comes_again_and_again_is_reported_once()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            ReportAnew(visitor);
            var errors = visitor.Errors.Count;
            new Node(visitor.World).Add<CrashReporterTrial>();
            for (var end = visitor.World.Clock.Frame + 62; visitor.World.Clock.Frame < end;) visitor.Wait(0.001f);
            Assert.Equal(2, visitor.Errors.Count - errors);
            visitor.Await(() => FindTrials().Any());
        }
        Assert.Single(FindTrials());

        IEnumerable<CrashReporter.Report> FindTrials() =>
            Read<CrashReporter.Report>(_folder, "errors").Where(static report => report.message.Contains(nameof(CrashReporterTrial)));
    }

    [Fact]
    public void A_failed_purchase_is_an_error_with_its_reason()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            ReportAnew(visitor);
            IAPManager.I.OnPurchaseFailed("basket", StoreFailReason.UserCancelled);
            IAPManager.I.OnPurchaseFailed("basket", StoreFailReason.PaymentDeclined, "The card has expired.");
            visitor.Await(() => Read<CrashReporter.Report>(_folder, "errors").Any(static report => report.message.Contains("basket")));
        }
        var report = Read<CrashReporter.Report>(_folder, "errors").Single(static report => report.message.Contains("basket"));
        Assert.Superset(new HashSet<string> { "purchase_failDescription:The card has expired.", "device_spec:none" }, report.customKeys.ToHashSet());
    }

    /// <summary>The second try wins with a booster that came while the level was played.</summary>
    [Fact]
    public void The_log_of_a_level_has_its_try_and_the_used_boosters()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.StartLevel(20);
            visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Until(() => visitor.Level.State == InGameState.End);
            visitor.Level.ExitInGame();
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);

            visitor.StartLevel();
            var boosters = visitor.Level.BoosterManager;
            boosters.SetBoosterCount(1, boosters.GetBoosterCount(1) + 2);
            boosters.DecreaseBoosterCount(1);
            visitor.Level.Result(ResultID.Clear, InGameFailType.None);
            visitor.Until(() => visitor.Level.State == InGameState.End);
        }
        var ends = Read<Analytics.EventPage>(_folder, "events").SelectMany(static page => page.events)
            .Where(static one => one.eventName == "level_end");
        Assert.Equal(["tryCount:1", "tryCount:2"], ends.Select(static end => end.paramList.First(static p => p.StartsWith("tryCount"))));
        var plays = Read<PlayData>(_folder, "levelplay").Select(static log => log.levelPlay!).OrderBy(static play => play.tryCount);
        Assert.Equal([(1, 0, 1), (2, 1, 0)], plays.Select(static play => (play.tryCount, play.consumeCount_ingameBooster1, play.cleanTry)));
    }
}
