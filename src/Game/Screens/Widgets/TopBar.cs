namespace Fernwick;

/// <summary>The counters and the options button above pages that ask for them.</summary>
public sealed class TopBar : SingletonComponent<TopBar>
{
    public AUITopBar? UITopBar { get; private set; }

    /// <summary>Node to which rewards without a counter fly, if the node is visible.</summary>
    public Node? RewardTarget { get; set; }

    /// <summary>Letters fly here, for example those with a life; null while the inbox is out of sight.</summary>
    public Node? LetterTarget { get; set; }

    /// <summary>Counter of energy for pages where the top bar shows none.</summary>
    public AUILobbyItem? EnergyCounter { get; set; }

    /// <summary>Shows double time when the player gets it.</summary>
    public IHotTimeBanner? HotTimeBanner { get; set; }

    /// <summary>Shows what the page asks for, just above the page.</summary>
    public void UpdateInfo(APage page)
    {
        if (UITopBar is null) return;
        UITopBar.UpdateInfo(page);
        UpdateOrder((page.Node.FindUp<Canvas>()?.SortingOrder ?? 0) + 2);
    }

    /// <summary>Shows only these counters, above a popup. The popup calls `UpdateByCurrentPage` at its end.</summary>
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

    /// <summary>Returns the counter of a currency, or null if it isn't shown.</summary>
    public abstract AUILobbyItem? GetItem(CurrencyType currency);
}
