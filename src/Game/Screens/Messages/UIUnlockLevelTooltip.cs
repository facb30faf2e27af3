namespace Fernwick;

/// The level that opens what was tapped. Once it is read, it goes by itself.
public sealed class UIUnlockLevelTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.UnlockLevelTooltip;

    protected override bool LeavesOnceRead => true;
}
