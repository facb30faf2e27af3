namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Packages of the lobby are offered one after the other, each on a day of its own.
    public static bool IsActiveLobbyDealPackage(ServerUserInfo? player, out int nextPackageID)
    {
        nextPackageID = 0;
        if (player is null || !player.IsOpenContents(ContentsOpenType.LobbyDealPackage) || Global.UserInfo is not { } user) return false;
        if (FindNextPackage(player) is not { } next) return false;
        nextPackageID = next;
        return user.lastPurchasedLobbyDealPackageIndex <= 0 || user.lastPurchasedLobbyDealPackageIndex == next
            || user.lastPurchasedDealPackageTimeTicks <= 0
            || GameTimeManager.At(user.lastPurchasedDealPackageTimeTicks).Date != GameTimeManager.Now.Date;
    }

    /// The first of the list that was not bought after those before it.
    static int? FindNextPackage(ServerUserInfo player)
    {
        var packages = ConstDataManager.I.Data.lobbyDealPackageList;
        if (packages.Length > 0 && player.PurchasedShopItemInfoList.Count == 0) return packages[0];
        var position = 0;
        foreach (var package in packages)
        {
            if (DataManager.I.GetShopItemData(package) is null) continue;
            var found = player.PurchasedShopItemInfoList.FindIndex(position, item => item.id == package);
            if (found < 0) return package;
            position = found + 1;
        }
        return null;
    }

    public static bool IsStepUpPackagePurchasedInThisCycle(DateTime utcNow)
    {
        if (!NetworkLogic.IsStepUpInCycle(utcNow, out var start, out var end)) return false;
        if (Global.ServerUserInfo?.GetStepUpInfo(ContentsOpenType.StepUpPackage) is not { } offer) return false;
        var purchased = GameTimeManager.ToLocal(GameTimeManager.At(offer.lastPurchasedTimeTicks));
        return start <= purchased && purchased <= end;
    }

    /// The ladder stands there when all packages before it were bought.
    public static bool IsSatisfiedPreConditionOfStepUp(ServerUserInfo player) =>
        Array.TrueForAll(ConstDataManager.I.Data.lobbyDealPackageList,
            id => DataManager.I.GetShopItemData(id) is { } item && player.IsPurchasedShopItem(id, item.groupID));

    /// None while the ladder is put away. The end is local time.
    public static ShopItemData? GetCurrStepUpPackage(ServerUserInfo player, DateTime utcNow, out DateTime end)
    {
        if (!NetworkLogic.IsStepUpInCycle(utcNow, out _, out end) || IsStepUpPackagePurchasedInThisCycle(utcNow)) return null;
        if (!player.IsOpenContents(ContentsOpenType.StepUpPackage) || player.IsAbusingState()) return null;
        var (steps, step) = (ConstDataManager.I.Data.stepUpPackageShopItemDataIDs,
            player.GetStepUpInfo(ContentsOpenType.StepUpPackage)?.currStepIndex ?? 0);
        if (step >= 0 && step < steps.Length) return DataManager.I.GetShopItemData(steps[step]);
        Log.Error("Shop", $"Invalid StepUpPackage currStepIndex : {step}");
        return steps.Length > 0 ? DataManager.I.GetShopItemData(steps[0]) : null;
    }

    /// Brings the ladder to the window that is open now. The answer is there when this returns.
    public static void UpdateStepUpInfo_StepUpPackage()
    {
        var constants = ConstDataManager.I.Data;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.UpdateStepUpData, new Protocol_UpdateStepUpData.RequestParam
        {
            contentsType = ContentsOpenType.StepUpPackage, maxCycleAtSameIndex = constants.stepUpPackageMaxCycleAtSameIndex,
            maxStyleCount = constants.stepUpPackageStyleCount,
        });
    }

    /// Whether so many minutes have passed. Never is long ago.
    public static bool HasPassed(long sinceTicks, int minutes) =>
        sinceTicks < 1 || (GameTimeManager.UtcNow - GameTimeManager.At(sinceTicks)).TotalMinutes >= minutes;
}
