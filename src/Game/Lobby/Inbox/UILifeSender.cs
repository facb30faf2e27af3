namespace Fernwick;

/// <summary>Button for a content that sends letters. A touch leads to the content once it is open.</summary>
public sealed class UILifeSender : Component
{
    readonly ContentsOpenType _type = ContentsOpenType.ForestLeague;

    /// <summary>The letter and its gift, shown once the content is open.</summary>
    Node _letter = null!;
    Image _giftImage = null!;
    Text _giftText = null!, _lockedText = null!;

    public void SetInfo(PlayerView player)
    {
        _letter.Active = Node.Require<UIButton>().Interactable = player.IsOpenContents(_type);
        (_giftImage.Picture, _giftText.Key) = player.Record.NeedsLives ? (Picture.Get("ui/heart"), "inbox.one_heart")
            : (Picture.Get("ui/ticket"), "inbox.one_ticket");
        _lockedText.Value = _letter.Active ? ""
            : StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(_type));
    }
}
