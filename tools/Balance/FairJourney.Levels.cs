using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    const int Main = LevelCategory.Main, Carnival = LevelCategory.GrandCarnival, Arena = LevelCategory.AllStarArena;

    /// <summary>ID of a crate, which stands for all blockers.</summary>
    const int Crate = 10001;

    // Seconds that people need for a move, and between two levels.
    const double MoveSeconds = 3.4, PauseSeconds = 30;

    // Averages of a won level, as measured: pieces of each colour, blockers, crackers and star bombs made, and the moves and power-ups that are left.
    const int Pieces = 27, Blockers = 20, Crackers = 7, Bombs = 2, MovesLeft = 6, PowerUpsLeft = 3;

    /// <summary>Chances of rare things in a level: `_wheels`, a candy wheel of each colour, and `_joined`, two joined power-ups. These chances are
    /// for players who have a reason to join power-ups.</summary>
    static readonly (int ID, float Chance)[] _wheels = [(121, 0.12f), (122, 0.12f), (123, 0.12f), (124, 0.12f), (125, 0.12f)];
    static readonly (int ID, float Chance)[] _joined = [(131, 0.5f), (141, 0.3f), (151, 0.15f), (161, 0.1f), (171, 0.1f)];

    /// <summary>`Helps`: part of all lost tries that this power-up would have won, as measured in hard levels.</summary>
    static readonly (PrePlayBoosterType Type, double Helps)[] _powerUps =
        [(PrePlayBoosterType.Color, 0.34), (PrePlayBoosterType.Area, 0.09), (PrePlayBoosterType.Line, 0.04)];

    /// <summary>Part of all lost tries that would have been won by the additional moves of the carnival's very hard levels.</summary>
    const double ExtraMovesHelp = 0.17;

    /// <summary>Part of all lost tries that would have been won by the skill, which fires before the first move and mostly once more.</summary>
    const double SkillHelps = 0.45;

    /// <summary>Number of boosters that help as much as five more moves in a level that is nearly won.</summary>
    const int BoostersForMoves = 2;

    /// <summary>Number of power-ups of a kind that the player must own to use one for a first try:
    /// `Plenty` in hard levels, `Heaps` in all others.</summary>
    const int Plenty = 5, Heaps = 10;

    /// <summary>`Hope`: chance that a player buys five more moves although these won't be enough.
    /// `MoreHope`: chance that the player then buys five more, and so on.</summary>
    const double Hope = 0.35, MoreHope = 0.5;

    /// <summary>Main levels between two levels of the carnival.</summary>
    const int LevelsForCarnival = 3;

    /// <summary>ID of the shop's offer of one candy wheel for coins.</summary>
    const int CandyWheels = 5;

    int _losses, _carnivalLosses, _levelsSinceCarnival, _tries, _freeTries, _allTries, _doubleTries, _allWins, _missionCount, _lostTries, _lostLives;
    DateTime _levelSince = _start;

    /// <summary>True if the running level has cost a life or ticket.</summary>
    bool _isPaid;

    public int Wins { get; private set; }

    /// <summary>Average factor by which won levels count for missions. Hard levels and winning streaks raise it.</summary>
    public double MissionRate => (double)_missionCount / Math.Max(1, _allWins);

    /// <summary>Longest time that the player needed for a level, in days.</summary>
    public double LongestLevel { get; private set; }
    public int VisitsWithoutLives { get; private set; }

    /// <summary>Part of all lost tries at main levels that cost a life.</summary>
    public double LossesWithPrice => (double)_lostLives / Math.Max(1, _lostTries);

    /// <summary>Part of all tries that began with a power-up which was free for a time.</summary>
    public double FreeStarts => (double)_freeTries / Math.Max(1, _tries);

    /// <summary>Part of all tries that count double because of double time alone, without a winning streak.
    /// Includes tries after the last main level.</summary>
    public double DoubleStarts => (double)_doubleTries / Math.Max(1, _allTries);

    /// <summary>Plays the next main level. Returns false if the player has no life, and no coins to buy one.</summary>
    bool PlayNextLevel()
    {
        if (!HasLevels) return false;
        var level = Record.level;
        var chosen = ChoosePowerUps(level, _losses);
        if (!Start(Main, level, chosen) && !((TakeLetter(LevelFare.Life) || BuyLife()) && Start(Main, level, chosen)))
        {
            VisitsWithoutLives++;
            return false;
        }
        var isWon = Play(Main, level, _losses, chosen);
        (_losses, _levelsSinceCarnival) = (isWon ? 0 : _losses + 1, _levelsSinceCarnival + 1);
        if (!isWon) return true;
        Wins++;
        LongestLevel = Math.Max(LongestLevel, (_board.Now - _levelSince).TotalDays);
        _levelSince = _board.Now;
        return true;
    }

    /// <summary>Plays a level of the carnival. Returns false if there is none, if there is no ticket,
    /// or if too few main levels were played since the last one.</summary>
    bool PlayCarnival()
    {
        if (HasLevels && _levelsSinceCarnival < LevelsForCarnival || !GrandCarnivalRules.IsGrandCarnivalPlaying(Player)) return false;
        if (Record.grandCarnivalPlayData!.GetCurrLevelData() is not { releaseLevel: var level }
            || LevelFare.Ticket.NotEnough(Record, _board.Now.Ticks) && !TakeLetter(LevelFare.Ticket)) return false;
        var chosen = ChoosePowerUps(level, _carnivalLosses);
        if (!Start(Carnival, level, chosen)) return false;
        _levelsSinceCarnival = 0;
        var isWon = Play(Carnival, level, _carnivalLosses, chosen);
        _carnivalLosses = isWon ? 0 : _carnivalLosses + 1;
        if (isWon) Claim("carnival", ProtocolID.ClearGrandCarnivalLevel, new Protocol_ClearGrandCarnivalLevel.RequestParam());
        return true;
    }

    /// <summary>Plays a round of the arena once all main levels are won.
    /// Returns false if no arena runs, or if there is no life, and no coins to buy one.</summary>
    bool PlayArena()
    {
        if (HasLevels || AllStarArenaStandings.GetAllStarArenaStage(Player) != AllStarArenaStage.Running
            || Record.allStarArenaPlayData!.GetCurrLevelData() is not { releaseLevel: var level }) return false;
        var chosen = ChoosePowerUps(level, _losses);
        if (!Start(Arena, level, chosen) && !((TakeLetter(LevelFare.Life) || BuyLife()) && Start(Arena, level, chosen))) return false;
        _losses = Play(Arena, level, _losses, chosen) ? 0 : _losses + 1;
        Claim("arena", ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
        return true;
    }

    static TryDifficultySequenceData RulesOf(int level) => DataManager.I.GetTryDifficultySequenceData(LevelGroup.Default, level)!;

    // ---- one try

    static CurrencyType PriceOf(int category) => DataManager.I.GetLevelCategoryData(category)!.consumeCurrencyType;

    bool Start(int category, int level, PrePlayBoosterType[] chosen)
    {
        var isStarted = false;
        _isPaid = !Record.IsActivatedTimeBasedItem(LevelFare.Of(PriceOf(category))!.Unlimited, _board.Now.Ticks);
        Take("levels", () => isStarted = Ask(ProtocolID.StartInGame, new Protocol_StartInGame.RequestParam
        {
            popupOpenTicks = _board.Now.Ticks, levelCategoryID = category, consumeCurrencyType = PriceOf(category),
            releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level,
            consumePrePlayBoosterTypes = chosen, consumePrePlayBoosterCounts = [.. chosen.Select(static _ => 1)],
            timeBasedItemTypes = LevelStarts.ActiveItems(_board.Now.Ticks),
        }));
        return isStarted;
    }

    /// <summary>Plays a try. Returns true if the try was won, also with the help of boosters or bought moves.</summary>
    bool Play(int category, int level, int lost, PrePlayBoosterType[] chosen)
    {
        var (odds, rules) = (LevelOdds.All[level - 1], RulesOf(level));
        if (HasLevels) (_tries, _freeTries) = (_tries + 1, _freeTries + (chosen.Any(IsFree) ? 1 : 0));
        var isDoubled = category == Main && WinStreaks.GetCurrWinStreakData(Player, category) is { rewardRate: > 1 };
        (_allTries, _doubleTries) = (_allTries + 1, _doubleTries + (Player.IsHotTimeAppeared() && !isDoubled ? 1 : 0));
        var began = _board.Now.Ticks;
        _board.Now = _board.Now.AddSeconds(odds.Moves * MoveSeconds);
        var lossChance = _powerUps.Where(one => chosen.Contains(one.Type))
            .Aggregate(1 - odds.ChanceAfter(lost, _isCareless), static (chance, one) => chance * (1 - one.Helps));
        if (DataManager.I.GetLevelCategoryAddMovesData(category, rules.targetTryCount, odds.Moves) is { addMoves: > 0 })
            lossChance *= 1 - ExtraMovesHelp;
        if (category == Carnival && Record.grandCarnivalPlayData!.GetCurrLevelData() is { skillID: not 0 }) lossChance *= 1 - SkillHelps;
        var isWon = World.Random.Value >= lossChance;
        var request = MakeEnd(category, level, began, isWon ? Draw(MovesLeft) : 0);
        if (!isWon && World.Random.Value < odds.Near)
            isWon = rules.infiniteBoosterIDs.Length > 0 || UseBoosters(request, BoostersForMoves, BoostersForMoves)
                || !rules.noContinue && BuyMoves();
        else if (!isWon && !rules.noContinue) isWon = BuyHope(odds.Near);
        if (isWon)
        {
            _allWins++;
            (request.success, request.failType, request.remainingGoalCounts) = (true, InGameFailType.None, [0]);
            request.bonusCoin = Constants.successRewardCoinBase + (request.remainingMoveCount + PowerUpsLeft) * Constants.successRewardCoinPerPowerUp;
        }
        if (request.usedBoosterIDs is []) UseBoosters(request, 1, Heaps);
        if (!isWon && category == Main) (_lostTries, _lostLives) = (_lostTries + 1, _lostLives + (request.isConsumed ? 1 : 0));
        var before = Record.paradeMissionCount;
        Claim("levels", ProtocolID.EndInGame, request);
        _board.Now = _board.Now.AddSeconds(PauseSeconds);
        _missionCount += Math.Max(0, Record.paradeMissionCount - before);
        if (isWon && category == Main)
            Claim("levels", ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam());
        return isWon;
    }

    /// <summary>Returns the result of a lost try.</summary>
    Protocol_EndInGame.RequestParam MakeEnd(int category, int level, long began, int movesLeft)
    {
        var (rare, made) = (Pick(_joined), Pick(_wheels));
        return new()
        {
            levelCategoryID = category, consumedCurrencyType = PriceOf(category), isConsumed = _isPaid,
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

    // ---- help for a try

    /// <summary>Takes a life or ticket from the inbox. Returns false if there is none.</summary>
    bool TakeLetter(LevelFare fare) => fare.Inbox(Record) is [.., { addedTicks: var ticks }]
        && Ask(fare.InboxProtocol, new AConsumeSurplusProtocol.RequestParam { addedTicksList = [ticks] });

    bool BuyLife() => Pay("lives", 0, 0, ProtocolID.RefillHeart, new Protocol_RefillHeart.RequestParam { refillCount = 1 });

    bool BuyMoves(int bought = 0) => DataManager.I.FindContinueData(bought, 0) is { } offer
        && Pay("five more moves", offer.needCoin, FactorForMoves, ProtocolID.ContinueInGame,
            new Protocol_ContinueInGame.RequestParam { continueCount = bought });

    /// <summary>Buys five more moves, which won't be enough, and perhaps further moves.
    /// Returns true if the further moves have won the level.</summary>
    bool BuyHope(double near)
    {
        for (var (bought, hope) = (0, Hope); World.Random.Value < hope && BuyMoves(bought); bought++, hope = MoreHope)
            if (bought > 0 && World.Random.Value < near) return true;
        return false;
    }

    /// <summary>Uses boosters of the kind that the player has most of. Returns false if the player has fewer than `least`.</summary>
    static bool UseBoosters(Protocol_EndInGame.RequestParam request, int count, int least)
    {
        var id = Enumerable.Range(1, 4).MaxBy(static id => Record.GetBoosterCount(id));
        if (Record.GetBoosterCount(id) < least) return false;
        (request.usedBoosterIDs, request.usedBoosterCounts, request.usedBoosterFrees) = ([id], [count], [false]);
        return true;
    }

    /// <summary>Returns the power-ups for a try. For a first try: those that are free for a time, and those that the player has many of. After a
    /// loss: one of each kind that the player has; a missing candy wheel is bought.</summary>
    PrePlayBoosterType[] ChoosePowerUps(int level, int lost)
    {
        if (lost == 0)
        {
            var most = RulesOf(level).displayDifficultyType == DisplayDifficultyType.Normal ? Heaps : Plenty;
            return [.. _powerUps.Select(static one => one.Type).Where(type => IsFree(type) || Record.GetPrePlayBoosterCount(type) >= most)];
        }
        if (Record.GetPrePlayBoosterCount(PrePlayBoosterType.Color) == 0 && !IsFree(PrePlayBoosterType.Color))
            Pay("candy wheels", DataManager.I.GetNonCashShopData(CandyWheels)!.price, FactorForBoosters, ProtocolID.PurchaseNonCashShopItem,
                new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = CandyWheels });
        return [.. _powerUps.Select(static one => one.Type).Where(type => IsFree(type) || Record.GetPrePlayBoosterCount(type) > 0)];
    }

    bool IsFree(PrePlayBoosterType type) => Record.IsActivatedTimeBasedItem(type.ToTimeBasedType(), _board.Now.Ticks);
}
