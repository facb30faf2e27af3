namespace Engine;

/// <summary>A clip on the nodes that it moves, with its present time.</summary>
sealed class ClipRun
{
    readonly Node _root;
    readonly ClipPart[] _parts;
    readonly Clip.Event[] _events;
    float _time, _eventsDone;
    int _starts;
    bool _isLoop;

    internal ClipRun(Clip clip, Node root)
    {
        _root = root;
        Length = clip.FullLength;
        _events = [.. clip.Events.OrderBy(static e => e.Time)];
        var found = new List<ClipPart>();
        foreach (var track in clip.Tracks)
        {
            var node = track.Node == "" ? root : root.Find(track.Node);
            if (node is not null && ClipPart.For(track, node) is { } part) found.Add(part);
            else Log.Warning("Clip", $"'{clip.Name}' finds no '{track.Node}' that it could move below '{root.Path}'.");
        }
        _parts = [.. found];
    }

    internal float Length { get; }
    internal bool IsPlaying { get; private set; }
    internal ReadOnlySpan<ClipPart> Parts => _parts;

    internal bool Moves(ClipPart other)
    {
        foreach (var part in _parts) if (part.Subject == other.Subject) return true;
        return false;
    }

    internal void Start(float at, bool isLoop)
    {
        _starts++;
        (_time, _isLoop) = (at, isLoop);
        _eventsDone = at > 0 ? at : -1;
        IsPlaying = true;
        Show();
    }

    internal void Stop()
    {
        if (!IsPlaying) return;
        _starts++;
        IsPlaying = false;
    }

    /// <summary>Plays the clip on by these seconds. A number below 0 plays it backwards, without events.</summary>
    internal void Advance(float seconds, Action<string>? listener)
    {
        _time += seconds;
        if (MathF.Abs(_time - Length) < TweenRun.Rounding) _time = Length;
        if (MathF.Abs(_time) < TweenRun.Rounding) _time = 0;
        if (_isLoop && Length > 0)
        {
            for (; _time >= Length; _time -= Length)
            {
                if (!Raise(Length, listener)) return;
                _eventsDone = -1;
            }
            if (_time < 0) _time += Length;
        }
        else if (_time >= Length || (_time <= 0 && seconds < 0))
        {
            _time = Math.Clamp(_time, 0, Length);
            Stop();
        }
        Show();
        if (seconds < 0) _eventsDone = _time;
        else Raise(_time, listener);
    }

    internal void Show()
    {
        foreach (var part in _parts) part.Show(_time);
    }

    /// <summary>Raises the events up to this time. Returns false if a listener has started the clip anew or stopped it.</summary>
    bool Raise(float until, Action<string>? listener)
    {
        var (start, done) = (_starts, _eventsDone);
        _eventsDone = until;
        foreach (var e in _events)
        {
            if (e.Time <= done || e.Time > until) continue;
            EventCall.Run(_root, e.Text, listener);
            if (start != _starts) return false;
        }
        return true;
    }
}
