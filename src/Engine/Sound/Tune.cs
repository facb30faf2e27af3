namespace Engine;

/// One playing of a loop, rendered while it is heard: all of it would take twenty megabytes. The sound device's thread reads the samples, other
/// threads render some seconds ahead.
sealed class Tune(string name, SoundSheet sheet, double from) : IThreadPoolWorkItem, IDisposable
{
    /// Pairs of samples in a part, and parts in the ring buffer, where the next part overwrites the oldest.
    const int Part = Synth.Rate, Parts = 6;
    const double PartSeconds = (double)Part / Synth.Rate;

    /// Seconds that a note may begin before its beat: nobody plays like a clock.
    const double Early = 0.005;

    Stage? stage;
    Tape<short>? ring;
    int partsMade, partsHeard, isAtWork;

    /// All notes in their order; the index of the next one, and the round of the loop in which it is played.
    List<Note> notes = [];
    int next, round;
    volatile bool isOver;

    /// True once a part could not be rendered. The loop then ends in silence.
    bool isBroken;

    /// The ring buffer: after its end, go on at its start. Null until there is something to hear.
    public Tape<short>? Samples => IsReady ? ring : null;

    /// True if the part that is heard now and the one after it are rendered.
    public bool IsReady => Ahead > 1;

    /// Number of rendered parts, from the one that is heard now on.
    public int Ahead => Volatile.Read(ref partsMade) - partsHeard;

    /// Seconds up to which the loop was heard, counted from its first bar.
    public double Seconds => from + Volatile.Read(ref partsHeard) * PartSeconds;

    /// Called with the position in the ring buffer up to which the samples were heard.
    public void Follow(double position)
    {
        if ((int)position / Part == partsHeard % Parts) return;
        Volatile.Write(ref partsHeard, partsHeard + 1);
        Request();
    }

    /// Makes sure that another thread renders the next parts.
    public void Request()
    {
        if (Volatile.Read(ref isAtWork) == 0 && Interlocked.Exchange(ref isAtWork, 1) == 0)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    public void Execute()
    {
        try
        {
            while (!isOver && !isBroken && partsMade - Volatile.Read(ref partsHeard) < Parts) Render();
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{name}' can't be rendered.", e);
            isBroken = true;
        }
        if (isOver)
        {
            stage?.Dispose();
            ring?.Dispose();
            return;
        }
        Interlocked.Exchange(ref isAtWork, 0);
        // `Dispose` was called meanwhile, and its own request was ignored.
        if (isOver) Request();
    }

    void Render()
    {
        if (stage is null)
        {
            notes = [.. sheet.Notes(0).OrderBy(static note => note.Time)];
            stage = new(PartSeconds, Math.Min(notes.Max(SoundSheet.RingsFor), Stage.LongestNote));
            ring = new(Part * Parts * 2);
            next = Math.Max(0, notes.FindIndex(note => note.Time >= from - Early));
        }
        for (var (start, loop) = (from + partsMade * PartSeconds, sheet.LoopSeconds); notes[next].Time + round * loop < start + PartSeconds;)
        {
            stage.Play(notes[next] with { Time = Math.Max(0, notes[next].Time + round * loop - start) });
            if (++next == notes.Count) (next, round) = (0, round + 1);
        }
        Synth.Pack(stage.FinishPart(sheet.Options), ring!.Samples[(partsMade % Parts * Part * 2)..]);
        Volatile.Write(ref partsMade, partsMade + 1);
    }

    /// The memory is freed as soon as no thread renders any more.
    public void Dispose()
    {
        isOver = true;
        Request();
    }
}
