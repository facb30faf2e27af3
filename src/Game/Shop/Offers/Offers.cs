namespace Fernwick;

/// <summary>Decides what the shop offers, and when.</summary>
public static class Offers
{
    /// <summary>Returns whether the lobby offers a package now, and which one. After a purchase the next one comes on another day.</summary>
    public static bool IsActiveLobbyDealPackage(PlayerView? player, out int nextPackageID)
    {
        nextPackageID = 0;
        if (player is null || !player.IsOpenContents(ContentsOpenType.LobbyDealPackage) || Global.Notes is not { } notes) return false;
        if (FindNextPackage(player) is not { } next) return false;
        nextPackageID = next;
        return notes.lastPurchasedLobbyDealPackageIndex <= 0 || notes.lastPurchasedLobbyDealPackageIndex == next
            || notes.lastPurchasedDealPackageTicks <= 0
            || GameTimeManager.At(notes.lastPurchasedDealPackageTicks).Date != GameTimeManager.Now.Date;
    }

    /// <summary>Returns the next package of the list, or null after the last one. Only purchases in the order of the list count.</summary>
    static int? FindNextPackage(PlayerView player)
    {
        var packages = ConstDataManager.I.Data.lobbyDealPackageList;
        if (packages.Length > 0 && player.PurchasedShopItemDataList.Count == 0) return packages[0];
        var position = 0;
        foreach (var package in packages)
        {
            if (DataManager.I.GetShopItemData(package) is null) continue;
            var found = player.PurchasedShopItemDataList.FindIndex(position, item => item.id == package);
            if (found < 0) return package;
            position = found + 1;
        }
        return null;
    }

    public static bool IsStepUpPackagePurchasedInThisCycle(DateTime utcNow)
    {
        if (!StepUpRules.IsStepUpInCycle(utcNow, out var start, out var end)) return false;
        if (Global.Player?.GetStepUpInfo(ContentsOpenType.StepUpPackage) is not { } offer) return false;
        var purchased = GameTimeManager.ToLocal(GameTimeManager.At(offer.lastPurchasedTicks));
        return start <= purchased && purchased <= end;
    }

    /// <summary>True if the ladder may be offered: all packages of the lobby were bought, and none is offered again.</summary>
    public static bool IsSatisfiedPreConditionOfStepUp(PlayerView player) =>
        !IsActiveLobbyDealPackage(player, out _) && Array.TrueForAll(ConstDataManager.I.Data.lobbyDealPackageList,
            id => DataManager.I.GetShopItemData(id) is { } item && player.IsPurchasedShopItem(id, item.groupID));

    /// <summary>Returns the current step of the ladder (`StepUpPackage`), or null while there is no ladder. `end` is in local time.</summary>
    public static ShopItemData? GetCurrStepUpPackage(PlayerView player, DateTime utcNow, out DateTime end)
    {
        if (!StepUpRules.IsStepUpInCycle(utcNow, out _, out end) || IsStepUpPackagePurchasedInThisCycle(utcNow)) return null;
        if (!player.IsOpenContents(ContentsOpenType.StepUpPackage) || player.IsAbusingState()) return null;
        var (steps, step) = (ConstDataManager.I.Data.stepUpPackageShopItemDataIDs,
            player.GetStepUpInfo(ContentsOpenType.StepUpPackage)?.currStepIndex ?? 0);
        if (step >= 0 && step < steps.Length) return DataManager.I.GetShopItemData(steps[step]);
        Log.Error("Shop", $"Invalid StepUpPackage currStepIndex : {step}");
        return steps.Length > 0 ? DataManager.I.GetShopItemData(steps[0]) : null;
    }

    /// <summary>Updates the ladder for the current time window. The record has changed when this returns.</summary>
    public static void UpdateStepUpInfo_StepUpPackage()
    {
        var constants = ConstDataManager.I.Data;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.UpdateStepUpData, new Protocol_UpdateStepUpData.RequestParam
        {
            contentsType = ContentsOpenType.StepUpPackage, maxCycleAtSameIndex = constants.stepUpPackageMaxCycleAtSameIndex,
            maxStyleCount = constants.stepUpPackageStyleCount,
        });
    }

    internal static void OnPurchasedStepUpPackage(List<PurchaseResultInfo> results)
    {
        foreach (var result in results)
            Log.Info("Shop", $"StepUpPackage Purchase Result: {result.resultType}"
                + (result.rewardData is { } reward ? $", GameRewardDataID: {reward.ID}" : ""));
    }

    /// <summary>Notes that the player has seen the ladder, in the shop or elsewhere.</summary>
    public static void NoteStepUpSeen() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.UpdateStepUpLastCheckTime,
        new AStepUpProtocol.RequestParam { contentsType = ContentsOpenType.StepUpPackage });
}
