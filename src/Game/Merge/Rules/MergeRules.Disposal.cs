namespace Fernwick;

/// <summary>Discards, sells and exchanges elements, and sells the end of waiting times.</summary>
public sealed partial class MergeRules
{
    /// <summary>Returns the main action that the player is offered for an element, such as selling it or ending its waiting time. An element that can
    /// be exchanged can also be sold.</summary>
    public MergeElementDisposeType GetElementDisposeType(MergeData mergeData, MergeBaseElementData? element, long nowTicks)
    {
        if (element is null || mergeData.GetMergeCoverElementData(element.coord) is not null || RowOf(element) is not { } row)
            return MergeElementDisposeType.None;
        if (CheckCanExchange(mergeData, element)) return MergeElementDisposeType.Exchange;
        if (row.sellCoinCost > 0) return MergeElementDisposeType.Sell;
        if (row.ableToDiscard) return MergeElementDisposeType.Discard;
        return element.IsWaiting(nowTicks) ? MergeElementDisposeType.SkipCooltime : MergeElementDisposeType.None;
    }

    /// <summary>Returns the coins that an element is sold for, or 0 if it can't be sold.</summary>
    public static int GetSellCoinCost(MergeData mergeData, MergeBaseElementData element) =>
        mergeData.GetMergeCoverElementData(element.coord) is not null ? 0
            : IslandOf(mergeData) is { } island && island.IsTreasure(element.ID) ? island.treasureCoinCost : RowOf(element)?.sellCoinCost ?? 0;

    static EpisodeData? IslandOf(MergeData mergeData) => DataManager.I.GetEpisodeData(mergeData.currentEpisodeID);

    /// <summary>True if an element was made for a building site, but no site wants it any more.</summary>
    public bool CheckCanExchange(MergeData mergeData, MergeBaseElementData element) =>
        RowOf(element) is { exchangeElementID: not 0 }
        && Tables.GetGoals(mergeData.currentEpisodeID).Exists(goal => GetWishes(mergeData, goal.lockedGoalElementID).Contains(element.ID))
        && !mergeData.mergeBaseElementDataList.Exists(site => MergeIDs.IsSite(site.ID) && site.Wants(element.ID));

    /// <summary>True if merging this thing leads to the treasure of the island, which is sold for many coins.</summary>
    public static bool LeadsToTreasure(MergeData mergeData, int elementID) => IslandOf(mergeData)?.LeadsToTreasure(elementID) is true;

    /// <summary>Returns the least useful element that can leave the board. Elements that no building needs come first, then those that lead to no
    /// treasure, then those of the lowest stage.</summary>
    public MergeBaseElementData? FindLeastUseful(MergeData mergeData) =>
        mergeData.mergeBaseElementDataList.Where(element => mergeData.mergeBoardData.GetCellData(element.coord) is { coverElementUID: 0 }
            && RowOf(element) is { CanLeave: true }).MinBy(element =>
                (IsOfUse(mergeData, element.ID), LeadsToTreasure(mergeData, element.ID), RowOf(element)!.Stage_Cooked));

    /// <summary>Returns all elements that can leave the board and have no use:
    /// no building needs them, they can't be exchanged, and they lead to no treasure.</summary>
    public List<MergeBaseElementData> FindLeftovers(MergeData mergeData) =>
        mergeData.mergeBaseElementDataList.FindAll(element => mergeData.mergeBoardData.GetCellData(element.coord) is { coverElementUID: 0 }
            && RowOf(element) is { CanLeave: true } && !CheckCanExchange(mergeData, element) && !IsOfUse(mergeData, element.ID)
            && !LeadsToTreasure(mergeData, element.ID));

    /// <summary>True if a tap turns this box into an element that takes time to open.</summary>
    public static bool CanUnlockByTouch(int elementID) =>
        MergeIDs.IsRewardBox(elementID) && DataManager.I.GetMergeElementData(elementID) is { } row
        && Array.TrueForAll(row.randomChangeElementIDs, static id => DataManager.I.GetMergeElementData(id) is { cooltimeSecond: > 0 });

