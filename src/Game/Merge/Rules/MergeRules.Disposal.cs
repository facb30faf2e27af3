namespace Fernwick;

/// Throwing away, selling and exchanging, and what it costs to wait no longer.
public sealed partial class MergeRules
{
    /// What the player is offered for an element first. What can be exchanged may be sold instead.
    public MergeElementDisposeType GetElementDisposeType(MergeData mergeData, MergeBaseElementData? element, long nowTicks)
    {
        if (element is null || mergeData.GetMergeCoverElementData(element.coord) is not null || RowOf(element) is not { } row)
            return MergeElementDisposeType.None;
        if (CheckCanExchange(mergeData, element)) return MergeElementDisposeType.Exchange;
        if (row.sellCoinCost > 0) return MergeElementDisposeType.Sell;
        if (row.ableToDiscard) return MergeElementDisposeType.Discard;
        return element.IsWaiting(nowTicks) ? MergeElementDisposeType.SkipCooltime : MergeElementDisposeType.None;
    }

    /// What it brings when it is sold; 0 when it can't be.
    public static int GetSellCoinCost(MergeData mergeData, MergeBaseElementData element) =>
        mergeData.GetMergeCoverElementData(element.coord) is not null ? 0
            : IslandOf(mergeData) is { } island && island.IsTreasure(element.ID) ? island.treasureCoinCost : RowOf(element)?.sellCoinCost ?? 0;

    static EpisodeData? IslandOf(MergeData mergeData) => DataManager.I.GetEpisodeData(mergeData.currentEpisodeID);

    /// It was made for a building site, and no site waits for it any more.
    public bool CheckCanExchange(MergeData mergeData, MergeBaseElementData element) =>
        RowOf(element) is { exchangeElementID: not 0 }
        && Tables.GetGoals(mergeData.currentEpisodeID).Exists(goal => GetWishes(mergeData, goal.lockedGoalElementID).Contains(element.ID))
        && !mergeData.mergeBaseElementDataList.Exists(site => MergeIDs.IsSite(site.ID) && site.Wants(element.ID));

    /// No building needs it, but the last thing that it becomes pays well.
    public static bool LeadsToTreasure(MergeData mergeData, int elementID) => IslandOf(mergeData)?.LeadsToTreasure(elementID) is true;

    /// Of all that can leave the board: first what no building needs, then what took the fewest merges.
    public MergeBaseElementData? FindLeastUseful(MergeData mergeData) =>
        mergeData.mergeBaseElementDataList.Where(element => mergeData.mergeBoardData.GetCellData(element.coord) is { coverElementUID: 0 }
            && RowOf(element) is { CanLeave: true }).MinBy(element =>
                (IsOfUse(mergeData, element.ID), LeadsToTreasure(mergeData, element.ID), RowOf(element)!.Stage_Cooked));

    /// All that no building needs and that can become nothing else.
    public List<MergeBaseElementData> FindLeftovers(MergeData mergeData) =>
        mergeData.mergeBaseElementDataList.FindAll(element => mergeData.mergeBoardData.GetCellData(element.coord) is { coverElementUID: 0 }
            && RowOf(element) is { CanLeave: true } && !CheckCanExchange(mergeData, element) && !IsOfUse(mergeData, element.ID)
            && !LeadsToTreasure(mergeData, element.ID));

    /// Whether a box holds only what needs time to open.
    public static bool CanUnlockByTouch(int elementID) =>
        MergeIDs.IsRewardBox(elementID) && DataManager.I.GetMergeElementData(elementID) is { } row
        && Array.TrueForAll(row.randomChangeElementIDs, static id => DataManager.I.GetMergeElementData(id) is { cooltimeSecond: > 0 });

    /// Nothing when it isn't offered. needCoin: what the player lacks.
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

    /// The spawner wakes up at once.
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

    /// False when no spawner stands in the slot.
    public static bool ResetMergeSpawnerCooltimeAt(MergeData mergeData, int slotIndex)
    {
        if (mergeData.GetMergeSpawnerUserDataAt(slotIndex) is not { } spawner) return false;
        (spawner.spawnCooltimeEndTicks, spawner.spawnCountForCooltime) = (GameTimeManager.UtcNow.Ticks, 0);
        return true;
    }

    /// Whoever has paid for energy may use it at once, and all of it.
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

    /// The price for the part of the time that is left. The last moment still costs a coin.
    static int GetSkipCost(long leftTicks, double fullSeconds, int fullCost) =>
        leftTicks <= 0 || fullSeconds <= 0 ? 0 : (int)Math.Ceiling(TimeSpan.FromTicks(leftTicks).TotalSeconds / fullSeconds * fullCost);

    /// Each purchase of a day costs more; the count begins anew at the player's midnight.
    public static int GetEnergyPurchaseCoinCost(int purchaseCount, long lastPurchaseTicks, DateTime now, out int countOfDay)
    {
        countOfDay = lastPurchaseTicks > 0 && Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(lastPurchaseTicks), now)
            ? 0 : Math.Max(purchaseCount, 0);
        var costs = ConstDataManager.I.Data.mergeEnergyShopPurchaseCoinCosts;
        return costs[Math.Min(countOfDay, costs.Length - 1)];
    }
}
