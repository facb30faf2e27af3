namespace Fernwick;

/// How an event with missions goes, in four steps.
public sealed class UISeasonDecorationGuide : APopup
{
    Text _textTitle = null!, _textDescription = null!;
    Image _decoration = null!;

    public override PopupID PopupID => PopupID.SeasonEventGuide;

    protected override void OnUISetInfo()
    {
        var row = (ContentsEventData)GetParam()!;
        (_textTitle.Key, _textDescription.Key) = (row.mainPopupTitleStrID, row.mainPopupBaseDescStrID);
        _decoration.Picture = row.GetPicture("5");
    }
}
