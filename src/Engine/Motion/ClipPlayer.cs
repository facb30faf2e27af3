namespace Engine;

/// <summary>Plays clips on its node and those below, one at a time. Nodes stay as a clip leaves them.</summary>
public sealed class ClipPlayer : Component, IMoving
{
    readonly Dictionary<Clip, ClipRun> _runs = [];
    Clip? _current;
    ClipRun? _run;
    long _firstFrame;

    /// <summary>All clips that this component can play. Without a name, `Play` takes the first one.</summary>
    public List<Clip> Clips { get; set; } = [];

    /// <summary>Plays the first clip whenever this component is enabled.</summary>
    public bool AutoPlay { get; set; }

    /// <summary>Makes all clips loop, or none; null leaves that to each clip.</summary>
    public bool? IsLoop { get; set; }

    /// <summary>Factor for the time. Below 0, clips are played backwards from their end.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Raised with the text of each event in a clip.</summary>
    public event Action<string>? Event;

    public bool IsPlaying => _run is { IsPlaying: true };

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

    public bool IsPlayingClip(string name) => IsPlaying && _current!.Name == name;

    /// <summary>Seconds that a clip lasts; 0 when there is none of this name.</summary>
    public float LengthOf(string name = "") => Find(name)?.FullLength ?? 0;

    /// <summary>Plays a clip from its start. Returns false if there is none of this name, or this player is not active.</summary>
    public bool Play(string name = "")
    {
        if (!IsActive || Find(name) is not { } clip) return false;
        Begin(clip, Speed < 0 ? clip.FullLength : 0);
        return true;
    }

    /// <summary>Ends the clip. Its nodes stay where they are.</summary>
    public void Stop() => _run?.Stop();

    /// <summary>Shows the end of a clip without playing it.</summary>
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
        _current = clip;
        _firstFrame = World.Clock.Frame;
        if (!_runs.TryGetValue(clip, out _run)) _runs[clip] = _run = new(clip, Node);
        _run.Start(at, IsLoop ?? clip.IsLoop);
    }

    void IMoving.Move(Clock clock)
    {
        if (IsPlaying) _run!.Advance(_firstFrame == clock.Frame ? 0 : clock.Delta * Speed, Event);
    }
}
