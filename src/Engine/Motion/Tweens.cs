namespace Engine;

/// <summary>Steps everything in a world that moves by itself, once a frame.</summary>
public sealed class Tweens(Clock clock)
{
    readonly List<TweenRun> _runs = [];
    readonly Stack<ValueRun> _freeValues = [];
    readonly Stack<SequenceRun> _freeSequences = [];

    // Clips and states move first, because effects follow their nodes.
    readonly List<IMoving?> _players = [], _effects = [];

    internal long Frame => clock.Frame;

    internal void Add(IMoving moving) => (moving is Drawable ? _effects : _players).Add(moving);

    internal void Remove(IMoving moving)
    {
        var list = moving is Drawable ? _effects : _players;
        list[list.IndexOf(moving)] = null;
    }

    internal ValueRun AddValue()
    {
        var run = _freeValues.TryPop(out var free) ? free : new(this);
        _runs.Add(run);
        return run;
    }

    internal SequenceRun AddSequence()
    {
        var run = _freeSequences.TryPop(out var free) ? free : new(this);
        _runs.Add(run);
        return run;
    }

    internal void Free(ValueRun run) => _freeValues.Push(run);
    internal void Free(SequenceRun run) => _freeSequences.Push(run);

    /// <summary>Ends all tweens with this ID, and those that move this node or component.
    /// The moved objects stay where they are, or jump to the end if `complete` is set.</summary>
    public void Kill(TweenId id, bool complete = false)
    {
        for (int i = 0, count = _runs.Count; i < count; i++)
            if (_runs[i] is { IsDead: false, Sequence: null } run && id.Matches(run)) new Tween(run).Kill(complete);
    }

    public bool IsPlaying(TweenId id)
    {
        foreach (var run in _runs) if (run is { IsPlaying: true, Sequence: null } && id.Matches(run)) return true;
        return false;
    }

    internal void Update()
    {
        // After a slow frame nothing must jump, also in real time.
        var real = Math.Min(clock.RealDelta, Clock.LongestFrame);
        for (int i = 0, count = _runs.Count; i < count; i++)
        {
            var run = _runs[i];
            if (run.Node.IsDestroyed) run.Kill();
            if (run is { IsPlaying: true, Sequence: null }) Advance(run, run.IsRealTime ? real : clock.Delta);
        }
        RemoveDead();
        Move(_players);
        Move(_effects);
    }

    void Move(List<IMoving?> list)
    {
        for (int i = 0, count = list.Count; i < count; i++)
        {
            try
            {
                list[i]?.Move(clock);
            }
            catch (Exception e)
            {
                Log.Error("Motion", $"{list[i]} could not move on.", e);
            }
        }
        list.RemoveAll(static moving => moving is null);
    }

    static void Advance(TweenRun run, float seconds)
    {
        try
        {
            run.Advance(seconds);
        }
        catch (Exception e)
        {
            Log.Error("Tween", $"A tween of '{run.Node.Path}' ended with an error.", e);
            run.Kill();
        }
    }

    /// <summary>Frees dead tweens. Steps of a sequence leave the list, too: the sequence moves them.</summary>
    void RemoveDead()
    {
        var kept = 0;
        for (var i = 0; i < _runs.Count; i++)
        {
            var run = _runs[i];
            if (run.Sequence is not null) continue;
            if (run.IsDead) run.Free();
            else _runs[kept++] = run;
        }
        _runs.RemoveRange(kept, _runs.Count - kept);
    }
}
