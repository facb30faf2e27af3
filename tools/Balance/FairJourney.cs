using Engine;
using Fernwick;

namespace Balance;

/// One player's days at the fair, by the real rules: what levels, gifts, missions, bingo and parade bring. Levels are won as often as docs/difficulty.md says.
sealed class FairJourney : IDisposable
{
    // How people play: seconds for a level's move and for what lies between two levels.
    const double MoveSeconds = 3.4, PauseSeconds = 30;

    // What a won level leaves behind, as measured: pieces of each colour, crackers, star bombs, moves, and coins for each of these.
    const int Pieces = 27, Crackers = 7, Bombs = 2, MovesLeft = 6, CoinsForMove = 3, CoinsForWin = 20;

    /// Rare things, and how often: a candy wheel of each colour, then two power-ups joined, by somebody who has a reason to.
    static readonly (int ID, float Chance)[] wheels = [(121, 0.12f), (122, 0.12f), (123, 0.12f), (124, 0.12f), (125, 0.12f)];
    static readonly (int ID, float Chance)[] joined = [(131, 0.5f), (141, 0.3f), (151, 0.15f), (161, 0.1f), (171, 0.1f)];

    static readonly string[] sources = ["levels", "milestones", "daily bonus", "wishes", "missions", "bingo", "parade"];

    readonly World world;
    readonly MovedClock clock = new(new(2027, 1, 4, 8, 0, 0));
    readonly Dictionary<string, (int Coins, int Energy)> gains = sources.ToDictionary(static source => source, static _ => (0, 0));
    int losses, wins, days, daysWithoutHearts;
    readonly List<int> coins = [];

