namespace Fernwick;

/// What opens next at the fair, and at which level.
public sealed class UIComingIcon : AUILobbyIcon
{
    Image _icon = null!;
    ContentsOpenData? _next;

    protected override bool IsOpen(PlayerView player)
    {
        _next = player.UseReleaseLevel && !player.IsAbusingState() ? DataManager.I.FindNextContents(player.Level) : null;
        return _next is not null;
    }

    protected override string GetCaption(PlayerView player) => StringDataManager.I.GetString("common.title_level", _next!.openLevel);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (_next is not null) _icon.Picture = Picture.Get(_next.icon);
    }

    public override void OnBtn() =>
        UIMsgModeless.ShowUnlockedLevel(_next!.nameID, _next.openLevel, Node, "UIComingIcon.OnBtn", DirectionFlag.Bottom);
}
