namespace Fernwick;

/// <summary>All pictures and decorations of the seasons. Missing parts of past events can be bought for coins at any time.</summary>
public sealed class UIGallery : APopup
{
    UIGalleryList _list = null!;
    Text _countText = null!;

    public override PopupID PopupID => PopupID.Gallery;

    /// <summary>Opens the gallery. `seen`: the event that the player has just looked at, where the list then begins.</summary>
    public static void Open(ASeasonEvent? seen = null)
    {
        if (PopupManager.I.Contains(PopupID.Gallery)) PopupManager.I.PopUntil(PopupID.Gallery);
        else PopupManager.I.Push(PopupID.Gallery, seen);
    }

    /// <summary>Opens the wanted event without the gallery, so that closing it leads back to where the player was before.
    /// Opens the gallery for null.</summary>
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

    /// <summary>Also counts small things that the list doesn't show yet.</summary>
    void ShowCount() =>
        _countText.Value = StringDataManager.I.GetString("gallery.count", ASeasonEvent.FindGallery().Count(static season => season.IsCollected),
            DataManager.I.GetAllContentEventDatas().DistinctBy(static row => row.folder).Count());
}

public sealed class UIGalleryList : AUIScrollList<UIGalleryCard, ASeasonEvent>;
