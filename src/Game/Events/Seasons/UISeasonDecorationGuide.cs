namespace Fernwick;

/// <summary>Explains an event with missions.</summary>
public sealed class UISeasonDecorationGuide : APopup
{
    Text _textTitle = null!, _textDescription = null!, _descriptionText3 = null!, _descriptionText4 = null!;
    Image _decoration = null!;

    public override PopupID PopupID => PopupID.SeasonEventGuide;

    protected override void OnUISetInfo()
    {
        var row = (ContentsEventData)GetParam()!;
        (_textTitle.Key, _textDescription.Key) = (row.mainPopupTitleStrID, row.mainPopupBaseDescStrID);
        (_descriptionText3.Key, _descriptionText4.Key) = (row.guideStringID_Description3, row.guideStringID_Description4);
        _decoration.Picture = row.GetPicture("5");
    }
}
