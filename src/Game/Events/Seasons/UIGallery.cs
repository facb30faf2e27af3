namespace Fernwick;

/// All pictures and decorations that seasons bring. What is missing of those that are over can be had for coins, for as long as the fair stands.
public sealed class UIGallery : APopup
{
    UIGalleryList _list = null!;

    public override PopupID PopupID => PopupID.Gallery;

    /// One of them may have been looked at: then it lies below. The one that is wanted opens above it; behind that, parts of its neighbours can be
    /// seen, too.
    public static void Open(ASeasonEvent? wanted = null)
    {
        if (PopupManager.I.Contains(PopupID.Gallery)) PopupManager.I.PopUntil(PopupID.Gallery);
        else PopupManager.I.Push(PopupID.Gallery, wanted);
        if (wanted is not null) UIGalleryCard.Look(wanted);
    }

    protected override void OnUISetInfo()
    {
        var seasons = ASeasonEvent.FindGallery();
        _list.MakeList(seasons);
        if (GetParam() is ASeasonEvent wanted) _list.SetFocus(seasons.FindIndex(season => season.ID == wanted.ID));
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => _list.UpdateInfo();
}

public sealed class UIGalleryList : AUIScrollList<UIGalleryCard, ASeasonEvent>;
