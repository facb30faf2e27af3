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
    public IEnumerator<Wait> WaitForPause(float seconds, float longest)
    {
        var world = screen.World;
        var now = world.Clock.RealNow;
        for (var (calm, end) = (now + seconds, now + longest); now < Math.Min(calm, end); now = world.Clock.RealNow)
        {
            if (world.Input.WentDown)
            {
                // Where the screen takes no touch, the button doesn't hear of it.
                if (world.Pointer.Over?.Node.FindUp<UIButton>() is { IsBlocked: true } pressed)
                {
                    if (!pressed.IsPositiveResponse) break;
                    pressed.Refuse();
                }
                calm = now + seconds;
            }
            yield return Wait.NextFrame;
        }
        End();
    }
}
