namespace Engine;

/// A loop that plays, rendered while it is heard: all of it would take twenty megabytes. The sound device's thread follows it, others stay ahead.
sealed class Tune(string name, SoundSheet sheet, double from) : IThreadPoolWorkItem, IDisposable
{
    /// Pairs of samples. So many parts lie in a ring, and the oldest makes room for the next one.
    const int Part = Synth.Rate, Parts = 6;
    const double PartSeconds = (double)Part / Synth.Rate;

    /// So much before its beat a note may begin: nobody plays like a clock.
    const double Early = 0.005;

    Stage? stage;
    Tape<short>? ring;
    int made, heard, isAtWork;

    /// In their order, and which one comes next, in which round.
    List<Note> notes = [];
    int next, round;
    volatile bool isOver;

    /// Where the end of the ring is followed by its start. None until there is something to hear.
    public Tape<short>? Samples => IsReady ? ring : null;

    /// Whether what comes next is there: this part, and the start of the following one.
    public bool IsReady => Ahead > 1;

    /// How many parts are there, that which is heard included.
    public int Ahead => Volatile.Read(ref made) - heard;

    /// How many seconds of it were heard, from its first bar on.
    public double Seconds => from + Volatile.Read(ref heard) * PartSeconds;

    /// Tells how far in the ring it was heard.
    public void Follow(double position)
    {
        if ((int)position / Part == heard % Parts) return;
        Volatile.Write(ref heard, heard + 1);
        Request();
    }

    /// Makes sure that the next parts come, from another thread.
    public void Request()
    {
        if (Volatile.Read(ref isAtWork) == 0 && Interlocked.Exchange(ref isAtWork, 1) == 0)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    public void Execute()
    {
        try
        {
            while (!isOver && made - Volatile.Read(ref heard) < Parts) Render();
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{name}' can't be rendered.", e);
            return;
        }
        if (isOver)
        {
            stage?.Dispose();
            ring?.Dispose();
            return;
        }
        Interlocked.Exchange(ref isAtWork, 0);
        // Over just now, while this still counted as at work.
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
        for (var (start, loop) = (from + made * PartSeconds, sheet.LoopSeconds); notes[next].Time + round * loop < start + PartSeconds;)
        {
            stage.Play(notes[next] with { Time = Math.Max(0, notes[next].Time + round * loop - start) });
            if (++next == notes.Count) (next, round) = (0, round + 1);
        }
        Synth.Pack(stage.FinishPart(sheet.Options), ring!.Samples[(made % Parts * Part * 2)..]);
        Volatile.Write(ref made, made + 1);
    }

    /// Its memory goes when nobody is at work on it.
    public void Dispose()
    {
        isOver = true;
        Request();
    }
}
