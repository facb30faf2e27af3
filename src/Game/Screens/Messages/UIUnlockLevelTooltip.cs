namespace Fernwick;

/// <summary>A bubble that says from which level on the tapped thing can be used. It closes by itself after the time needed to read it.</summary>
public sealed class UIUnlockLevelTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.UnlockLevelTooltip;

    protected override bool LeavesOnceRead => true;
}
