namespace Fernwick;

/// The strip of balances and the options button above pages that ask for it.
public sealed class TopBar : SingletonComponent<TopBar>
{
    public AUITopBar? UITopBar { get; private set; }

    /// Where things fly that no counter counts, as long as it is seen.
    public Node? RewardTarget { get; set; }

    /// Where letters fly, such as those with a life. None where the inbox is out of sight.
    public Node? LetterTarget { get; set; }

    /// Counts energy where the strip doesn't.
    public AUILobbyItem? EnergyCounter { get; set; }

    /// Celebrates double time that the player has got.
    public IHotTimeBanner? HotTimeBanner { get; set; }

    /// Shows what the page wants, just above the page.
    public void UpdateInfo(APage page)
    {
        if (UITopBar is null) return;
        UITopBar.UpdateInfo(page);
        UpdateOrder((page.Node.FindUp<Canvas>()?.SortingOrder ?? 0) + 2);
    }

    /// Over a popup, these counters alone, until it hands the bar back.
    public void ShowManually(APopup popup, params ReadOnlySpan<CurrencyType> currencies)
    {
        UITopBar?.Show(currencies);
        UpdateOrder(popup.GetSortingOrder() + 1);
    }

    public void UpdateByCurrentPage()
    {
        if (PageManager.I.GetCurrPageData()?.Page is { } page) UpdateInfo(page);
    }

    public void UpdateOrder(int order)
    {
        if (Get<Canvas>() is { } canvas) canvas.SortingOrder = order;
    }
}

public abstract class AUITopBar : Component
{
    public abstract void UpdateInfo(APage page);
    public abstract void Show(ReadOnlySpan<CurrencyType> currencies);

    /// The counter that is shown for it, if there is one.
    public abstract AUILobbyItem? GetItem(CurrencyType currency);
}
