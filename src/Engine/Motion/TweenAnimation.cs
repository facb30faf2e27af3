namespace Engine;

/// A tween described in a template. It is built when it is first needed, or anew by Replay.
public sealed class TweenAnimation : Component
{
    public MotionProperty Property { get; set; } = MotionProperty.Scale;

    /// What moves; its own node if none.
    public Node? Target { get; set; }

    /// Where it starts and ends; what is left out is the value of the moment when it starts.
    public MotionValue? From { get; set; }
    public MotionValue? To { get; set; }

    /// Shakes so often round the place where it is, as wide as To says.
    public int Swings { get; set; }

    public float Duration { get; set; } = 0.3f;
    public float Delay { get; set; }
    public Easing Ease { get; set; } = Engine.Ease.OutQuad;

    /// -1 loops without end.
    public int Loops { get; set; } = 1;
    public bool IsYoyo { get; set; }

    /// Moves on while the game stands still.
    public bool IsRealTime { get; set; }

    /// Plays whenever it is enabled, and leaves everything as it found it when it is disabled.
    public bool AutoPlay { get; set; }

    public event Action? Completed;

    Action? complete;

    /// None before the first use, and after a kill.
    public Tween Tween { get; private set; }
    public bool IsPlaying => Tween.IsPlaying;

    protected override void OnEnable()
    {
        if (AutoPlay) Replay();
    }

    protected override void OnDisable()
    {
        if (!AutoPlay) return;
        (Tween.Run as ValueRun)?.Restore();
        Kill();
    }

    protected override void OnDestroy() => Kill();

    /// A new tween in place of the old one, from the value of this moment. It stands still: play it or make it a step of a sequence.
    public Tween Build()
    {
        Kill();
        var target = Target ?? Node;
        Tween = target.Animate(Property, default, Duration).Ease(Ease).Delay(Delay).Loops(Loops, IsYoyo).RealTime(IsRealTime).Id(this);
        Tween.Pause();
        var run = (ValueRun)Tween.Run!;
        (run.Start, run.End, run.Swings, run.IsKept) = (From, To, Swings, true);
        // Whoever subscribes later is told too.
        run.Completed = complete ??= () => Completed?.Invoke();
        if (From is not null) run.ShowStart();
        return Tween;
    }

    Tween Built => Tween.Exists ? Tween : Build();

    /// Builds it anew and plays it from the value of this moment, or from and to the given ones.
    public Tween Replay(MotionValue? from = null, MotionValue? to = null)
    {
        Build();
        if (to is { } end) Tween.SetEnd(end);
        if (from is { } start) Tween.From(start);
        return Tween.Play();
    }

    public void Play() => Built.Play();
    public void PlayBackwards() => Built.PlayBackwards();
    public void Restart(bool withDelay = true) => Built.Restart(withDelay);
    public void Pause() => Tween.Pause();

    /// Back to its beginning, where it stands.
    public void Rewind() => Tween.Rewind();

    /// Shows the state at this time without playing.
    public void GoTo(float seconds) => Built.GoTo(seconds);

    public void Kill(bool complete = false) => Tween.Kill(complete);
}
