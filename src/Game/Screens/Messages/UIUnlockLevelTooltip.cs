namespace Fernwick;

/// A bubble with the level that opens what was tapped. It goes by itself once it is read.
public sealed class UIUnlockLevelTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.UnlockLevelTooltip;

    protected override bool LeavesOnceRead => true;
}
