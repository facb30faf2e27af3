namespace Fernwick;

/// The basket that the fair offers today.
public sealed class UILobbyDealPackageIcon : AUILobbyIcon
{
    protected override void OnEnable() => IAPManager.I?.onServerDataReceived += OnServerDataReceived;
    protected override void OnDisable() => IAPManager.I?.onServerDataReceived -= OnServerDataReceived;
    void OnServerDataReceived(int shopItemID) => SetInfo(Global.ServerUserInfo!);

    protected override bool IsOpen(ServerUserInfo player) => MainAssetCommon.IsActiveLobbyDealPackage(player, out _);

    /// Some time after the fair has opened it by itself, until the player has looked.
    protected override int GetAlertCount(ServerUserInfo player) =>
        Global.UserInfo is { lastForcedShownLobbyDealPackageTimeTicks: > 0, isClickedAlertInThisTime: false } user
        && MainAssetCommon.HasPassed(user.lastForcedShownLobbyDealPackageTimeTicks, ConstDataManager.I.Data.lobbyDealPackageIconBadgeCooltime)
        ? 1 : 0;

    public override void OnBtn()
    {
        if (Sign.AlertCount > 0) Global.ChangeUserInfo(static user => user.isClickedAlertInThisTime = true);
        Show();
        SetInfo(Global.ServerUserInfo!);
    }

    public static void Show(string? topDimmerID = null)
    {
        if (MainAssetCommon.IsActiveLobbyDealPackage(Global.ServerUserInfo, out var id) && DataManager.I.GetShopItemData(id) is { } item)
            PopupManager.I.Push(PopupID.ShopItemPackageDetail, new UIShopItemPackageDetail.Param(item), topDimmerID);
    }
}
