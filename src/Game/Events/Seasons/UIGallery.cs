namespace Fernwick;

/// All pictures and decorations that seasons bring. What is missing of those that are over can be had for coins, for as long as the fair stands.
public sealed class UIGallery : APopup
{
    UIGalleryList _list = null!;

    public override PopupID PopupID => PopupID.Gallery;

    /// One of them may have been looked at: then it lies below. With a first one, parts of those above it can be seen, too.
    public static void Open(ASeasonEvent? first = null)
    {
        if (PopupManager.I.Contains(PopupID.Gallery)) PopupManager.I.PopUntil(PopupID.Gallery);
        else PopupManager.I.Push(PopupID.Gallery, first);
    }

    protected override void OnUISetInfo()
    {
        var seasons = ASeasonEvent.FindGallery();
        _list.MakeList(seasons);
        if (GetParam() is ASeasonEvent first) _list.SetFocus(seasons.FindIndex(season => season.ID == first.ID));
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => _list.UpdateInfo();
}

public sealed class UIGalleryList : AUIScrollList<UIGalleryCard, ASeasonEvent>;
