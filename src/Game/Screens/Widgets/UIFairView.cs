namespace Fernwick;

/// Whatever lies over the fair steps aside while something new gets its place there. Then the player is back where they were.
public sealed class UIFairView : APopup
{
    const float LookSeconds = 2.6f;

    Node _host = null!;
    Text _text = null!;
    float _seconds;

    public override PopupID PopupID => PopupID.FairView;

    protected override void OnUISetInfo() => (_host.Active, _seconds) = (false, LookSeconds);

    protected override void OnUIPush()
    {
        PopupManager.I.StepAside(true);
        ((Action)GetParam()!)();
        StartRoutine(ProcessLook());
    }

    IEnumerator<Wait> ProcessLook()
    {
        yield return Wait.Seconds(_seconds);
        Pop();
    }

    /// The host stands below the fair, and covers nothing of it.
    public void Say(string text)
    {
        (_host.Active, _text.Value) = (true, text);
        _seconds = Math.Max(LookSeconds, Reading.SecondsFor(text));
    }

    protected override void OnUIPop() => PopupManager.I.StepAside(false);
}
