namespace Fernwick;

/// What opens next at the fair, and at which level. While a season's event is on, it is one of these things.
public sealed class UIComingIcon : AUILobbyIcon
{
    Image _icon = null!;
    (string NameID, Picture Icon, int Level) _next;

    protected override bool IsOpen(PlayerView player)
    {
        _next = player.FindNextContents() is { } row ? (row.nameID, Picture.Get(row.icon), row.openLevel) : default;
        foreach (var season in DataManager.I.GetAllContentEventDatas().Where(static season => season.IsInTime(GameTimeManager.Now)))
        {
            var level = DataManager.I.GetContentsOpenLevel(season.contentsType);
            if (!player.IsOpenContents(season.contentsType) && (_next.Level == 0 || level < _next.Level))
                _next = (season.mainPopupTitleStrID, season.Icon, level);
        }
        return _next.Level > 0 && player.UseReleaseLevel && !player.IsAbusingState();
    }

    protected override string GetCaption(PlayerView player) => StringDataManager.I.GetString("common.title_level", _next.Level);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (_next.Level > 0) _icon.Picture = _next.Icon;
    }

    public override void OnBtn() =>
        UIMsgModeless.ShowUnlockedLevel(_next.NameID, _next.Level, Node, "UIComingIcon.OnBtn", DirectionFlag.Bottom);
}
