namespace Fernwick;

/// All pictures and decorations that seasons bring. What is missing of those that are over can be had for coins, for as long as the fair stands.
public sealed class UIGallery : APopup
{
    UIGalleryList _list = null!;
    Text _countText = null!;

    public override PopupID PopupID => PopupID.Gallery;

    /// One of them may have been looked at: then the gallery lies below, or opens where it hangs.
    public static void Open(ASeasonEvent? seen = null)
    {
        if (PopupManager.I.Contains(PopupID.Gallery)) PopupManager.I.PopUntil(PopupID.Gallery);
        else PopupManager.I.Push(PopupID.Gallery, seen);
    }

    /// What is wanted opens alone: who closes it is back where they came from.
    public static void OpenAt(ASeasonEvent? wanted)
    {
        if (wanted is null) Open();
        else UIGalleryCard.Look(wanted);
    }

    protected override void OnUISetInfo()
    {
        var seasons = ASeasonEvent.FindGallery();
        _list.MakeList(seasons);
        ShowCount();
        if (GetParam() is ASeasonEvent { EventData.folder: var folder })
            _list.SetFocus(Math.Max(0, seasons.FindIndex(season => season.EventData.folder == folder)));
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => ShowChange();

    public void ShowChange()
    {
        _list.UpdateInfo();
        ShowCount();
    }

    /// Also small things whose turn is still to come.
    void ShowCount() =>
        _countText.Value = StringDataManager.I.GetString("gallery.count", ASeasonEvent.FindGallery().Count(static season => season.IsCollected),
            DataManager.I.GetAllContentEventDatas().DistinctBy(static row => row.folder).Count());
}

public sealed class UIGalleryList : AUIScrollList<UIGalleryCard, ASeasonEvent>;
