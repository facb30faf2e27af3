namespace Fernwick;

/// <summary>The buttons that take the element off the board, or end its waiting time, with their prices.</summary>
public sealed partial class UIMergeElementInfo
{
    const string ClearAll = "merge_board.clear_all";

    /// <summary>Lowest price for which the game asks before selling elements that no building needs.
    /// Below this price, they are sold at once.</summary>
    const int PriceToAsk = 5;

    /// <summary>Action of the main button, such as selling the element.</summary>
    MergeElementDisposeType _disposeType;

    /// <summary>All elements that no building needs, if the shown element is one of them. The button removes them all together.</summary>
    List<MergeBaseElementData> _leftovers = [];

    /// <summary>True once the player was asked to confirm the sale.</summary>
    bool _hasAsked;

    /// <summary>Raised when an element that no building needed has left the board.</summary>
    public event Action? OnLeftoverGone;

    // ---- texts of the buttons

    /// <summary>Shows the element that the player gets in exchange, and the price for selling instead.</summary>
    void ShowExchange(MergeBaseElementData element)
    {
        _exchangeIcon.SetInfo(DataManager.I.GetMergeElementData(element.ID)!.exchangeElementID);
        var coins = MergeRules.GetSellCoinCost(MergeInfo, element);
        _sellObject.Active = coins > 0;
        _sellPriceText.SetNumber(coins);
    }

    /// <summary>Puts frames around all elements that no building needs. One button removes them all.</summary>
    void ShowLeftovers()
    {
        _leftovers = Rules.FindLeftovers(MergeInfo);
        _leftovers.ForEach(MergePlay.SelectToo);
        if (PriceOfLeftovers > 0) _disposeType = MergeElementDisposeType.Sell;
    }

    int PriceOfLeftovers => _leftovers.Sum(static thing => MergeRules.GetSellCoinCost(MergeInfo, thing));

    void ShowPrice()
    {
        if (!_priceObject.Active) return;
        var price = _leftovers.Count > 0 ? PriceOfLeftovers
            : _disposeType == MergeElementDisposeType.Sell ? Element is { } sold ? MergeRules.GetSellCoinCost(MergeInfo, sold) : 0
            : Element is { } element ? MergeRules.GetSkipElementUnlockTimeCoinCost(element, Now)
            : Spawner is { } spawner ? MergeRules.GetSkipSpawnerCooltimeCoinCost(spawner, Now) : 0;
        if (price == _shownPrice) return;
        _shownPrice = price;
        // Add a plus: the player gets this price, and doesn't pay it.
        if (_leftovers.Count > 1) _priceText.Value = $"+{price}";
        else _priceText.SetNumber(price);
    }

    void ShowSale(bool hasAsked)
    {
        _hasAsked = hasAsked;
        var hasMany = _leftovers.Count > 1;
        foreach (var text in _sellTexts) text.Key = hasAsked ? "merge_board.sell_really" : hasMany ? ClearAll : "merge_board.sell";
        _discardText.Key = hasMany ? ClearAll : "merge_board.discard";
    }

    // ---- actions of the buttons

    void OnBtnDispose() => Dispose(_disposeType);
    void OnBtnSell() => Dispose(MergeElementDisposeType.Sell);

    void Dispose(MergeElementDisposeType type)
    {
        _touchedFrame = World.Clock.Frame;
        var isLeftover = type != MergeElementDisposeType.SkipCooltime && Element is { } element && !Rules.IsOfUse(MergeInfo, element.ID);
        // Ask before selling valuable elements, because they have cost many taps. Elements that have no price are removed without a question.
        if (type == MergeElementDisposeType.Sell && !_hasAsked && !IsTreasure
            && !(isLeftover && _leftovers.DefaultIfEmpty(Element!).All(static thing => MergeRules.GetSellCoinCost(MergeInfo, thing) < PriceToAsk)))
        {
            ShowSale(true);
            return;
        }
        if (_leftovers.Count > 0)
        {
            ClearAway();
            return;
        }
        MergePlay.DisposeElementActionByProtocol(_elementUID, _spawnerSlotIndex, type, (errorCode, _) =>
        {
            if (errorCode is ProtocolErrorCode.Success or ProtocolErrorCode.CooltimeFinished) Close(true);
            if (errorCode == ProtocolErrorCode.Success && isLeftover) OnLeftoverGone?.Invoke();
            if (errorCode != ProtocolErrorCode.NotEnoughGold) return;
            MergePlay.KeepShowingElementInfo?.Invoke();
            Shop.OpenForCoins(_shownPrice, OnBtnDispose);
        });
    }

    /// <summary>True for the treasure of the island, which is made to be sold, so that no question is needed.</summary>
    bool IsTreasure => Element is { } element && DataManager.I.GetEpisodeData(MergeInfo.currentEpisodeID)?.IsTreasure(element.ID) is true;

    void ClearAway()
    {
        foreach (var thing in _leftovers)
            MergePlay.DisposeElementActionByProtocol(thing.UID, -1, Rules.GetElementDisposeType(MergeInfo, thing, Now), null);
        Close(true);
        OnLeftoverGone?.Invoke();
    }
}
