using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    /// What is new takes twice as long, for so many seconds.
    const double NewFor = 300;

    readonly List<int> landmarkDays = [];
    double boardSeconds;

    /// Minutes on the board until it stood.
    public double FirstLandmark { get; private set; }
    public int FullBoards { get; private set; }
    public int Rests => board.Rests;

    /// Days until each island was built for the first time.
    public List<double> IslandDays { get; } = [];

    /// Of each island that was built for the first time: the part of its energy, and the buildings, before its first stall was fully grown.
    public List<(double Energy, int Buildings)> Growth { get; } = [];

    int spent, spentUntilGrown, builtUntilGrown;

    public int BuiltAgain { get; private set; }

    /// The longest time without a new landmark.
    public int LongestWait =>
        landmarkDays.Prepend(0).Zip(landmarkDays, static (before, day) => day - before).DefaultIfEmpty(coins.Count).Max();

    /// From one landmark to the next, without levels that bring energy. 0 when they were never all won.
    public double LateLandmarkDays =>
        !HasWonAll || landmarkDays.FindAll(day => day >= DaysWithLevels) is not { Count: > 0 } late
            ? 0 : (double)(late[^1] - DaysWithLevels) / late.Count;

    public int IslandCount { get; }
    bool HasAllIslands => IslandDays.Count == IslandCount;

    /// The next island opens at a later level.
    bool IsBuilt => !HasAllIslands && Episodes.CheckComplete(board.MergeData)
        && !(DataManager.I.GetEpisodeData(board.MergeData.currentEpisodeID + 1)?.releaseLevel <= board.Record.level);

    /// As long as there is energy, or coins for more. Answers how long that was.
    TimeSpan PlayBoard(TimeSpan most)
    {
        var (from, end) = (board.Now, board.Now + most);
        if (!Record.IsOpenContents(ContentsOpenType.Merge)) return default;
        do
        {
            Change(record =>
            {
                board.Record = record;
                while (board.Now < end && !IsBuilt && PlayBoard()) { }
                SolvePuzzles();
            });
        }
        while (board.Now < end && !IsBuilt && Record.GetEnergy() == 0 && BuyEnergy());
        BuyPlace();
        return board.Now - from;
    }

    bool BuyEnergy()
    {
        var (count, last) = (Record.purchaseCountOfEnergy, Record.lastPurchasedEnergyTicks);
        return Pay("energy for coins", MergeRules.GetEnergyPurchaseCoinCost(count, last, board.Now, out _), PartForEnergy,
            ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
    }

    /// In the bag.
    void BuyPlace()
    {
        var bag = Record.mergeData.mergeElementInventoryData;
        if (bag.GetListCount() < Constants.mergeElementInventorySizeMax)
            Pay("places in the bag", Protocol_MergeSystem_AddElementInventorySlot.GetPrice(bag), PartForPlaces,
                ProtocolID.MergeSystem_AddElementInventorySlot, new Protocol_MergeSystem_AddElementInventorySlot.RequestParam());
    }

    /// One touch. False when only energy helps.
    bool PlayBoard()
    {
        var (before, landmarks) = (Purse.Of(board.Record), CountLandmarks());
        var deed = board.Play();
        if (deed == MergeDeed.Nothing) return false;
        Note("merge board", Purse.Of(board.Record) - before);
        var seconds = SecondsFor(deed) * (boardSeconds < NewFor ? 2 : 1);
        boardSeconds += seconds;
        board.Now = board.Now.AddSeconds(seconds);
        if (deed is MergeDeed.Store or MergeDeed.Dispose) FullBoards++;
        if (deed == MergeDeed.Spawn) spent++;
        if (spentUntilGrown == 0 && board.MergeData.spawnerUserDataList.Exists(IsGrown))
            (spentUntilGrown, builtUntilGrown) = (spent, landmarks);
        if (CountLandmarks() <= landmarks) return true;
        if (FirstLandmark == 0) FirstLandmark = boardSeconds / 60;
        landmarkDays.Add((board.Now - start).Days);
        if (!Episodes.CheckComplete(board.MergeData)) return true;
        if (HasAllIslands) BuiltAgain++;
        else
        {
            IslandDays.Add((board.Now - start).TotalDays);
            Growth.Add(((double)spentUntilGrown / spent, builtUntilGrown));
        }
        spent = spentUntilGrown = 0;
        return true;
    }

    bool IsGrown(MergeSpawnerUserData stall) => Global.MergeHost.MergeChains.IsFullyGrown(board.MergeData, stall);

    /// Stalls and things are held, not tapped. One that is fully grown merges by itself, and so does any with plenty of energy.
    double SecondsFor(MergeDeed deed) => deed switch
    {
        MergeDeed.Spawn or MergeDeed.Merge when board.LastSpawner is { } stall && (board.Record.HasPlentyOfEnergy || IsGrown(stall)) => 0.17,
        MergeDeed.Spawn => 0.25,
        MergeDeed.Take => 1.2,
        MergeDeed.Merge => 0.4,
        MergeDeed.Feed => 1.5,
        MergeDeed.Sail => 15,
        _ => 2,
    };

    int CountLandmarks() => board.MergeData.mergeBaseElementDataList.Count(static element => MergeIDs.IsLandmark(element.ID));

    /// Puts each piece into its place.
    void SolvePuzzles()
    {
        var before = Purse.Of(board.Record);
        foreach (var puzzle in board.Record.episodePuzzleDataList)
        {
            while (puzzle.PuzzlePieceIndexListInCell is var cells
                && Enumerable.Range(0, cells.Count).FirstOrDefault(cell => cells[cell] >= 0 && cells[cell] != cell, -1) is >= 0 and var wrong)
                PuzzleRules.MovePuzzlePiece(board.Record, puzzle.episodeID, wrong, cells[wrong]);
            PuzzleRules.PayForPiecesInPlace(board.Record, puzzle.episodeID);
        }
        Note("puzzles", Purse.Of(board.Record) - before);
    }
}
