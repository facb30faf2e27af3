namespace Fernwick;

/// <summary>Keeps a screen that has just opened from taking touches that were meant for what was there before.</summary>
public sealed class Calm(Node screen)
{
    /// <summary>Seconds without a touch before a screen that can take a life, coins or money, or show a video, reacts.</summary>
    public const float BeforeSpending = 0.7f;

    /// <summary>Longest pause between two taps of a series, in seconds. A tap after a longer pause was made on purpose.</summary>
    const float SlowestRhythm = 2;

    /// <summary>Buttons that say yes. They are disabled until the screen reacts, so that the player sees when they work.</summary>
    readonly List<UIButton> _disabled = [];

    public void Begin()
    {
        End();
        _disabled.AddRange(screen.FindAll<UIButton>(false).Where(static button => button is { IsPositiveResponse: true, Interactable: true }));
        foreach (var button in _disabled) button.Interactable = false;
    }

    public void End()
    {
        foreach (var button in _disabled) button.Interactable = true;
        _disabled.Clear();
    }

    /// <summary>Waits until there was no touch for `seconds`, but no longer than `longest`. `hearRefusals` is called once buttons that say no may be
    /// pressed. `isUnasked`: the screen has opened by itself, so also waits for the end of a series of slow taps.</summary>
    public IEnumerator<Wait> WaitForPause(float seconds, float longest, Action? hearRefusals = null, bool isUnasked = false)
    {
        var (input, clock, pointer) = (screen.World.Input, screen.World.Clock, screen.World.Pointer);
        var begin = clock.RealNow;
        for (var (calm, end) = (begin + seconds, begin + longest); clock.RealNow < Math.Min(isUnasked ? Math.Max(calm, EndOfRhythm()) : calm, end);)
        {
            // Check the button here, because it gets no presses itself while its screen takes no touches.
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

    /// <summary>Returns the time at which a player who taps slowly and regularly would have tapped again.
    /// An earlier touch belongs to the same series of taps.</summary>
    double EndOfRhythm() => screen.World.Pointer.Press is { Pause: < SlowestRhythm and var pause } last
        ? last.Began + Math.Min(pause * 1.5, SlowestRhythm)
        : 0;
}
