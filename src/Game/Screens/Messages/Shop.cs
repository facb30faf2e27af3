namespace Fernwick;

/// <summary>Opens the popup that sells what the player lacks.</summary>
public static class Shop
{
    /// <summary>Parameter of the shop: the coins that the player needs, and what to do once there are enough.</summary>
    public sealed record Need(int Coins, Action? OnEnough);

    /// <summary>True at the fair, which shows bought rewards in a box. In a level there is no place for that.</summary>
    public static bool ShowsRewards => PageManager.I.GetCurrPageData()?.PageID == PageID.NewLobby;

    /// <summary>Opens the shop, which closes by itself as soon as there are enough coins, and then calls `onEnough`.
    /// If the shop is open already, it only comes back to the top, and `onEnough` is not called.</summary>
    public static void OpenForCoins(int needCoin, Action? onEnough = null)
    {
        if (PopupManager.I.Contains(PopupID.Shop))
        {
            PopupManager.I.PopUntil(PopupID.Shop);
            ToastManager.I.Warn(StringDataManager.I.GetString("shop.toast_not_enough_coins"));
        }
        else PopupManager.I.Push(PopupID.Shop, new Need(needCoin, onEnough));
    }

    /// <summary>Opens the popup that sells this currency.</summary>
    public static void OpenFor(CurrencyType currency, int need, Action onEnough)
    {
        if (currency == CurrencyType.Coin) OpenForCoins(need, onEnough);
        else OpenForEntry(LevelFare.Of(currency)?.NotEnoughCode ?? ProtocolErrorCode.Fail, onEnough);
    }

    /// <summary>Called when a level can't start. Once the player has got a life or a ticket, `play` starts it.</summary>
    public static void OpenForEntry(ProtocolErrorCode errorCode, Action play)
    {
        if (errorCode == ProtocolErrorCode.NotEnoughHeart) PopupManager.I.Push(PopupID.LivesMore, play);
        else if (errorCode == ProtocolErrorCode.NotEnoughTicket) PopupManager.I.Push(PopupID.TicketsMore, play);
        else ToastManager.I.Warn(StringDataManager.I.GetString("common.toast_try_again"));
    }
}
