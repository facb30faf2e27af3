using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    // How people play: seconds for a level's move and for what lies between two levels.
    const double MoveSeconds = 3.4, PauseSeconds = 30;

    // What a won level leaves behind, as measured: pieces of each colour, crackers and star bombs made, then moves and power-ups that are left.
    const int Pieces = 27, Crackers = 7, Bombs = 2, MovesLeft = 6, PowerUpsLeft = 3;

    /// The part of all losses that one more of these from the start would have won, as measured in hard levels.
    static readonly (PrePlayBoosterType Type, double Helps)[] powerUps = [(PrePlayBoosterType.Color, 0.34), (PrePlayBoosterType.Area, 0.09), (PrePlayBoosterType.Line, 0.04)];

    /// So many boosters do in a level nearly won what five more moves do.
    const int BoostersForMoves = 2;

    /// Every so many levels one of the carnival.
    const int LevelsForCarnival = 3;

    /// Three of them, in the shop for coins.
    const int CandyWheels = 5;

    /// Rare things, and how often: a candy wheel of each colour, then two power-ups joined, by somebody who has a reason to.
    static readonly (int ID, float Chance)[] wheels = [(121, 0.12f), (122, 0.12f), (123, 0.12f), (124, 0.12f), (125, 0.12f)];
    static readonly (int ID, float Chance)[] joined = [(131, 0.5f), (141, 0.3f), (151, 0.15f), (161, 0.1f), (171, 0.1f)];

    int losses, carnivalLosses, levelsSinceCarnival;
    DateTime levelSince = start;

    public int Wins { get; private set; }

    /// In days.
    public double LongestLevel { get; private set; }
    public int VisitsWithoutHearts { get; private set; }

    /// False without a heart, and without the coins for one.
    bool PlayNextLevel()
    {
        if (!HasLevels) return false;
        var (level, chosen) = (Record.level, ChoosePowerUps());
        if (!Start(Common.LEVELCATEGORYID_MAIN, CurrencyType.Life, level, chosen)
            && !(Pay("hearts", 0, 0, ProtocolID.RefillHeart, new Protocol_RefillHeart.RequestParam { refillCount = 1 }) && Start(Common.LEVELCATEGORYID_MAIN, CurrencyType.Life, level, chosen)))
        {
            VisitsWithoutHearts++;
            return false;
        }
        var isWon = Play(Common.LEVELCATEGORYID_MAIN, level, losses, chosen);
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
        if (HasLevels && levelsSinceCarnival < LevelsForCarnival || !NetworkLogic.IsGrandCarnivalPlaying(Global.ServerUserInfo!)) return false;
        if (Record.grandCarnivalPlayData!.GetCurrLevelData() is not { releaseLevel: var level } || !Start(Common.LEVELCATEGORYID_GRANDCARNIVAL, CurrencyType.Ticket, level, [])) return false;
        levelsSinceCarnival = 0;
        var isWon = Play(Common.LEVELCATEGORYID_GRANDCARNIVAL, level, carnivalLosses, []);
        carnivalLosses = isWon ? 0 : carnivalLosses + 1;
        if (isWon) Take("carnival", () => Ask(ProtocolID.ClearGrandCarnivalLevel, new Protocol_ClearGrandCarnivalLevel.RequestParam()));
        return true;
    }

    /// One of each kind, and candy wheels bought if need be.
    PrePlayBoosterType[] ChoosePowerUps()
    {
        if (losses == 0) return [];
        if (Record.GetPrePlayBoosterCount(PrePlayBoosterType.Color) == 0)
            Pay("candy wheels for coins", DataManager.I.GetNonCashShopData(CandyWheels)!.price, PartForBoosters, ProtocolID.PurchaseNonCashShopItem, new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = CandyWheels });
        return [.. powerUps.Select(static one => one.Type).Where(static type => Record.GetPrePlayBoosterCount(type) > 0)];
    }

    bool Start(int category, CurrencyType price, int level, PrePlayBoosterType[] chosen)
    {
        var isStarted = false;
        Take("levels", () => isStarted = Ask(ProtocolID.StartInGame, new Protocol_StartInGame.RequestParam
        {
            popupOpenTimeTicks = board.Now.Ticks, levelCategoryID = category, consumeCurrencyType = price,
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level,
            consumePrePlayBoosterTypes = chosen, consumePrePlayBoosterCounts = [.. chosen.Select(static _ => 1)],
        }));
        return isStarted;
    }

    /// Whether it was won, if need be with boosters or moves that coins buy.
    bool Play(int category, int level, int lost, PrePlayBoosterType[] chosen)
    {
        var odds = LevelOdds.All[level - 1];
        board.Now = board.Now.AddSeconds(odds.Moves * MoveSeconds + PauseSeconds);
        var lossChance = powerUps.Where(one => chosen.Contains(one.Type)).Aggregate(1 - odds.ChanceAfter(lost, isCareless), static (chance, one) => chance * (1 - one.Helps));
        var isWon = World.Random.Value >= lossChance;
        var request = MakeEnd(category, level, isWon ? Draw(MovesLeft) : 0);
        if (!isWon && World.Random.Value < odds.Near) isWon = UseBoosters(request) || BuyMoves();
        if (isWon) (request.success, request.failType, request.remainingGoalCounts, request.bonusGold) = (true, InGameFailType.None, [0], CoinsFor(request.remainingMoveCount));
        Take("levels", () => Ask(ProtocolID.EndInGame, request));
        if (isWon && category == Common.LEVELCATEGORYID_MAIN)
            Take("levels", () => Ask(ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam()));
        return isWon;
    }

    static int CoinsFor(int movesLeft) => Constants.successRewardCoinBase + (movesLeft + PowerUpsLeft) * Constants.successRewardCoinPerPowerUp;

    static bool UseBoosters(Protocol_EndInGame.RequestParam request)
    {
        if (Enumerable.Range(1, 4).FirstOrDefault(static id => Record.GetBoosterCount(id) >= BoostersForMoves) is not (> 0 and var id)) return false;
        (request.usedBoosterIDs, request.usedBoosterCounts, request.usedBoosterFrees) = ([id], [BoostersForMoves], [false]);
        return true;
    }

    bool BuyMoves() => Pay("five more moves", DataManager.I.FindContinueData(0, 0)!.needCoin, PartForMoves, ProtocolID.ContinueInGame, new Protocol_ContinueLevel.RequestParam());

    /// As a loss; only the pieces and power-ups count.
    Protocol_EndInGame.RequestParam MakeEnd(int category, int level, int movesLeft)
    {
        var (rare, made) = (Pick(joined), Pick(wheels));
        return new()
        {
            levelCategoryID = category, consumedCurrencyType = category == Common.LEVELCATEGORYID_MAIN ? CurrencyType.Life : CurrencyType.Ticket, isConsumed = true,
            applyContents = true, useWinningStreak = category == Common.LEVELCATEGORYID_MAIN, releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level,
            failType = InGameFailType.NormalFail, goalIDs = [1], startGoalCounts = [Pieces], remainingGoalCounts = [Pieces / 4], remainingMoveCount = movesLeft,
            usedBoosterIDs = [], usedBoosterCounts = [], usedBoosterFrees = [],
            destroyedElementIDs = [1, 2, 3, 4, .. rare], destroyedElementCounts = [Draw(Pieces), Draw(Pieces), Draw(Pieces), Draw(Pieces), .. rare.Select(static _ => 1)],
            destroyedElementByPowerUpIDs = [101, 111], destroyedElementByPowerUpCounts = [Draw(Crackers / 3), Draw(1)],
            generatedPowerUpIDs = [101, 111, .. made], generatedPowerUpCounts = [Draw(Crackers), Draw(Bombs), .. made.Select(static _ => 1)],
        };
    }

    int[] Pick((int ID, float Chance)[] things) => [.. things.Where(thing => World.Random.Value < thing.Chance).Select(static thing => thing.ID)];
    int Draw(int middle) => World.Random.Range(0, middle * 2 + 1);
}
