using Fernwick;

namespace Balance;

/// One player's way through all levels: hearts, coins, and the time that it takes. Nothing is bought for money, and no presents are counted.
sealed class Journey
{
    // How people play: seconds for a move and for what lies between two levels.
    const int MoveSeconds = 4, PauseSeconds = 30;

    /// After so many losses, a player who is this near to a goal pays for more moves.
    const int PatientLosses = 1, Near = 4;

    static ConstData Constants => ConstDataManager.I.Data;

    double heartSince;
    int hearts;

    public int Tries { get; private set; }
    public int Earned { get; private set; }
    public int Spent { get; private set; }
    public int Coins { get; private set; }

    // In seconds.
    public double Time { get; private set; }
    public double Waited { get; private set; }
    public double LongestLevel { get; private set; }

    /// The middle player of each kind, and the longest stay of any at one level.
    public static void Print(IReadOnlyList<InGameLevelData_Editor> levels, int players)
    {
        Console.WriteLine($"{"player",-9} {"tries",6} {"days",5} {"waited",7} {"longest level",14} {"earned",7} {"spent",6}   in hours and coins");
        foreach (var (name, template) in HeadlessGame.Players.Where(static player => player.Name is "beginner" or "greedy"))
        {
            var all = PlayAll(levels, template, players);
            Console.WriteLine($"{name,-9} {Middle(static one => one.Tries),6} {Middle(static one => one.Time / 86400),5:F1} {Middle(static one => one.Waited / 3600),7:F1} {all.Max(static one => one.LongestLevel / 3600),14:F1} {Middle(static one => one.Earned),7} {Middle(static one => one.Spent),6}");
            double Middle(Func<Journey, double> of) => all.Select(of).Order().ElementAt(all.Length / 2);
        }
    }

    static Journey[] PlayAll(IReadOnlyList<InGameLevelData_Editor> levels, string player, int players) => HeadlessGame.PlayAll(player, players, (game, number) =>
    {
        var journey = new Journey();
        journey.Go(game, levels, (ulong)number);
        return journey;
    });

    void Go(HeadlessGame game, IReadOnlyList<InGameLevelData_Editor> levels, ulong seed)
    {
        (hearts, Coins) = (Constants.heartMax, Constants.initCoinCount);
        for (var i = 0; i < levels.Count; i++)
        {
            var start = Time;
            for (var losses = 0; !Try(game, levels[i], i + 1, losses, seed << 32 | (uint)Tries); losses++) { }
            LongestLevel = Math.Max(LongestLevel, Time - start);
        }
    }

    /// A win gives its heart back.
    bool Try(HeadlessGame game, InGameLevelData_Editor level, int number, int losses, ulong seed)
    {
        TakeHeart();
        Tries++;
        var result = game.Play(level, seed, Play.StartOf(number, losses));
        if (result.Result != ResultID.Clear && losses >= PatientLosses && game.Manager.GoalManager.GetRemainGoalTotal() <= Near) result = PlayOn(game, level, number, losses, seed) ?? result;
        Time += result.Moves * MoveSeconds + PauseSeconds;
        if (result.Result != ResultID.Clear) return false;
        hearts++;
        (Earned, Coins) = (Earned + result.Coins, Coins + result.Coins);
        return true;
    }

    /// The same game with the moves that coins buy.
    LevelResult? PlayOn(HeadlessGame game, InGameLevelData_Editor level, int number, int losses, ulong seed)
    {
        var offer = DataManager.I.GetDatas<ContinueData>(DataManager.Key.ContinueData)[0];
        if (Coins < offer.needCoin) return null;
        (Spent, Coins) = (Spent + offer.needCoin, Coins - offer.needCoin);
        var brief = level.briefData!.Clone();
        brief.moveCount += offer.moveCount;
        return game.Play(new() { briefData = brief, propertyData = level.propertyData, boardData = level.boardData, boardCover2Data = level.boardCover2Data, firstSpawnData = level.firstSpawnData }, seed, Play.StartOf(number, losses));
    }

    void BuyHearts(HeartRefillData offer)
    {
        (Spent, Coins) = (Spent + offer.price, Coins - offer.price);
        hearts += offer.refillCount;
    }

    /// Hearts come back with time. Who has none buys one, or waits for the next.
    void TakeHeart()
    {
        var refill = Constants.heartFillTimeMinute * 60.0;
        for (; hearts < Constants.heartMax && Time - heartSince >= refill; heartSince += refill) hearts++;
        if (hearts == 0 && DataManager.I.GetDatas<HeartRefillData>(DataManager.Key.HeartRefillData)[0] is var offer && Coins >= offer.price) BuyHearts(offer);
        else if (hearts == 0)
        {
            Waited += heartSince + refill - Time;
            Time = heartSince += refill;
            hearts++;
        }
        if (hearts == Constants.heartMax) heartSince = Time;
        hearts--;
    }
}
