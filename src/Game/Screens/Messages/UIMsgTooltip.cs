namespace Fernwick;

/// <summary>A bubble that stays as long as the finger is held.</summary>
public sealed class UIMsgTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.MsgTooltip;

    public static void Show(string contents, Node pivot, DirectionFlag direction) =>
        PopupManager.I.PushTooltip(PopupID.MsgTooltip, new Param { Contents = contents }, pivot, direction);
}
