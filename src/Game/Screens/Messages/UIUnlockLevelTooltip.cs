namespace Fernwick;

/// The level that opens what was tapped. Once it is read, it goes by itself.
public sealed class UIUnlockLevelTooltip : UIMsgModeless
{
    const float SecondsToRead = 2.5f;

    public override PopupID PopupID => PopupID.UnlockLevelTooltip;

    protected override void OnUIPush() => StartRoutine(ProcessRead());

    IEnumerator<Wait> ProcessRead()
    {
        yield return Wait.Seconds(SecondsToRead);
        Pop();
    }
}
