namespace Fernwick;

/// <summary>The lobby's icon for the basket on offer (`LobbyDealPackage`).</summary>
public sealed class UILobbyDealPackageIcon : AUILobbyIcon, IForcedOffer
{
    Image _picture = null!;

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;
    void OnHandedOver(ShopItemData item) => SetInfo(Global.Player!);

    protected override bool IsOpen(PlayerView player) => Offers.IsActiveLobbyDealPackage(player, out _);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (FindBasket(player) is { } basket) _picture.Picture = Picture.Get($"shop/basket_{basket.imageIndex}");
    }

    protected override string GetCaption(PlayerView player) =>
        FindBasket(player) is { } basket ? StringDataManager.I.GetString(basket.lobbyDisplayTagID) : "";

    static ShopItemData? FindBasket(PlayerView? player) =>
        Offers.IsActiveLobbyDealPackage(player, out var id) ? DataManager.I.GetShopItemData(id) : null;

    /// <summary>True if the basket has not been opened for some time.</summary>
    protected override bool Invites(PlayerView player) =>
        Global.Notes is { lastForcedShownLobbyDealPackageTicks: > 0, isClickedAlertInThisTime: false } notes
        && GameTimeManager.HasPassed(notes.lastForcedShownLobbyDealPackageTicks, ConstDataManager.I.Data.lobbyDealPackageIconBadgeCooltime);

    public override void OnBtn()
    {
        if (Sign.IsCalling) Global.ChangeNotes(static notes => notes.isClickedAlertInThisTime = true);
        Show();
        SetInfo(Global.Player!);
    }

    public ContentsOpenType Type => ContentsOpenType.LobbyDealPackage;
    public bool IsDue(PlayerView player) => GameTimeManager.HasPassed(Global.Notes!.lastForcedShownLobbyDealPackageTicks,
        ConstDataManager.I.Data.lobbyDealPackageShowingIntervalCooltime) && FindBasket(player) is { } basket && Prices.IsWithinMeans(basket);

    public void OpenByItself()
    {
        Global.ChangeNotes(static notes =>
            (notes.lastForcedShownLobbyDealPackageTicks, notes.isClickedAlertInThisTime) = (GameTimeManager.UtcNow.Ticks, false));
        Show(ALobbyStep.DimmerID);
    }

    static void Show(string? topDimmerID = null)
    {
        if (FindBasket(Global.Player) is { } basket)
            PopupManager.I.Push(PopupID.ShopItemPackageDetail, new UIShopItemPackageDetail.Param(basket), topDimmerID,
                comesByItself: topDimmerID is not null);
    }
}
