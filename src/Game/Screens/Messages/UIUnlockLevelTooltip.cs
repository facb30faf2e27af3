namespace Fernwick;

/// The level that opens what was tapped.
public sealed class UIUnlockLevelTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.UnlockLevelTooltip;
}
