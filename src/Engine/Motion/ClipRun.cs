namespace Engine;

/// A clip on the nodes that it moves, with its present time.
sealed class ClipRun
{
    readonly Node root;
    readonly ClipPart[] parts;
    readonly Clip.Event[] events;
    float time, eventsDone;
    int starts;
    bool isLoop;

    internal ClipRun(Clip clip, Node root)
    {
        this.root = root;
        Length = clip.FullLength;
        events = [.. clip.Events.OrderBy(static e => e.Time)];
        var found = new List<ClipPart>();
        foreach (var track in clip.Tracks)
        {
            var node = track.Node == "" ? root : root.Find(track.Node);
            if (node is not null && ClipPart.For(track, node) is { } part) found.Add(part);
            else Log.Warning("Clip", $"'{clip.Name}' finds no '{track.Node}' that it could move below '{root.Path}'.");
        }
        parts = [.. found];
    }

    internal float Length { get; }
    internal bool IsPlaying { get; private set; }
    internal ReadOnlySpan<ClipPart> Parts => parts;

    internal bool Moves(ClipPart other)
    {
        foreach (var part in parts) if (part.Subject == other.Subject) return true;
        return false;
    }

    internal void Start(float at, bool isLoop)
    {
        starts++;
        (time, this.isLoop) = (at, isLoop);
        eventsDone = at > 0 ? at : -1;
        IsPlaying = true;
        Show();
    }

    internal void Stop()
    {
        if (!IsPlaying) return;
        starts++;
        IsPlaying = false;
    }

    /// Moves on by this time; below 0 backwards, and then without events.
    internal void Advance(float seconds, Action<string>? listener)
    {
        time += seconds;
        if (MathF.Abs(time - Length) < TweenRun.Rounding) time = Length;
        if (MathF.Abs(time) < TweenRun.Rounding) time = 0;
        if (isLoop && Length > 0)
        {
            for (; time >= Length; time -= Length)
            {
                if (!Raise(Length, listener)) return;
                eventsDone = -1;
            }
            if (time < 0) time += Length;
        }
        else if (time >= Length || (time <= 0 && seconds < 0))
        {
            time = Math.Clamp(time, 0, Length);
            Stop();
        }
        Show();
        if (seconds < 0) eventsDone = time;
        else Raise(time, listener);
    }

    internal void Show()
    {
        foreach (var part in parts) part.Show(time);
    }

    /// Raises the events up to this time. Returns false if a listener has started the clip anew or stopped it.
    bool Raise(float until, Action<string>? listener)
    {
        var (start, done) = (starts, eventsDone);
        eventsDone = until;
        foreach (var e in events)
        {
            if (e.Time <= done || e.Time > until) continue;
            EventCall.Run(root, e.Text, listener);
            if (start != starts) return false;
        }
        return true;
    }
}
