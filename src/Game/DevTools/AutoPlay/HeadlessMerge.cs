namespace Fernwick;

/// <summary>Action of an automatic player on the merge board.</summary>
public enum MergeDeed { Nothing, Take, Feed, Merge, Fetch, Store, Dispose, Spawn, Sail }

/// <summary>Plays the merge board without a screen, by the rules of the game and with its own clock.
/// Each thread needs its own `HeadlessMerge`.</summary>
public sealed class HeadlessMerge : IDisposable
{
    /// <summary>Part of the choices that are made at random, from 0 to 1.</summary>
    readonly float _slips;
    readonly MovedClock _clock = new(new(2026, 1, 1, 8, 0, 0));
    readonly MergeRules _rules;

    public World World { get; }

    public PlayerRecord Record { get; set; } = null!;
    public MergeData MergeData => Record.mergeData;
    public DateTime Now { get => _clock.Now; set => _clock.Now = value; }

    public HeadlessMerge(ulong seed, float slips = 0)
    {
        _slips = slips;
        World = new(seed);
        World.Set<TimeProvider>(_clock);
        GameApp.Prepare(World);
        ConstDataManager.Init();
        DataManager.Init().OnCook += MergeStages.OnCook;
        DataManager.I.Cook(new(StringDataManager.DefaultLanguageID), ConstDataManager.I);
        _rules = Global.MergeHost.MergeRules;
        Begin();
    }

    /// <summary>True to build all islands again once the last one is built.</summary>
    public bool BuildsAgain { get; init; }

    /// <summary>Starts with a new record. Building sites ask this player for as much as they ask an active player.</summary>
    public void Begin()
    {
        Record = new() { currentVersion = GameBuild.ApplicationVersion, lastParadeWinCount = ConstDataManager.I.Data.mergeLightWinCount };
        Record.lastEnergyFillTicks = Now.Ticks;
        Record.AddEnergy_Rewarded(ConstDataManager.I.Data.initEnergyCount);
        EpisodeRules.RefreshMergeBoard(Record);
    }

    /// <summary>Takes the step that a person would take next. Returns `Nothing` if only time or energy helps,
    /// or if the last island is built.</summary>
    public MergeDeed Play()
    {
        if (Episodes.CheckComplete(MergeData))
            return EpisodeRules.StartNextEpisode(Record)
                || BuildsAgain && EpisodeRules.BuildAgain(Record, MergeData.currentEpisodeID % Episodes.GetLastEpisodeID() + 1)
                ? MergeDeed.Sail : MergeDeed.Nothing;
        var deed = Unwrap();
        if (deed == MergeDeed.Nothing) deed = Touch();
        if (deed == MergeDeed.Nothing) deed = Fetch();
        if (deed == MergeDeed.Nothing && MergeData.mergeBoardData.FindEmptyCellData() is null) deed = MakeRoom();
        return deed == MergeDeed.Nothing ? Spawn() : deed;
    }

    bool Slips => _slips > 0 && World.Random.Value < _slips;
    bool IsFree(MergeBaseElementData element) => MergeData.mergeBoardData.GetCellData(element.coord) is { coverElementUID: 0 };
    static MergeElementData RowOf(MergeBaseElementData element) => DataManager.I.GetMergeElementData(element.ID)!;

    // ---- taps

    /// <summary>Takes a reward or feeds a building site, if possible.
    /// Otherwise merges two elements: a pair that opens a cell, or else the pair of the lowest stage.</summary>
    MergeDeed Touch()
    {
        var isFull = MergeData.mergeBoardData.FindEmptyCellData() is null;
        var (best, pair, worth, isByChance) = ((MergeBaseElementData?)null, (MergeBaseElementData?)null, -1f, Slips);
        foreach (var element in MergeData.mergeBaseElementDataList)
        {
            if (MergeIDs.IsLandmarkOrSite(element.ID) || !IsFree(element)) continue;
            if (!MergeIDs.CanMergeElementID(element.ID))
            {
                if (element.IsWaiting(Now.Ticks) || isFull && RowOf(element).HasGenerateElement) continue;
                return Touch(element, Coord.none, MergeDeed.Take);
            }
            if (MergeRules.CheckConsumable(MergeData, element.ID)) return Touch(element, Coord.none, MergeDeed.Feed);
            if (!_rules.CanMerge(MergeData, RowOf(element)) || _rules.FindPairElement(MergeData, element) is not { } other) continue;
            var value = isByChance ? World.Random.Value : (IsFree(other) ? 0 : 100) + 10 - RowOf(element).Stage_Cooked;
            if (value > worth) (best, pair, worth) = (element, other, value);
        }
        return best is null ? MergeDeed.Nothing : Touch(best, pair!.coord, MergeDeed.Merge);
    }

    MergeDeed Touch(MergeBaseElementData element, Coord pairCoord, MergeDeed deed)
    {
        var actions = _rules.DoActions_Touch(Record, element.coord, pairCoord, out var errorCode, out _);
        return errorCode == ProtocolErrorCode.Success && actions.Exists(static action => action.errorCode == ProtocolErrorCode.Success)
            ? deed : throw new InvalidOperationException($"The element {element.ID} on {element.coord} can't be touched: {errorCode}.");
    }

    // ---- rewards, the bag, and room on the board

    MergeDeed Unwrap()
    {
        if (MergeData.mergeElementRewardInventoryData.GetFirstMergeElementRewardData() is not { } reward
            || MergeData.mergeBoardData.FindEmptyCellData() is not { } cell) return MergeDeed.Nothing;
        MergeRules.TakeReward(MergeData, reward, cell.coord);
        return MergeDeed.Fetch;
    }