    static ServerUserData Record => FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Global.UserInfo!.ID))!;

    FairJourney(ulong seed)
    {
        world = new(seed);
        world.Set<TimeProvider>(clock);
        world.Set(new KeyValueStore(""));
        GameApp.Prepare(world);
        DataManager.Init();
        ConstDataManager.Init();
        new Node(world, "game").Add<Global>();
        new PlatformData { firstDeviceUniqueIdentifier = "device" }.Save();
        UserLocalInfoManager.I.LoadUserInfoOrAdd("player");
    }

    public void Dispose() => world.Dispose();

    /// The middle player of each kind.
    public static void Print(int days, int players)
    {
        Console.WriteLine("Coins and energy (e) a day, as long as there are new levels");
        Console.WriteLine($"{"minutes a day",-14} {"wins",5} {string.Join(" ", sources.Select(static source => $"{source,12}"))}   coins after 7, 30, {days} days; days without hearts; days until all levels are won");
        foreach (var minutes in (ReadOnlySpan<int>)[10, 30, 90])
        {
            var all = new FairJourney[players];
            Parallel.For(0, players, new() { MaxDegreeOfParallelism = 4 }, number =>
            {
                using var journey = new FairJourney((ulong)number + 1);
                for (var day = 0; day < days; day++) journey.PlayDay(day, minutes);
                all[number] = journey;
            });
            Console.Write($"{minutes,-14} {ADay(static one => one.wins),5:F1} ");
            foreach (var source in sources) Console.Write($"{ADay(one => one.gains[source].Coins),5:F0} +{ADay(one => one.gains[source].Energy),4:F0}e ");
            Console.WriteLine($"  {CoinsAfter(7)}, {CoinsAfter(30)}, {CoinsAfter(days)}; {Middle(static one => one.daysWithoutHearts)}; {Middle(static one => one.days)}");

            double ADay(Func<FairJourney, double> of) => Middle(one => of(one) / one.days);
            double CoinsAfter(int day) => Middle(one => one.coins[Math.Min(day, days) - 1]);
            double Middle(Func<FairJourney, double> of) => all.Select(of).Order().ElementAt(players / 2);
        }
    }

    // ---- a day

    void PlayDay(int day, int minutes)
    {
        clock.Now = new DateTime(2027, 1, 4, 18, 0, 0, DateTimeKind.Utc).AddDays(day);
        MainAssetCommon.CallProtocol_GetServerUserData(false, static _ => { });
        for (var i = 0; i < 3; i++) world.Step(1 / 60f);
        if (Record.level <= IslandJourney.Levels.Length) days++;
        TakeGifts(isReturn: false);
        for (var end = clock.Now.AddMinutes(minutes); clock.Now < end && Record.level <= IslandJourney.Levels.Length;)
        {
            if (!PlayLevel())
            {
                daysWithoutHearts++;
                break;
            }
            TakeGifts(isReturn: true);
        }
        coins.Add(Record.GetCoin());
    }

    /// False without a heart, and without the coins for one.
    bool PlayLevel()
    {
        var level = Record.level;
        var start = new Protocol_StartInGame.RequestParam
        {
            popupOpenTimeTicks = clock.Now.Ticks, levelCategoryID = Common.LEVELCATEGORYID_MAIN, consumeCurrencyType = CurrencyType.Life,
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level,
        };
        if (Ask(ProtocolID.StartInGame, start).errorCode != ProtocolErrorCode.Success)
        {
            if (Ask(ProtocolID.RefillHeart, new Protocol_RefillHeart.RequestParam { refillCount = 1 }).errorCode != ProtocolErrorCode.Success) return false;
            if (Ask(ProtocolID.StartInGame, start).errorCode != ProtocolErrorCode.Success) return false;
        }
        var (moves, won) = IslandJourney.Levels[level - 1];
        clock.Now = clock.Now.AddSeconds(moves * MoveSeconds + PauseSeconds);
        var isWon = world.Random.Value < won + losses * 0.12 * (1 - won);
        (losses, wins) = isWon ? (0, wins + 1) : (losses + 1, wins);
        Take("levels", () =>
        {
            Ask(ProtocolID.EndInGame, MakeEnd(level, isWon));
            if (isWon) Ask(ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam());
        });
        return true;
    }

    Protocol_EndInGame.RequestParam MakeEnd(int level, bool isWon)
    {
        var movesLeft = isWon ? Draw(MovesLeft) : 0;
        var (rare, made) = (Pick(joined), Pick(wheels));
        return new()
        {
            levelCategoryID = Common.LEVELCATEGORYID_MAIN, consumedCurrencyType = CurrencyType.Life, isConsumed = true, applyContents = true, useWinningStreak = true,
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level, success = isWon, failType = isWon ? InGameFailType.None : InGameFailType.NormalFail,
            goalIDs = [1], startGoalCounts = [Pieces], remainingGoalCounts = [isWon ? 0 : Pieces / 4], remainingMoveCount = movesLeft, bonusGold = isWon ? CoinsForWin + movesLeft * CoinsForMove : 0,
            destroyedElementIDs = [1, 2, 3, 4, .. rare], destroyedElementCounts = [Draw(Pieces), Draw(Pieces), Draw(Pieces), Draw(Pieces), .. rare.Select(static _ => 1)],
            destroyedElementByPowerUpIDs = [101, 111], destroyedElementByPowerUpCounts = [Draw(Crackers / 3), Draw(1)],
            generatedPowerUpIDs = [101, 111, .. made], generatedPowerUpCounts = [Draw(Crackers), Draw(Bombs), .. made.Select(static _ => 1)],
        };
    }

    int[] Pick((int ID, float Chance)[] things) => [.. things.Where(thing => world.Random.Value < thing.Chance).Select(static thing => thing.ID)];
    int Draw(int middle) => world.Random.Range(0, middle * 2 + 1);

    // ---- what the fair gives

    void TakeGifts(bool isReturn)
    {
        if (MainAssetCommon.HasMilestoneReward(Global.ServerUserInfo!)) Take("milestones", () => Ask(ProtocolID.GetLevelMilestoneReward, new Protocol_GetLevelMilestoneReward.RequestParam()));
        if (isReturn) Take("daily bonus", () => Ask(ProtocolID.ClaimDailyBonusReward, new Protocol_ClaimDailyBonusReward.RequestParam()));
        if (Record.IsOpenContents(ContentsOpenType.SingleQuest) && Record.singleQuest is { isRewarded: false } quest && quest.IsAchieved())
            Take("wishes", () => Ask(ProtocolID.ClaimSingleQuest, new Protocol_ClaimSingleQuest.RequestParam { missionUID = quest.UID }));
        if (Record.IsOpenContents(ContentsOpenType.BasicMission)) TakeMissions();
        if (Record.IsOpenContents(ContentsOpenType.Bingo)) TakeBingo();
        if (Record.IsOpenContents(ContentsOpenType.NeverEndingParade))
            for (var id = Record.GetCurrNeverEndingParadeID(); id != 0; id = Record.GetCurrNeverEndingParadeID())
                Take("parade", () => Ask(ProtocolID.ObtainNeverEndingParade, new Protocol_ObtainNeverEndingParade.RequestParam { neverEndingParadeID = id }));
    }

    void TakeMissions()
    {
        Global.ChangeUserInfo(static user => user.lastShownBasicMissionProgress = Record.basicMissionData.currentMissionData?.progress ?? 0);
        Ask(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());
        while (Record.basicMissionData is { ID: not 0, currentMissionData: { isRewarded: false } mission } && mission.IsAchieved())
            Take("missions", () => Ask(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam()));
    }

    /// Plays for what the board recommends.
    void TakeBingo()
    {
        var bingo = Record.bingoMissionData!;
        if (bingo.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved())
            Take("bingo", () => Ask(ProtocolID.ClaimBingoMissionCellReward, new Protocol_ClaimBingoMissionCellReward.RequestParam { bingoMissionUID = bingo.UID, coord = cell.coord }));
        if (Record.bingoMissionData!.HasBingoMissionLineReward(NetworkLogic.GetBingoMissionProgressInfo(Record.bingoMissionData!)))
            Take("bingo", () => Ask(ProtocolID.ClaimBingoMissionReward, new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = bingo.UID }));
        bingo = Record.bingoMissionData!;
        if (!bingo.IsBingoMissionRewardedMax() && !bingo.HasPlayingMission() && MainAssetCommon.FindRecommendedCell(bingo, world.Random) is { } next)
            Ask(ProtocolID.ChangePlayingBingoMissionCoord, new Protocol_ChangePlayingBingoMissionCoord.RequestParam { playingMissionCoord = next.coord });
    }

    void Take(string source, Action ask)
    {
        var (coin, energy) = (Record.GetCoin(), Record.GetEnergy());
        ask();
        gains[source] = (gains[source].Coins + Record.GetCoin() - coin, gains[source].Energy + Record.GetEnergy() - energy);
    }

    AResponseParam Ask(ProtocolID id, ARequestParam request)
    {
        AResponseParam? answer = null;
        ProtocolManager.I.Request(id, request, response =>
        {
            answer = response;
            if (response?.serverUserData is { } record) Global.UpdateServerUserInfo(record);
        });
        for (var i = 0; i < 3; i++) world.Step(1 / 60f);
        return answer!;
    }
}
