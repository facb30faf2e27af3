namespace Fernwick;

/// Keeps a screen that has just come from answering a hand that still taps what was there before.
public sealed class Calm(Node screen)
{
    /// What takes a life, coins or money, or shows a film, listens only once the hand has rested for so long since it came.
    public const float BeforeSpending = 0.7f;

    /// Slower touches have each been thought about.
    const float SlowestRhythm = 2;

    /// What says yes looks as deaf as it is meanwhile, and lights up when it listens.
    readonly List<UIButton> _deaf = [];

    public void Begin()
    {
        End();
        _deaf.AddRange(screen.FindAll<UIButton>(false).Where(static button => button is { IsPositiveResponse: true, Interactable: true }));
        foreach (var button in _deaf) button.Interactable = false;
    }

    public void End()
    {
        foreach (var button in _deaf) button.Interactable = true;
        _deaf.Clear();
    }

    /// Until the hand has kept still for so long, but no longer than that. Who presses what refuses, after a first moment, has seen it:
    /// `hearRefusals` lets the next press through to such buttons, and to no others. What `isUnasked` also waits for the end of a slow rhythm.
    public IEnumerator<Wait> WaitForPause(float seconds, float longest, Action? hearRefusals = null, bool isUnasked = false)
    {
        var (input, clock, pointer) = (screen.World.Input, screen.World.Clock, screen.World.Pointer);
        var begin = clock.RealNow;
        for (var (calm, end) = (begin + seconds, begin + longest); clock.RealNow < Math.Min(isUnasked ? Math.Max(calm, EndOfRhythm()) : calm, end);)
        {
            // Where the screen takes no touch, the button doesn't hear of it.
            if (input.WentDown && pointer.Over?.Node.FindUp<UIButton>() is { IsBlocked: true } pressed)
            {
                if (pressed.IsPositiveResponse) pressed.Refuse();
                else if (clock.RealNow >= begin + seconds) hearRefusals?.Invoke();
            }
            if (input.IsPointerDown || input.WentDown || input.Keys.Count > 0) calm = clock.RealNow + seconds;
            else if (clock.RealNow >= calm) hearRefusals?.Invoke();
            yield return Wait.NextFrame;
        }
        End();
    }

    /// Whoever taps on slowly has decided nothing either: until then, a touch would be one more like the last ones.
    double EndOfRhythm() => screen.World.Pointer.Press is { Pause: < SlowestRhythm and var pause } last
        ? last.Began + Math.Min(pause * 1.5, SlowestRhythm)
        : 0;
}
