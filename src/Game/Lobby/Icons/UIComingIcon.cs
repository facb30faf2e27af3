namespace Fernwick;

/// <summary>Shows what opens next at the fair, and at which level.</summary>
public sealed class UIComingIcon : AUILobbyIcon
{
    Image _icon = null!;
    (string NameID, Picture Icon, int Level) _next;

    protected override bool IsOpen(PlayerView player)
    {
        _next = player.FindComing(player.FindNextContents());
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
