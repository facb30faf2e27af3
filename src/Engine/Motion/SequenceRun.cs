namespace Engine;

/// <summary>A sequence of tweens and calls, each at its time.</summary>
sealed class SequenceRun(Tweens tweens) : TweenRun(tweens)
{
    readonly record struct Step(float Start, float End, TweenRun? Run, Action? Action);

    // Sorted by their start. If two start together, the one that was added later comes later.
    readonly List<Step> _steps = [];
    float _shown;
    int _nextCall;

    /// <summary>Start of the tween that was added last.</summary>
    internal float LastStart { get; private set; }

    internal override void Reset(Node node)
    {
        base.Reset(node);
        Easing = Ease.Linear;
        (_shown, LastStart, _nextCall) = (0, 0, 0);
    }

    internal void Insert(float time, TweenRun run)
    {
        if (run.Sequence is not null || run == this) throw new InvalidOperationException("This tween is a step of a sequence already.");
        run.Sequence = this;
        if (run.Loops < 0) run.Loops = 1;
        Insert(new(time + run.Delay, time + run.Delay + run.Length, run, null));
        LastStart = time;
    }

    internal void Insert(float time, Action action) => Insert(new(time, time, null, action));

    void Insert(Step step)
    {
        var at = _steps.Count;
        while (at > 0 && _steps[at - 1].Start > step.Start) at--;
        _steps.Insert(at, step);
        Duration = Math.Max(Duration, step.End);
    }

    protected override void Show(float progress, bool events)
    {
        var time = progress >= 1 ? Duration : Math.Max(progress, 0) * Duration;
        var isEarlier = time < _shown;
        _shown = time;
        if (isEarlier) ShowEarlier(time);
        else ShowLater(time, events);
    }

    internal override void ShowStart()
    {
        _shown = 0;
        ShowEarlier(0);
        _nextCall = 0;
    }

    void ShowEarlier(float time)
    {
        for (var i = _steps.Count - 1; i >= 0 && _steps[i] is var step; i--)
        {
            if (step.Start > time) _nextCall = Math.Min(_nextCall, i);
            if (step.Run is not { IsDead: false, HasStarted: true } run || step.End < time) continue;
            if (step.Start < time) run.MoveTo(time - step.Start, false);
            else run.Rewind(false);
        }
    }

    void ShowLater(float time, bool events)
    {
        var command = Commands;
        for (var i = 0; i < _steps.Count && _steps[i] is var step && step.Start <= time; i++)
        {
            if (step.Run is { IsDead: false, IsOver: false } run) run.MoveTo(time < step.End ? time - step.Start : float.PositiveInfinity, events);
            if (Commands != command) return;
            if (step.Action is null || i < _nextCall) continue;
            _nextCall = i + 1;
            if (events && !Call(step.Action, command)) return;
        }
    }

    internal override void Kill()
    {
        base.Kill();
        foreach (var step in _steps) step.Run?.Kill();
    }

    internal override void Free()
    {
        base.Free();
        foreach (var step in _steps) step.Run?.Free();
        _steps.Clear();
        Tweens.Free(this);
    }
}
