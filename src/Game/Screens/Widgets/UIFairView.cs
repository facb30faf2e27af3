namespace Fernwick;

/// Whatever lies over the fair steps aside while something new gets its place there. Then the player is back where they were: after a while, or with
/// a touch.
public sealed class UIFairView : APopup
{
    const float LookSeconds = 5, LandSeconds = 1.2f;

    Node _host = null!, _card = null!;
    Text _text = null!, _cardText = null!;
    float _seconds;

    public override PopupID PopupID => PopupID.FairView;

    protected override void OnUISetInfo() => (_host.Active, _card.Active, _seconds) = (false, false, LookSeconds);

    protected override void OnUIPush()
    {
        PopupManager.I.StepAside(true);
        ((Action)GetParam()!)();
        StartRoutine(ProcessLook());
    }

    IEnumerator<Wait> ProcessLook()
    {
        for (var seen = 0f; seen < _seconds && !(seen > LandSeconds && World.Input.WentDown); seen += World.Clock.Delta) yield return Wait.NextFrame;
        Pop();
    }

    /// The host stands below the fair, or speaks from the sky while something new stands there: nothing of it is covered.
    public void Say(string text, bool isBelow)
    {
        (isBelow ? _host : _card).Active = true;
        (isBelow ? _text : _cardText).Value = text;
        _seconds = Math.Max(LookSeconds, Reading.SecondsFor(text));
    }

    protected override void OnUIPop() => PopupManager.I.StepAside(false);
}
