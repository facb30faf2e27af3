namespace Engine;

/// <summary>One playing of a loop, rendered while it is heard: all of it would take twenty megabytes. The sound device's thread reads the samples,
/// other threads render some seconds ahead.</summary>
sealed class Tune(string name, SoundSheet sheet, double from) : IThreadPoolWorkItem, IDisposable
{
    /// <summary>`Part`: pairs of samples in a part. `Parts`: number of parts in the ring buffer, where the next part overwrites the oldest.</summary>
    const int Part = Synth.Rate, Parts = 6;
    const double PartSeconds = (double)Part / Synth.Rate;

    /// <summary>Seconds that a note may begin before its beat: `SoundSheet` plays a little unevenly, as people do.</summary>
    const double Early = 0.005;

    Stage? _stage;
    Tape<short>? _ring;
    int _partsMade, _partsHeard, _isAtWork;

    /// <summary>All notes in their order; the index of the next one, and the round of the loop in which it is played.</summary>
    List<Note> _notes = [];
    int _next, _round;
    volatile bool _isOver;

    /// <summary>True once a part could not be rendered. The loop then ends in silence.</summary>
    bool _isBroken;

    /// <summary>The ring buffer: after its end, go on at its start. Null until there is something to hear.</summary>
    public Tape<short>? Samples => IsReady ? _ring : null;

    /// <summary>True if the part that is heard now and the one after it are rendered.</summary>
    public bool IsReady => Ahead > 1;

    /// <summary>Number of rendered parts, from the one that is heard now on.</summary>
    public int Ahead => Volatile.Read(ref _partsMade) - _partsHeard;

    /// <summary>Seconds up to which the loop was heard, counted from its first bar.</summary>
    public double Seconds => from + Volatile.Read(ref _partsHeard) * PartSeconds;

    /// <summary>Called with the position in the ring buffer up to which the samples were heard.</summary>
    public void Follow(double position)
    {
        if ((int)position / Part == _partsHeard % Parts) return;
        Volatile.Write(ref _partsHeard, _partsHeard + 1);
        Request();
    }

    /// <summary>Makes sure that another thread renders the next parts.</summary>
    public void Request()
    {
        if (Volatile.Read(ref _isAtWork) == 0 && Interlocked.Exchange(ref _isAtWork, 1) == 0)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    public void Execute()
    {
        try
        {
            while (!_isOver && !_isBroken && _partsMade - Volatile.Read(ref _partsHeard) < Parts) Render();
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{name}' can't be rendered.", e);
            _isBroken = true;
        }
        if (_isOver)
        {
            _stage?.Dispose();
            _ring?.Dispose();
            return;
        }
        Interlocked.Exchange(ref _isAtWork, 0);
        // If `Dispose` was called meanwhile, its request was ignored: repeat it.
        if (_isOver) Request();
    }

    void Render()
    {
        if (_stage is null)
        {
            _notes = [.. sheet.Notes(0).OrderBy(static note => note.Time)];
            _stage = new(PartSeconds, Math.Min(_notes.Max(SoundSheet.DurationOf), Stage.LongestNote));
            _ring = new(Part * Parts * 2);
            _next = Math.Max(0, _notes.FindIndex(note => note.Time >= from - Early));
        }
        for (var (start, loop) = (from + _partsMade * PartSeconds, sheet.LoopSeconds); _notes[_next].Time + _round * loop < start + PartSeconds;)
        {
            _stage.Play(_notes[_next] with { Time = Math.Max(0, _notes[_next].Time + _round * loop - start) });
            if (++_next == _notes.Count) (_next, _round) = (0, _round + 1);
        }
        Synth.Pack(_stage.FinishPart(sheet.Options), _ring!.Samples[(_partsMade % Parts * Part * 2)..]);
        Volatile.Write(ref _partsMade, _partsMade + 1);
    }

    /// <summary>The memory is freed as soon as no thread renders any more.</summary>
    public void Dispose()
    {
        _isOver = true;
        Request();
    }
}
