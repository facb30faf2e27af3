using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    /// <summary>First seconds on the board, in which every action takes twice as long, because the board is new to the player.</summary>
    const double NewFor = 300;

    readonly List<int> _landmarkDays = [];
    double _boardSeconds;

    /// <summary>Minutes on the board until the first landmark.</summary>
    public double FirstLandmark { get; private set; }
    public int FullBoards { get; private set; }
    public int Rests => _board.Rests;

    /// <summary>Days until each island was built for the first time.</summary>
    public List<double> IslandDays { get; } = [];

    /// <summary>Progress of each new island at the moment when its first spawner was fully grown. `Energy`: part of the island's energy that was
    /// spent by then. `Buildings`: buildings that were finished.</summary>
    public List<(double Energy, int Buildings)> Growth { get; } = [];

    int _spent, _spentUntilGrown, _builtUntilGrown;

    public int BuiltAgain { get; private set; }

    /// <summary>Longest time without a new landmark, in days.</summary>
    public int LongestWait =>
        _landmarkDays.Prepend(0).Zip(_landmarkDays, static (before, day) => day - before).DefaultIfEmpty(_coins.Count).Max();

    /// <summary>Average days between two landmarks once all levels are won and bring no more energy; 0 without such landmarks.</summary>
    public double LateLandmarkDays =>
        !HasWonAll || _landmarkDays.FindAll(day => day >= DaysWithLevels) is not { Count: > 0 } late
            ? 0 : (double)(late[^1] - DaysWithLevels) / late.Count;

    public int IslandCount { get; }
    bool HasAllIslands => IslandDays.Count == IslandCount;

    /// <summary>True if the island is finished, and the player must win levels before the next one opens.</summary>
    bool IsBuilt => !HasAllIslands && Episodes.CheckComplete(_board.MergeData)
        && !(DataManager.I.GetEpisodeData(_board.MergeData.currentEpisodeID + 1)?.releaseLevel <= _board.Record.level);

    /// <summary>Plays on the board while there is energy, or coins to buy energy. Returns the time that was played.</summary>
    TimeSpan PlayBoard(TimeSpan most)
    {
        var (from, end) = (_board.Now, _board.Now + most);
        if (!Record.IsOpenContents(ContentsOpenType.Merge)) return default;
        do
        {
            Change(record =>
            {
                _board.Record = record;
                while (_board.Now < end && !IsBuilt && PlayBoard()) { }
                SolvePuzzles();
            });
        }
        while (_board.Now < end && !IsBuilt && Record.GetEnergy() == 0 && BuyEnergy());
        BuyPlace();
        return _board.Now - from;
    }

    bool BuyEnergy()
    {
        var (count, last) = (Record.purchaseCountOfEnergy, Record.lastPurchasedEnergyTicks);
        return Pay("energy for coins", MergeRules.GetEnergyPurchaseCoinCost(count, last, _board.Now, out _), FactorForEnergy,
            ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam());
    }

    /// <summary>Buys a place in the bag.</summary>
    void BuyPlace()
    {
        var bag = Record.mergeData.mergeElementInventoryData;
        if (bag.GetListCount() < Constants.mergeElementInventorySizeMax)
            Pay("places in the satchel", Protocol_MergeSystem_AddElementInventorySlot.GetPrice(bag), FactorForPlaces,
                ProtocolID.MergeSystem_AddElementInventorySlot, new Protocol_MergeSystem_AddElementInventorySlot.RequestParam());
    }

    /// <summary>Takes one step on the board. Returns false if only more energy would help.</summary>
    bool PlayBoard()
    {
        var (before, landmarks) = (Purse.Of(_board.Record), CountLandmarks());
        var deed = _board.Play();
        if (deed == MergeDeed.Nothing) return false;
        Note("merge board", Purse.Of(_board.Record) - before);
        var seconds = SecondsFor(deed) * (_boardSeconds < NewFor ? 2 : 1);
        _boardSeconds += seconds;
        _board.Now = _board.Now.AddSeconds(seconds);
        if (deed is MergeDeed.Store or MergeDeed.Dispose) FullBoards++;
        if (deed == MergeDeed.Spawn) _spent++;
        if (_spentUntilGrown == 0 && _board.MergeData.spawnerUserDataList.Exists(IsGrown))
            (_spentUntilGrown, _builtUntilGrown) = (_spent, landmarks);
        if (CountLandmarks() <= landmarks) return true;
        if (FirstLandmark == 0) FirstLandmark = _boardSeconds / 60;
        _landmarkDays.Add((_board.Now - _start).Days);
        if (!Episodes.CheckComplete(_board.MergeData)) return true;
        if (HasAllIslands) BuiltAgain++;
        else
        {
            IslandDays.Add((_board.Now - _start).TotalDays);
            Growth.Add(((double)_spentUntilGrown / _spent, _builtUntilGrown));
        }
        _spent = _spentUntilGrown = 0;
        return true;
    }

    bool IsGrown(MergeSpawnerUserData stall) => Global.MergeHost.MergeChains.IsFullyGrown(_board.MergeData, stall);

    /// <summary>Returns the seconds that a person needs for this action. People hold a spawner instead of tapping it. A fully grown spawner then also
    /// merges its elements by itself, as every spawner does while there is plenty of energy.</summary>
    double SecondsFor(MergeDeed deed) => deed switch
    {
        MergeDeed.Spawn or MergeDeed.Merge when _board.LastSpawner is { } stall && (_board.Record.HasPlentyOfEnergy || IsGrown(stall)) => 0.17,
        MergeDeed.Spawn => 0.25,
        MergeDeed.Take => 1.2,
        MergeDeed.Merge => 0.4,
        MergeDeed.Feed => 1.5,
        MergeDeed.Sail => 15,
        _ => 2,
    };

    int CountLandmarks() => _board.MergeData.mergeBaseElementDataList.Count(static element => MergeIDs.IsLandmark(element.ID));

    /// <summary>Puts each piece of the puzzles into its place.</summary>
    void SolvePuzzles()
    {
        var before = Purse.Of(_board.Record);
        foreach (var puzzle in _board.Record.episodePuzzleDataList)
        {
            while (puzzle.PuzzlePieceIndexListInCell is var cells
                && Enumerable.Range(0, cells.Count).FirstOrDefault(cell => cells[cell] >= 0 && cells[cell] != cell, -1) is >= 0 and var wrong)
                PuzzleRules.MovePuzzlePiece(_board.Record, puzzle.episodeID, wrong, cells[wrong]);
            PuzzleRules.PayForPiecesInPlace(_board.Record, puzzle.episodeID);
        }
        Note("puzzles", Purse.Of(_board.Record) - before);
    }
}
