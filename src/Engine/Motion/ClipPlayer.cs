namespace Engine;

/// Plays clips on the nodes from its own down, one at a time. Nodes stay as a clip leaves them.
public sealed class ClipPlayer : Component, IMoving
{
    readonly Dictionary<Clip, ClipRun> runs = [];
    Clip? current;
    ClipRun? run;
    long firstFrame;

    /// The first one is played when none is named.
    public List<Clip> Clips { get; set; } = [];

    /// Plays the first clip whenever it is enabled.
    public bool AutoPlay { get; set; }

    /// Loops all clips or none; each clip as it says if not set.
    public bool? IsLoop { get; set; }

    /// Below 0 clips are played backwards, from their end.
    public float Speed { get; set; } = 1;

    /// Told the texts of the clips' events.
    public event Action<string>? Event;

    public bool IsPlaying => run is { IsPlaying: true };

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        if (AutoPlay) Play();
    }

    protected override void OnDisable()
    {
        World.Tweens.Remove(this);
        Stop();
    }

    public bool IsPlayingClip(string name) => IsPlaying && current!.Name == name;

    /// Seconds that a clip lasts; 0 when there is none of this name.
    public float LengthOf(string name = "") => Find(name)?.FullLength ?? 0;

    /// Always from its start. False when there is no such clip, or when this player is not active.
    public bool Play(string name = "")
    {
        if (!IsActive || Find(name) is not { } clip) return false;
        Begin(clip, Speed < 0 ? clip.FullLength : 0);
        return true;
    }

    /// Everything stays where it is.
    public void Stop() => run?.Stop();

    /// Shows how the clip ends, without playing it.
    public void JumpToEnd(string name = "")
    {
        if (Find(name) is not { } clip) return;
        Begin(clip, clip.FullLength);
        Stop();
    }

    Clip? Find(string name)
    {
        foreach (var clip in Clips) if (name == "" || clip.Name == name) return clip;
        return null;
    }

    void Begin(Clip clip, float at)
    {
        Stop();
        current = clip;
        firstFrame = World.Clock.Frame;
        if (!runs.TryGetValue(clip, out run)) runs[clip] = run = new(clip, Node);
        run.Start(at, IsLoop ?? clip.IsLoop);
    }

    void IMoving.Move(Clock clock)
    {
        if (IsPlaying) run!.Advance(firstFrame == clock.Frame ? 0 : clock.Delta * Speed, Event);
    }
}
