namespace Fernwick;

/// What there is in the gallery to save for, from the cheapest to the dearest: things for the fair, parts of pictures, and a golden frame.
public sealed class UIShopItemInfo_Wishes : AUIShopItemInfo
{
    sealed record Wish(ASeasonEvent Season, int Price, bool IsFrame = false);

    readonly List<Node> _places = [];
    readonly List<UIGalleryPicture> _pictures = [];
    readonly List<Text> _priceTexts = [];
    List<Wish> _wishes = [];
    PlayerRecord? _record;

    protected override void OnSetInfo()
    {
        _record = Global.Player!.Record;
        _wishes = FindWishes(Global.Player);
        // The dearest is always one of them.
        if (_wishes.Count > _places.Count) _wishes.RemoveRange(_places.Count - 1, _wishes.Count - _places.Count);
        for (var i = 0; i < _places.Count; i++)
        {
            _places[i].Active = i < _wishes.Count;
            if (i >= _wishes.Count) continue;
            _pictures[i].Show(_wishes[i].Season, inGold: _wishes[i].IsFrame);
            _priceTexts[i].SetNumber(_wishes[i].Price, "#,0");
        }
    }

    static List<Wish> FindWishes(PlayerView player)
    {
        var seasons = ASeasonEvent.FindGallery();
        var wishes = seasons.Where(season => season.ForSaleCount > 0 && player.IsOpenContents(season.EventData.contentsType))
            .Select(static season => new Wish(season, season.EventData.PartPrice));
        if (seasons.Find(static season => season.CanHaveGoldenFrame) is { } picture)
            wishes = wishes.Append(new(picture, SeasonRules.GetGoldenFramePrice(player.Record), IsFrame: true));
        return [.. wishes.OrderBy(static wish => wish.Price)];
    }

    /// They are bought while the shop lies below.
    protected override void OnUpdate()
    {
        if (Global.Player?.Record != _record) OnSetInfo();
    }

    /// The gallery has the button for a frame.
    void OnBtnWish(int place)
    {
        var (season, _, isFrame) = _wishes[place];
        if (isFrame) UIGallery.Open(season);
        else UIGalleryCard.Look(season);
    }

    void OnBtnAll() => UIGallery.Open();
}