    /// <summary>Sells, exchanges or discards an element, or ends its waiting time. Returns no steps if `type` isn't offered for this element.
    /// `needCoin`: coins that the player lacks.</summary>
    public List<AAction> DoActions_Dispose(PlayerRecord record, uint elementUID, MergeElementDisposeType type, out ProtocolErrorCode errorCode,
        out int needCoin)
    {
        var (mergeData, actions, now) = (record.mergeData, new List<AAction>(), GameTimeManager.UtcNow.Ticks);
        (errorCode, needCoin) = (ProtocolErrorCode.InvalidMergeElementDispose, 0);
        if (mergeData.GetMergeBaseElementData(elementUID) is not { } element || RowOf(element) is not { } row) return actions;
        if (type == MergeElementDisposeType.SkipCooltime)
        {
            var skip = new Action_SkipCooltime { elementUID = elementUID };
            skip.errorCode = errorCode = element.IsWaiting(now)
                ? Pay(record, GetSkipElementUnlockTimeCoinCost(element, now), out skip.coinCost, out needCoin) : ProtocolErrorCode.CooltimeFinished;
            if (errorCode == ProtocolErrorCode.Success) element.UnlockTime = now;
            return [skip];
        }
        var isOffered = type == MergeElementDisposeType.Sell ? GetSellCoinCost(mergeData, element) > 0
            : type != MergeElementDisposeType.None && type == GetElementDisposeType(mergeData, element, now);
        if (!isOffered) return actions;

        Action_Leave leave = type switch
        {
            MergeElementDisposeType.Sell => new Action_Sell { obtainedCoin = GetSellCoinCost(mergeData, element) },
            MergeElementDisposeType.Exchange => new Action_Exchange(),
            _ => new Action_Discard(),
        };
        (leave.discardedElementID, leave.discardedElementUID, leave.discardedCoord) = (element.ID, element.UID, element.coord);
        RemoveElementData(mergeData, element);
        if (leave is Action_Exchange exchange) exchange.newElementUID = MakeElement(mergeData, row.exchangeElementID, element.coord).UID;
        if (leave is Action_Sell sale) record.AddCoin_Rewarded(sale.obtainedCoin);
        errorCode = ProtocolErrorCode.Success;
        return [leave];
    }

    /// <summary>Ends the rest of a spawner for coins. `needCoin`: coins that the player lacks.</summary>
    public static List<AAction> DoActions_SkipSpawnerCooltime(PlayerRecord record, int slotIndex, out ProtocolErrorCode errorCode, out int needCoin)
    {
        var (skip, now) = (new Action_SkipSpawnerCooltime { spawnerSlotIndex = slotIndex }, GameTimeManager.UtcNow.Ticks);
        (errorCode, needCoin) = (ProtocolErrorCode.InvalidMergeElementDispose, 0);
        if (record.mergeData.GetMergeSpawnerUserDataAt(slotIndex) is { } spawner)
        {
            errorCode = spawner.spawnCooltimeEndTicks < now
                ? ProtocolErrorCode.CooltimeFinished : Pay(record, GetSkipSpawnerCooltimeCoinCost(spawner, now), out skip.coinCost, out needCoin);
            if (errorCode == ProtocolErrorCode.Success) ResetMergeSpawnerCooltimeAt(record.mergeData, slotIndex);
        }
        skip.errorCode = errorCode;
        return [skip];
    }

    /// <summary>Ends the rest of a spawner. Returns false if the slot is empty.</summary>
    public static bool ResetMergeSpawnerCooltimeAt(MergeData mergeData, int slotIndex)
    {
        if (mergeData.GetMergeSpawnerUserDataAt(slotIndex) is not { } spawner) return false;
        (spawner.spawnCooltimeEndTicks, spawner.spawnCountForCooltime) = (GameTimeManager.UtcNow.Ticks, 0);
        return true;
    }

    /// <summary>Ends the rest of all spawners, so that bought energy can be spent at once.</summary>
    public static void WakeSpawners(MergeData mergeData)
    {
        for (var slot = 0; slot < mergeData.spawnerUserDataList.Count; slot++) ResetMergeSpawnerCooltimeAt(mergeData, slot);
    }

    static ProtocolErrorCode Pay(PlayerRecord record, int price, out int coinCost, out int needCoin)
    {
        (coinCost, needCoin) = (0, Math.Max(price - record.GetCoin(), 0));
        if (needCoin > 0) return ProtocolErrorCode.NotEnoughGold;
        if (price > 0) record.ConsumeCoin(price);
        coinCost = price;
        return ProtocolErrorCode.Success;
    }

    // ---- prices

    public static int GetSkipElementUnlockTimeCoinCost(MergeBaseElementData element, long nowTicks) =>
        RowOf(element) is { } row ? GetSkipCost(element.UnlockTime - nowTicks, row.cooltimeSecond, row.skipCoinCost) : 0;

    public static int GetSkipSpawnerCooltimeCoinCost(MergeSpawnerUserData spawner, long nowTicks) =>
        DataManager.I.GetMergeSpawnerData(spawner.ID) is { } row
            ? GetSkipCost(spawner.spawnCooltimeEndTicks - nowTicks, row.spawnCooltimeSecond, row.skipCoinCost) : 0;

    /// <summary>Returns the part of the full price for the time that is left, rounded up to whole coins.</summary>
    static int GetSkipCost(long leftTicks, double fullSeconds, int fullCost) =>
        leftTicks <= 0 || fullSeconds <= 0 ? 0 : (int)Math.Ceiling(TimeSpan.FromTicks(leftTicks).TotalSeconds / fullSeconds * fullCost);

    /// <summary>Returns the price of the next energy purchase. `countOfDay`:
    /// purchases since midnight in the player's time zone; each one raises the price.</summary>
    public static int GetEnergyPurchaseCoinCost(int purchaseCount, long lastPurchaseTicks, DateTime now, out int countOfDay)
    {
        countOfDay = lastPurchaseTicks > 0 && Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(lastPurchaseTicks), now)
            ? 0 : Math.Max(purchaseCount, 0);
        var costs = ConstDataManager.I.Data.mergeEnergyShopPurchaseCoinCosts;
        return costs[Math.Min(countOfDay, costs.Length - 1)];
    }
}
