namespace Fernwick;

/// <summary>Shows a `ShelfGood`, with a plus if the player has none.</summary>
public sealed class UIShelfGood : Component
{
    Image _icon = null!;
    Text _countText = null!, _gainText = null!, _priceText = null!;
    Node _count = null!, _plus = null!;

    /// <summary>Played when the player has got more.</summary>
    TweenAnimation _bounce = null!;
    ShelfGood? _good;

    public void SetInfo(ShelfGood good)
    {
        var hasMore = _good?.Picture == good.Picture && _good.Owned < good.Owned;
        _good = good;
        _icon.Picture = Picture.Get(good.Picture);
        _countText.SetNumber(good.Owned);
        (_count.Active, _plus.Active) = (good.Owned > 0, good.Owned < 1);
        _gainText.Value = $"+{good.Count}";
        Prices.ShowCoins(_priceText, good.Price);
        if (hasMore) _bounce.Restart();
    }

    void OnBtn() => _good!.Open();
}
