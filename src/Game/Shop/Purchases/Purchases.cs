namespace Fernwick;

/// <summary>Takes a purchase from the button to the reward. `IAPManager` speaks with the store.</summary>
public static class Purchases
{
    /// <summary>Buys boosters for coins. In the same step, removes the boosters that were used in the current level from the record.</summary>
    public static void CallProtocol_PurchaseNonCashShopItem(int id, Action<GameRewardData> onSuccess, Action<ProtocolErrorCode> onError)
    {
        var request = new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = id };
        request.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        ProtocolManager.I.Ask<Protocol_PurchaseNonCashShopItem.ResponseParam>(ProtocolID.PurchaseNonCashShopItem, request,
            response => onSuccess(response.rewardData!), onError);
    }

    /// <summary>Buys an item of the shop for money. Purchases of the ladder are also logged.</summary>
    public static void PurchaseShopItem(ShopItemData item, bool showRewardPopup, Action<List<PurchaseResultInfo>>? onResult)
    {
        if (ConstDataManager.I.Data.stepUpPackageShopItemDataIDs.Contains(item.ID)) onResult += Offers.OnPurchasedStepUpPackage;
        if (DataManager.I.GetShopItemProductID(item) is { } product) PurchaseIAP(product.productID, showRewardPopup, onResult);
    }

    /// <summary>Buys a product and shows the reward, then calls `onPaid`.</summary>
    public static void PurchaseIAP(InAppPurchaseData product, Action onPaid) => PurchaseIAP(product.productID, true, results =>
    {
        if (results.FindByProductID(product.productID) is { resultType: PurchaseResultType.Success }) onPaid();
    });

    /// <summary>Asks the store, shows the result, and then calls `onResult`. Only one purchase at a time.
    /// Earlier results that the player has not seen are shown, too.</summary>
    public static void PurchaseIAP(string productID, bool showRewardPopup, Action<List<PurchaseResultInfo>>? onResult)
    {
        const string Waiting = "Shop.IAP.Dimmer";
        if (ProgressDimmer.I.Contains(Waiting)) return;
        if (!IAPManager.I.IsInReach)
        {
            UIGeneral.ShowOfflinePopup();
            MainThreadHelper.I.RunRoutine(Answer());
            return;
        }
        var dimmer = ProgressDimmer.I.Hold(Waiting);
        MainThreadHelper.I.RunWithDelay(ConstDataManager.I.Data.iapLoadingDelay, () => IAPManager.I.Purchase(productID, () =>
        {
            dimmer.Dispose();
            MainThreadHelper.I.RunRoutine(ProcessOnReceivedPurchaseIAPResults(showRewardPopup, onResult));
        }));

        IEnumerator<Wait> Answer()
        {
            yield return Wait.For(UntilClosed(PopupID.General));
            onResult?.Invoke([new() { productID = productID }]);
        }
    }

    /// <summary>Shows all results that the player has not seen, one after the other, and hands over what was bought.</summary>
    public static IEnumerator<Wait> ProcessOnReceivedPurchaseIAPResults(bool showRewardPopup, Action<List<PurchaseResultInfo>>? onResult = null)
    {
        var (store, results) = (IAPManager.I, new List<PurchaseResultInfo>());
        while (store.TakeNotShown() is { } purchase)
        {
            Log.Info("Shop", $"[IAP]OnReceivedPurchaseResult:{purchase.ResultType}");
            var result = new PurchaseResultInfo { productID = purchase.ProductID, resultType = purchase.ResultType };
            if (purchase.ResultType == PurchaseResultType.Success)
            {
                // The reward popup already says that the purchase has succeeded.
                var isToldAnyway = showRewardPopup && store.Store is { IsOutside: false };
                var isFirst = results.TrueForAll(static other => other.resultType != PurchaseResultType.Success);
                yield return Wait.For(GiveAndTell(purchase, result, showRewardPopup, givesThanks: !isToldAnyway && isFirst));
            }
            else if (purchase.ResultType != PurchaseResultType.Cancel || store.Store is { IsOutside: true })
            {
                if (purchase.ResultType == PurchaseResultType.Cancel) UIGeneral.ShowPurchaseCancelPopup(Interrupted);
                else UIGeneral.ShowPurchaseFailPopup(Interrupted);
                yield return Wait.For(UntilClosed(PopupID.General));
            }
            results.Add(result);
        }
        onResult?.Invoke(results);
    }

    /// <summary>Gives the player what was bought, and then shows it. The coin counter changes only when the coins reach it.</summary>
    static IEnumerator<Wait> GiveAndTell(IAPManager.NotShownPurchasedInfo purchase, PurchaseResultInfo result, bool showRewardPopup, bool givesThanks)
    {
        var (coins, shown, isThanked) = (default(Delivery), default(Wait), false);
        yield return Wait.For(IAPManager.I.DoFinalProcess(purchase, reward =>
        {
            result.rewardData = reward;
            if (!showRewardPopup && reward?.gold > 0) coins = UICoins.Counter?.Expect(reward.gold);
            if (showRewardPopup && reward is not null)
                shown = UIReward.Show(StringDataManager.I.GetString(DataManager.I.GetShopItemDataByProductID(purchase.ProductID)?.titleID
                    ?? "common.reward_title"), reward,
                    new() { Box = RewardBoxType.NoTapToContinue, After = Wait.For(UntilThanked()), IsClaimed = true });
        }, () => result.resultType = PurchaseResultType.Fail));
        if (result.resultType == PurchaseResultType.Fail)
        {
            // A purchase with an ID is already paid: the store delivers it again later.
            if (purchase.TransactionID == "") UIGeneral.ShowPurchaseFailPopup(Interrupted);
            else UIGeneral.Show("purchase_later.title", "purchase_later.desc", "common.button_continue", "icons/gift", topDimmerID: Interrupted);
            yield return Wait.For(UntilClosed(PopupID.General));
            yield break;
        }
        if (givesThanks)
        {
            UIGeneral.ShowPurchaseSuccessPopup(showRewardPopup ? null : result.rewardData, Interrupted);
            yield return Wait.For(UntilClosed(PopupID.General));
        }
        isThanked = true;
        yield return coins?.Fly(UIManager.I.EffectParent.WorldPosition) ?? shown;

        IEnumerator<Wait> UntilThanked()
        {
            while (!isThanked) yield return Wait.NextFrame;
        }
    }

    /// <summary>ID of the dimmer that blocks touches during an arrival; null at other times.
    /// A popup has to interrupt it, so that the player can answer.</summary>
    static string? Interrupted => TopDimmer.I.Contains(ALobbyStep.DimmerID) ? ALobbyStep.DimmerID : null;

    static IEnumerator<Wait> UntilClosed(PopupID popupID)
    {
        while (PopupManager.I.Contains(popupID)) yield return Wait.NextFrame;
    }
}
