namespace Fernwick;

/// <summary>Leads from the shop to the gallery, and shows what the player can save for. The next thing for the fair is large. Beside it are others by
/// their price: small things, parts of pictures, and a golden frame.</summary>
public sealed class UIShopItemInfo_ForFair : AUIShopItemInfo
{
    sealed record Good(ASeasonEvent Season, int Price, bool IsFrame = false);

    readonly List<Node> _places = [];
    readonly List<UIGalleryPicture> _pictures = [];
    readonly List<Text> _priceTexts = [];

    /// <summary>Gauges with the part of the price that the player has. Hidden once that is enough.</summary>
    readonly List<UIGauge> _savings = [];

    /// <summary>The coins that the player has and needs for the large thing. Replaced by a button once the player has enough.</summary>
    UICountGauge _nextSaving = null!;
    Node _buy = null!;
    List<Good> _goods = [];
    PlayerRecord? _record;

    protected override void OnSetInfo()
    {
        _record = Global.Player!.Record;
        _goods = FindGoods(Global.Player, _places.Count);
        for (var i = 0; i < _places.Count; i++)
        {
            _places[i].Active = i < _goods.Count;
            if (i >= _goods.Count) continue;
            _pictures[i].Show(_goods[i].Season, inGold: _goods[i].IsFrame);
            Prices.ShowCoins(_priceTexts[i], _goods[i].Price);
            var saved = (float)Global.Player.GetCoin() / _goods[i].Price;
            _savings[i].Node.Active = saved < 1;
            _savings[i].SetValue(saved);
        }
        if (_goods.Count == 0) return;
        _nextSaving.Show(Global.Player.GetCoin(), _goods[0].Price);
        _buy.Active = !_savings[0].Node.Active;
    }

    /// <summary>Returns up to `most` things. The next small ones come first, and a golden frame is always among them,
    /// if the player can have one.</summary>
    static List<Good> FindGoods(PlayerView player, int most)
    {
        var seasons = ASeasonEvent.FindGallery();
        List<Good> goods = [.. seasons.Where(season => season.ForSaleCount > 0 && player.IsOpenContents(season.EventData.contentsType))
            .OrderBy(static season => !season.EventData.IsSmall).ThenBy(static season => season.EventData.PartPrice)
            .ThenBy(static season => season.ForSaleCount).Select(static season => new Good(season, season.EventData.PartPrice))];
        if (seasons.Find(static season => season.CanHaveGoldenFrame) is { } picture)
            goods = [.. goods.Take(most - 1), new(picture, SeasonSales.GetGoldenFramePrice(player.Record), IsFrame: true)];
        return [.. goods.Take(1), .. goods.Take(most).Skip(1).OrderBy(static good => good.Price)];
    }

    /// <summary>The player may buy something while the shop is open below.</summary>
    protected override void OnUpdate()
    {
        if (Global.Player?.Record != _record) OnSetInfo();
    }

    /// <summary>Opens the touched thing. For a golden frame, opens the gallery,
    /// because the button that buys the frame is on the picture's card there.</summary>
    void OnBtnGood(int place)
    {
        var (season, _, isFrame) = _goods[place];
        if (isFrame) UIGallery.Open(season);
        else UIGalleryCard.Look(season);
    }

    void OnBtnAll() => UIGallery.Open();
}
