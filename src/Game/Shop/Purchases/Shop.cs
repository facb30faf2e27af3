namespace Fernwick;

/// Where a screen sends the player who lacks something.
public static class Shop
{
    /// Nothing is sold for money yet: coins come from playing.
    public static void OpenForCoins(int needCoin) => ToastManager.I.Show(StringDataManager.I.GetString("shop.toast_not_enough_coins"));

    /// After a refused start of a level.
    public static void OpenForEntry(ProtocolErrorCode errorCode)
    {
        if (errorCode == ProtocolErrorCode.NotEnoughHeart) PopupManager.I.Push(PopupID.LivesMore);
        else ToastManager.I.Show(StringDataManager.I.GetString("common.toast_try_again"));
    }
}
