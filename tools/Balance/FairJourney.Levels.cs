using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    const int Main = LevelCategory.MAIN, Carnival = LevelCategory.GRANDCARNIVAL, Arena = LevelCategory.ALLSTARARENA;

    /// One that stands for all blockers.
    const int Crate = 10001;

    // How people play: seconds for a level's move and for what lies between two levels.
    const double MoveSeconds = 3.4, PauseSeconds = 30;

    // What a won level leaves behind, as measured: pieces of each colour, blockers, crackers and star bombs made, then moves and power-ups that are left.
    const int Pieces = 27, Blockers = 20, Crackers = 7, Bombs = 2, MovesLeft = 6, PowerUpsLeft = 3;

    /// Rare things, and how often: a candy wheel of each colour, then two power-ups joined, by somebody who has a reason to.
    static readonly (int ID, float Chance)[] wheels = [(121, 0.12f), (122, 0.12f), (123, 0.12f), (124, 0.12f), (125, 0.12f)];
    static readonly (int ID, float Chance)[] joined = [(131, 0.5f), (141, 0.3f), (151, 0.15f), (161, 0.1f), (171, 0.1f)];

    /// The part of all losses that one of these from the start would have won, as measured in hard levels.
    static readonly (PrePlayBoosterType Type, double Helps)[] powerUps =
        [(PrePlayBoosterType.Color, 0.34), (PrePlayBoosterType.Area, 0.09), (PrePlayBoosterType.Line, 0.04)];

    /// The part of all losses that the moves would have won which very hard levels of the carnival give on top.
    const double ExtraMovesHelp = 0.17;

    /// And the part that the box wins which fires before the first move, and again in most levels.
    const double SkillHelps = 0.45;

    /// So many boosters do in a level nearly won what five more moves do.
    const int BoostersForMoves = 2;

    /// Who has so many things of a kind waits for no loss before a hard level, and uses one in any level when there are heaps.
    const int Plenty = 5, Heaps = 10;

    /// People can't know what five more moves would bring: so often they buy them in a level that needs more than that, and then so often again.
    const double Hope = 0.35, MoreHope = 0.5;

    /// Every so many levels one of the carnival.
    const int LevelsForCarnival = 3;

    /// One of them, in the shop for coins.
    const int CandyWheels = 5;

    int losses, carnivalLosses, levelsSinceCarnival, tries, freeTries, allTries, doubleTries, allWins, missionCount;
    DateTime levelSince = start;

    public int Wins { get; private set; }

    /// How often a won level counts for missions.
    public double MissionRate => (double)missionCount / Math.Max(1, allWins);

    /// In days.
    public double LongestLevel { get; private set; }
    public int VisitsWithoutLives { get; private set; }

    /// The part of all tries for which the player had power-ups that are free for a time.
    public double FreeStarts => (double)freeTries / Math.Max(1, tries);

    /// The part of all tries, also of those behind the last level, that count double by double time alone.
    public double DoubleStarts => (double)doubleTries / Math.Max(1, allTries);

    /// False without a life, and without the coins for one.
    bool PlayNextLevel()
    {
        if (!HasLevels) return false;
        var level = Record.level;
        var chosen = ChoosePowerUps(level, losses);
        if (!Start(Main, level, chosen) && !((TakeLetter(LevelFare.Life) || BuyLife()) && Start(Main, level, chosen)))
        {
            VisitsWithoutLives++;
            return false;
        }
        var isWon = Play(Main, level, losses, chosen);
        (losses, levelsSinceCarnival) = (isWon ? 0 : losses + 1, levelsSinceCarnival + 1);
        if (!isWon) return true;
        Wins++;
        LongestLevel = Math.Max(LongestLevel, (board.Now - levelSince).TotalDays);
        levelSince = board.Now;
        return true;
    }

    /// False when there is none, no ticket for it, or it is not its turn.
    bool PlayCarnival()
    {
        if (HasLevels && levelsSinceCarnival < LevelsForCarnival || !GrandCarnivalRules.IsGrandCarnivalPlaying(Player)) return false;
        if (Record.grandCarnivalPlayData!.GetCurrLevelData() is not { releaseLevel: var level }
            || LevelFare.Ticket.NotEnough(Record, board.Now.Ticks) && !TakeLetter(LevelFare.Ticket)) return false;
        var chosen = ChoosePowerUps(level, carnivalLosses);
        if (!Start(Carnival, level, chosen)) return false;
        levelsSinceCarnival = 0;
        var isWon = Play(Carnival, level, carnivalLosses, chosen);
        carnivalLosses = isWon ? 0 : carnivalLosses + 1;
        if (isWon) Claim("carnival", ProtocolID.ClearGrandCarnivalLevel, new Protocol_ClearGrandCarnivalLevel.RequestParam());
        return true;
    }

    /// A round, for who has no other levels. False without the arena, a life, or the coins for one.
    bool PlayArena()
    {
        if (HasLevels || AllStarArenaStandings.GetAllStarArenaStage(Player) != AllStarArenaStage.Running
            || Record.allStarArenaPlayData!.GetCurrLevelData() is not { releaseLevel: var level }) return false;
        var chosen = ChoosePowerUps(level, losses);
        if (!Start(Arena, level, chosen) && !((TakeLetter(LevelFare.Life) || BuyLife()) && Start(Arena, level, chosen))) return false;
        losses = Play(Arena, level, losses, chosen) ? 0 : losses + 1;
        Claim("arena", ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
        return true;
    }

    static TryDifficultySequenceData RulesOf(int level) => DataManager.I.GetTryDifficultySequenceData(LevelGroup.DEFAULT, level)!;

    // ---- one try

    static CurrencyType PriceOf(int category) => category == Main ? CurrencyType.Life : CurrencyType.Ticket;

    bool Start(int category, int level, PrePlayBoosterType[] chosen)
    {
        var isStarted = false;
        Take("levels", () => isStarted = Ask(ProtocolID.StartInGame, new Protocol_StartInGame.RequestParam
        {
            popupOpenTicks = board.Now.Ticks, levelCategoryID = category, consumeCurrencyType = PriceOf(category),
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level,
            consumePrePlayBoosterTypes = chosen, consumePrePlayBoosterCounts = [.. chosen.Select(static _ => 1)],
            timeBasedItemTypes = LevelStarts.ActiveItems(board.Now.Ticks),
        }));
        return isStarted;
    }

    /// Whether it was won, if need be with boosters or moves that coins buy.
    bool Play(int category, int level, int lost, PrePlayBoosterType[] chosen)
    {
        var (odds, rules) = (LevelOdds.All[level - 1], RulesOf(level));
        if (HasLevels) (tries, freeTries) = (tries + 1, freeTries + (chosen.Any(IsFree) ? 1 : 0));
        var isDoubled = category == Main && WinStreaks.GetCurrWinStreakData(Player, category) is { rewardRate: > 1 };
        (allTries, doubleTries) = (allTries + 1, doubleTries + (Player.IsHotTimeAppeared() && !isDoubled ? 1 : 0));
        var began = board.Now.Ticks;
        board.Now = board.Now.AddSeconds(odds.Moves * MoveSeconds);
        var lossChance = powerUps.Where(one => chosen.Contains(one.Type))
            .Aggregate(1 - odds.ChanceAfter(lost, isCareless), static (chance, one) => chance * (1 - one.Helps));
        if (DataManager.I.GetLevelCategoryAddMovesData(category, rules.targetTryCount, odds.Moves) is { addMoves: > 0 })
            lossChance *= 1 - ExtraMovesHelp;
        if (category == Carnival && Record.grandCarnivalPlayData!.GetCurrLevelData() is { skillID: not 0 }) lossChance *= 1 - SkillHelps;
        var isWon = World.Random.Value >= lossChance;
        var request = MakeEnd(category, level, began, isWon ? Draw(MovesLeft) : 0);
        if (!isWon && World.Random.Value < odds.Near)
            isWon = rules.infiniteBoosterIDs.Length > 0 || UseBoosters(request, BoostersForMoves, BoostersForMoves) || !rules.noContinue && BuyMoves();
        else if (!isWon && !rules.noContinue) isWon = BuyHope(odds.Near);
        if (isWon)
        {
            allWins++;
            (request.success, request.failType, request.remainingGoalCounts) = (true, InGameFailType.None, [0]);
            request.bonusCoin = Constants.successRewardCoinBase + (request.remainingMoveCount + PowerUpsLeft) * Constants.successRewardCoinPerPowerUp;
        }
        if (request.usedBoosterIDs is []) UseBoosters(request, 1, Heaps);
        var before = Record.paradeMissionCount;
        Claim("levels", ProtocolID.EndInGame, request);
        board.Now = board.Now.AddSeconds(PauseSeconds);
        missionCount += Math.Max(0, Record.paradeMissionCount - before);
        if (isWon && category == Main)
            Claim("levels", ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam());
        return isWon;
    }

    /// As a loss.
    Protocol_EndInGame.RequestParam MakeEnd(int category, int level, long began, int movesLeft)
    {
        var (rare, made) = (Pick(joined), Pick(wheels));
        return new()
        {
            levelCategoryID = category, consumedCurrencyType = PriceOf(category),
            isConsumed = !Record.IsActivatedTimeBasedItem(LevelFare.Of(PriceOf(category))!.Unlimited, board.Now.Ticks),
            applyContents = true, useWinningStreak = category == Main, beganTicks = began,
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level, failType = InGameFailType.NormalFail,
            remainingGoalCounts = [Pieces / 4], remainingMoveCount = movesLeft,
            usedBoosterIDs = [], usedBoosterCounts = [], usedBoosterFrees = [],
            destroyedElementIDs = [1, 2, 3, 4, Crate, .. rare],
            destroyedElementCounts = [Draw(Pieces), Draw(Pieces), Draw(Pieces), Draw(Pieces), Draw(Blockers), .. rare.Select(static _ => 1)],
            destroyedElementByPowerUpIDs = [101, 111], destroyedElementByPowerUpCounts = [Draw(Crackers / 3), Draw(1)],
            generatedPowerUpIDs = [101, 111, .. made], generatedPowerUpCounts = [Draw(Crackers), Draw(Bombs), .. made.Select(static _ => 1)],
        };
    }

    int[] Pick((int ID, float Chance)[] things) =>
        [.. things.Where(thing => World.Random.Value < thing.Chance).Select(static thing => thing.ID)];

    int Draw(int middle) => World.Random.Range(0, middle * 2 + 1);

    // ---- what helps

    /// One that waits in the inbox.
    bool TakeLetter(LevelFare fare) => fare.Inbox(Record) is [.., { addedTicks: var ticks }]
        && Ask(fare.InboxProtocol, new AConsumeSurplusProtocol.RequestParam { addedTicksList = [ticks] });

    bool BuyLife() => Pay("lives", 0, 0, ProtocolID.RefillHeart, new Protocol_RefillHeart.RequestParam { refillCount = 1 });

    bool BuyMoves(int bought = 0) => DataManager.I.FindContinueData(bought, 0) is { } offer
        && Pay("five more moves", offer.needCoin, PartForMoves, ProtocolID.ContinueInGame,
            new Protocol_ContinueInGame.RequestParam { continueCount = bought });

    /// The first five moves don't win; each further five may.
    bool BuyHope(double near)
    {
        for (var (bought, hope) = (0, Hope); World.Random.Value < hope && BuyMoves(bought); bought++, hope = MoreHope)
            if (bought > 0 && World.Random.Value < near) return true;
        return false;
    }

    /// Of the kind of which there are most, if there are at least so many.
    static bool UseBoosters(Protocol_EndInGame.RequestParam request, int count, int least)
    {
        var id = Enumerable.Range(1, 4).MaxBy(static id => Record.GetBoosterCount(id));
        if (Record.GetBoosterCount(id) < least) return false;
        (request.usedBoosterIDs, request.usedBoosterCounts, request.usedBoosterFrees) = ([id], [count], [false]);
        return true;
    }

    /// Those that are free for a time, and those of which there are many. After a loss one of each kind, and candy wheels that
    /// coins buy if need be.
    PrePlayBoosterType[] ChoosePowerUps(int level, int lost)
    {
        if (lost == 0)
        {
            var most = RulesOf(level).displayDifficultyType == DisplayDifficultyType.Normal ? Heaps : Plenty;
            return [.. powerUps.Select(static one => one.Type).Where(type => IsFree(type) || Record.GetPrePlayBoosterCount(type) >= most)];
        }
        if (Record.GetPrePlayBoosterCount(PrePlayBoosterType.Color) == 0 && !IsFree(PrePlayBoosterType.Color))
            Pay("candy wheels", DataManager.I.GetNonCashShopData(CandyWheels)!.price, PartForBoosters, ProtocolID.PurchaseNonCashShopItem,
                new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = CandyWheels });
        return [.. powerUps.Select(static one => one.Type).Where(type => IsFree(type) || Record.GetPrePlayBoosterCount(type) > 0)];
    }

    bool IsFree(PrePlayBoosterType type) => Record.IsActivatedTimeBasedItem(type.ToTimeBasedType(), board.Now.Ticks);
}
