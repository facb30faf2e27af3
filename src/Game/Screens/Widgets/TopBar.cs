namespace Fernwick;

/// The counters and the options button above pages that ask for them.
public sealed class TopBar : SingletonComponent<TopBar>
{
    public AUITopBar? UITopBar { get; private set; }

    /// Node to which rewards without a counter fly, if the node is visible.
    public Node? RewardTarget { get; set; }

    /// Letters fly here, for example those with a life; null while the inbox is out of sight.
    public Node? LetterTarget { get; set; }

    /// Counter of energy for pages where the top bar shows none.
    public AUILobbyItem? EnergyCounter { get; set; }

    /// Shows double time when the player gets it.
    public IHotTimeBanner? HotTimeBanner { get; set; }

    /// Shows what the page asks for, just above the page.
    public void UpdateInfo(APage page)
    {
        if (UITopBar is null) return;
        UITopBar.UpdateInfo(page);
        UpdateOrder((page.Node.FindUp<Canvas>()?.SortingOrder ?? 0) + 2);
    }

    /// Shows only these counters, above a popup. The popup calls `UpdateByCurrentPage` at its end.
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

    /// Returns the counter of a currency, or null if it isn't shown.
    public abstract AUILobbyItem? GetItem(CurrencyType currency);
}
