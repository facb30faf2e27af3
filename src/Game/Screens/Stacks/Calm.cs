namespace Fernwick;

/// Keeps a screen that has just come from answering a hand that still taps what was there before.
public sealed class Calm(Node screen)
{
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

    /// Until the hand has kept still for so long, but no longer than that. Who presses what refuses has seen it, and is heard the next time.
    /// With `hearsMovedHand`, touches count only in the first moment, or on a button that came up under the hand.
    public IEnumerator<Wait> WaitForPause(float seconds, float longest, bool hearsMovedHand = false)
    {
        var world = screen.World;
        var (now, place) = (world.Clock.RealNow, world.Input.PointerPosition);
        for (var (calm, end, firstMoment) = (now + seconds, now + longest, now + seconds); now < Math.Min(calm, end); now = world.Clock.RealNow)
        {
            if (world.Input.WentDown)
            {
                var pressed = world.Pointer.Over?.Node.FindUp<UIButton>();
                // Where the screen takes no touch, the button doesn't hear of it.
                if (pressed is { IsBlocked: true })
                {
                    if (!pressed.IsPositiveResponse) break;
                    pressed.Refuse();
                }
                if (!hearsMovedHand || now < firstMoment || pressed?.Node.Rect!.WorldBox.Contains(place) is true) calm = now + seconds;
            }
            yield return Wait.NextFrame;
        }
        End();
    }
}
