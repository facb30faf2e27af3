namespace Engine;

/// <summary>A tween that a template describes. It is built when it is first needed, and anew by `Replay`.</summary>
public sealed class TweenAnimation : Component
{
    public MotionProperty Property { get; set; } = MotionProperty.Scale;

    /// <summary>Node that moves; null for the node of this component.</summary>
    public Node? Target { get; set; }

    /// <summary>Values at which the tween starts and ends; null for the value at the moment when it starts.</summary>
    public MotionValue? From { get; set; }
    public MotionValue? To { get; set; }

    /// <summary>Number of swings around the present value, as wide as `To`. 0 moves to `To` instead.</summary>
    public int Swings { get; set; }

    public float Duration { get; set; } = 0.3f;
    public float Delay { get; set; }
    public Easing Ease { get; set; } = Engine.Ease.OutQuad;

    /// <summary>-1 loops without end.</summary>
    public int Loops { get; set; } = 1;
    public bool IsYoyo { get; set; }

    /// <summary>True if the tween goes on while game time stands still.</summary>
    public bool IsRealTime { get; set; }

    /// <summary>Plays the tween whenever this component is enabled, and restores the old value when it is disabled.</summary>
    public bool AutoPlay { get; set; }

    public event Action? Completed;

    Action? _complete;

    /// <summary>The tween that was built last. There is none before the first use, and after a kill.</summary>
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

    /// <summary>Replaces the old tween by a new one from the present value. It stands still: play it, or add it to a sequence.</summary>
    public Tween Build()
    {
        Kill();
        var target = Target ?? Node;
        Tween = target.Animate(Property, default, Duration).Ease(Ease).Delay(Delay).Loops(Loops, IsYoyo).RealTime(IsRealTime).Id(this);
        Tween.Pause();
        var run = (ValueRun)Tween.Run!;
        (run.Start, run.End, run.Swings, run.IsKept) = (From, To, Swings, true);
        // Ask for `Completed` at the end only: listeners may subscribe until then.
        run.Completed = _complete ??= () => Completed?.Invoke();
        if (From is not null) run.ShowStart();
        return Tween;
    }

    Tween Built => Tween.Exists ? Tween : Build();

    /// <summary>Builds the tween anew and plays it from the present value, or with the given start and end.</summary>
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

    /// <summary>Goes back to the beginning and stops there.</summary>
    public void Rewind() => Tween.Rewind();

    /// <summary>Shows the state at this time without playing.</summary>
    public void GoTo(float seconds) => Built.GoTo(seconds);

    public void Kill(bool complete = false) => Tween.Kill(complete);
}
