namespace Fernwick;

/// Where a screen sends the player who lacks something.
public static class Shop
{
    /// What the shop is told by whoever sends the player there.
    public sealed record Need(int Coins, Action? OnEnough);

    /// In the fair, what was bought is unpacked. A level has no place for that.
    public static bool ShowsRewards => PageManager.I.GetCurrPageData()?.PageID == PageID.NewLobby;

    /// The shop closes by itself as soon as there are enough coins, and whoever asked can go on.
    /// Who comes from the shop itself is back there, and goes on as they like.
    public static void OpenForCoins(int needCoin, Action? onEnough = null)
    {
        if (PopupManager.I.Contains(PopupID.Shop))
        {
            PopupManager.I.PopUntil(PopupID.Shop);
            ToastManager.I.Warn(StringDataManager.I.GetString("shop.toast_not_enough_coins"));
        }
        else PopupManager.I.Push(PopupID.Shop, new Need(needCoin, onEnough));
    }

    /// To where there is more of it.
    public static void OpenFor(CurrencyType currency, int need, Action onEnough)
    {
        if (currency == CurrencyType.Coin) OpenForCoins(need, onEnough);
        else OpenForEntry(LevelFare.Of(currency)?.NotEnoughCode ?? ProtocolErrorCode.Fail, onEnough);
    }

    /// After a refused start of a level. Who gets there what was missing plays at once.
    public static void OpenForEntry(ProtocolErrorCode errorCode, Action play)
    {
        if (errorCode == ProtocolErrorCode.NotEnoughHeart) PopupManager.I.Push(PopupID.LivesMore, play);
        else if (errorCode == ProtocolErrorCode.NotEnoughTicket) PopupManager.I.Push(PopupID.TicketsMore, play);
        else ToastManager.I.Warn(StringDataManager.I.GetString("common.toast_try_again"));
    }
}