    /// <summary>Takes an element out of the bag if it can be merged, or if there is much room.</summary>
    MergeDeed Fetch()
    {
        var bag = MergeData.mergeElementInventoryData.mergeElementDataUIDList;
        if (bag.TrueForAll(static UID => UID == 0) || MergeData.mergeBoardData.FindEmptyCellData() is not { } cell) return MergeDeed.Nothing;
        foreach (var UID in bag)
        {
            if (UID == 0 || MergeData.GetMergeBaseElementData(UID) is not { } element) continue;
            var canMerge = _rules.CanMerge(MergeData, RowOf(element)) && _rules.FindPairElement(MergeData, element) is not null;
            if (!canMerge && MergeData.mergeBoardData.GetEmptyCellDataCount() < 10) continue;
            MergeData.mergeElementInventoryData.ResetSlotData(UID);
            MergeRules.PutOnBoard(MergeData, element, cell.coord);
            return MergeDeed.Fetch;
        }
        return MergeDeed.Nothing;
    }

    /// <summary>Moves the element of the highest stage into the bag; if the bag is full, sells or discards the one of the lowest stage. Elements that
    /// building sites ask for are chosen last.</summary>
    MergeDeed MakeRoom()
    {
        var wanted = GetWantedGroups();
        var (isByChance, now) = (Slips, Now.Ticks);
        float Worth(MergeBaseElementData element) => isByChance ? World.Random.Value : RowOf(element).Stage_Cooked;
        bool IsWanted(MergeBaseElementData element) => wanted.Exists(group => group.ID == RowOf(element).GetElementGroupID());
        var free = MergeData.mergeBaseElementDataList.FindAll(element => MergeIDs.CanMergeElementID(element.ID) && IsFree(element));

        if (!MergeData.mergeElementInventoryData.IsFullList() && free.OrderBy(IsWanted).ThenByDescending(Worth).FirstOrDefault() is { } kept)
        {
            MergeData.mergeElementInventoryData.AddMergeElementDataUIDList(kept.UID);
            MergeRules.TakeOffBoard(MergeData, kept);
            return MergeDeed.Store;
        }
        foreach (var element in free.OrderBy(IsWanted).ThenBy(Worth))
        {
            var type = MergeRules.GetSellCoinCost(MergeData, element) > 0
                ? MergeElementDisposeType.Sell : _rules.GetElementDisposeType(MergeData, element, now);
            _rules.DoActions_Dispose(Record, element.UID, type, out var errorCode, out _);
            if (errorCode == ProtocolErrorCode.Success) return MergeDeed.Dispose;
        }
        throw new InvalidOperationException($"Nothing can leave the full board of episode {MergeData.currentEpisodeID}.");
    }

    // ---- spawners

    MergeDeed Spawn()
    {
        if (Record.GetEnergy() == 0) return MergeDeed.Nothing;
        if (Slips) return Spawn(World.Random.Range(0, MergeData.spawnerUserDataList.Count));
        foreach (var (group, _) in GetWantedGroups())
        {
            var slot = MergeData.spawnerUserDataList.FindIndex(spawner =>
                DataManager.I.GetMergeSpawnerData(spawner.ID)!.elementGroupIDArray.Contains(group));
            if (slot >= 0 && Spawn(slot) == MergeDeed.Spawn) return MergeDeed.Spawn;
        }
        return MergeDeed.Nothing;
    }

    /// <summary>Number of times that a spawner had to rest although there was energy left.</summary>
    public int Rests { get; private set; }

    /// <summary>Spawner that was used last; null at first.</summary>
    public MergeSpawnerUserData? LastSpawner { get; private set; }

    MergeDeed Spawn(int slot)
    {
        if (_rules.Spawn(Record, slot, Now, out _) != ProtocolErrorCode.Success) return MergeDeed.Nothing;
        LastSpawner = MergeData.spawnerUserDataList[slot];
        if (LastSpawner.spawnCooltimeEndTicks > Now.Ticks && Record.GetEnergy() > 0) Rests++;
        return MergeDeed.Spawn;
    }

    /// <summary>Caches the groups of elements that each building site asks for.
    /// The key is the text in the record that lists the site's wishes.</summary>
    readonly Dictionary<string, (int ID, int Cost)[]> _groupsOfSites = [];

    /// <summary>Returns the groups of elements that building sites and fog ask for, the cheapest first.
    /// The cost of a group counts elements of the first stage.</summary>
    List<(int ID, int Cost)> GetWantedGroups()
    {
        var wanted = new List<(int ID, int Cost)>();
        foreach (var element in MergeData.mergeBaseElementDataList)
        {
            var isFree = IsFree(element);
            if (MergeIDs.IsSite(element.ID) && isFree)
            {
                var text = element.specialPropertyList.Find(static text => text.Contains(nameof(MEP_ConsumeElementID)))!;
                if (!_groupsOfSites.TryGetValue(text, out var groups)) _groupsOfSites[text] = groups = [.. GetWantedGroups(element)];
                wanted.AddRange(groups);
            }
            else if (MergeIDs.CanMergeElementID(element.ID) && !isFree && MergeRules.IsUnderThinCover(MergeData, element))
                wanted.Add((RowOf(element).GetElementGroupID(), 4 << RowOf(element).Stage_Cooked));
        }
        wanted.Sort(static (a, b) => a.Cost.CompareTo(b.Cost));
        return wanted;
    }

    static IEnumerable<(int ID, int Cost)> GetWantedGroups(MergeBaseElementData site)
    {
        var wishes = site.GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList;
        var cost = wishes.Sum(static id => 1 << DataManager.I.GetMergeElementData(id)!.Stage_Cooked);
        return wishes.Select(MergeIDs.GetGroupID).Distinct().Select(group => (group, cost));
    }

    public void Dispose() => World.Dispose();
}
