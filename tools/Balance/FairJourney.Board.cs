using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    /// Seconds on the board in which everything takes twice as long, because it is new to the player.
    const double NewFor = 300;

    readonly List<int> landmarkDays = [];
    double boardSeconds;

    /// Minutes on the board until the first landmark.
    public double FirstLandmark { get; private set; }
    public int FullBoards { get; private set; }
    public int Rests => board.Rests;

    /// Days until each island was built for the first time.
    public List<double> IslandDays { get; } = [];

    /// For each island that was built for the first time: the part of its energy that was spent, and its buildings, before the first stall was fully
    /// grown.
    public List<(double Energy, int Buildings)> Growth { get; } = [];

    int spent, spentUntilGrown, builtUntilGrown;

    public int BuiltAgain { get; private set; }

    /// Longest time without a new landmark, in days.
    public int LongestWait =>
        landmarkDays.Prepend(0).Zip(landmarkDays, static (before, day) => day - before).DefaultIfEmpty(coins.Count).Max();

    /// Days from one landmark to the next once all levels are won, and bring no more energy; 0 if that never happened.
    public double LateLandmarkDays =>
        !HasWonAll || landmarkDays.FindAll(day => day >= DaysWithLevels) is not { Count: > 0 } late
            ? 0 : (double)(late[^1] - DaysWithLevels) / late.Count;

    public int IslandCount { get; }
    bool HasAllIslands => IslandDays.Count == IslandCount;

    /// True if the island is finished and the next one opens at a later level.
    bool IsBuilt => !HasAllIslands && Episodes.CheckComplete(board.MergeData)
        && !(DataManager.I.GetEpisodeData(board.MergeData.currentEpisodeID + 1)?.releaseLevel <= board.Record.level);

    /// Plays on the board while there is energy, or coins for more. Returns how long that took.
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

    /// Buys a place in the bag.
    void BuyPlace()
    {
        var bag = Record.mergeData.mergeElementInventoryData;
        if (bag.GetListCount() < Constants.mergeElementInventorySizeMax)
            Pay("places in the bag", Protocol_MergeSystem_AddElementInventorySlot.GetPrice(bag), PartForPlaces,
                ProtocolID.MergeSystem_AddElementInventorySlot, new Protocol_MergeSystem_AddElementInventorySlot.RequestParam());
    }

    /// Does one thing on the board. Returns false if only energy would help.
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

    /// Returns the seconds that people need. Stalls and things are held, not tapped: a fully grown stall merges by itself, and so does any other
    /// while there is plenty of energy.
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
