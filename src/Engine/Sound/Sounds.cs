using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One playing of a sound. The default value means none.</summary>
public readonly record struct PlayingSound(int Id);

/// <summary>Plays the sounds of a world. Without a sound device everything happens alike, but is not heard.</summary>
public sealed class Sounds(Clock clock)
{
    /// <summary>Category of the tunes. Only one tune plays at a time: the next one takes its place by a cross-fade.</summary>
    public const string Music = "BGM";

    /// <summary>Seconds after a play in which the same effect isn't played again: it would only be louder.</summary>
    const double EchoSeconds = 0.025;

    /// <summary>If the same effect is played again within this many seconds, it sounds one step higher,
    /// up to its last step: see `NextStep`.</summary>
    const double ClimbSeconds = 1;

    readonly record struct Entry(int Id, Sound Sound, double End, int Step, float Volume, float Pitch);
    readonly record struct Last(int Id, int Step, double Time);

    readonly List<Entry> _playing = [];
    readonly Dictionary<Sound, Last> _lasts = [];
    readonly Dictionary<string, SoundCategory> _categories = [];
    int _lastId;

    /// <summary>Mixes the sounds for the sound device; null without a device.
    /// When a mixer is set, loops that were started before can be heard from then on.</summary>
    internal Mixer? Mixer
    {
        get;
        set
        {
            field = value;
            foreach (var entry in _playing) if (entry.Sound.IsLoop) SendToMixer(entry);
        }
    }

    /// <summary>While false, no sound plays. Setting this to false ends all sounds that play.</summary>
    public bool IsEnabled
    {
        get;
        set
        {
            field = value;
            if (!value) StopAll();
        }
    } = true;

    /// <summary>Raised with the name of each sound that starts.</summary>
    public event Action<string>? Started;

    public SoundCategory Category(string name)
    {
        if (!_categories.TryGetValue(name, out var category)) _categories[name] = category = new() { Name = name };
        return category;
    }

    /// <summary>Starts a sound. A loop that plays already just goes on.
    /// A tune ends the last tune, and a jingle the last jingle: two tempos at a time are noise.</summary>
    public PlayingSound Play(string name, float volume = 1, float pitch = 1)
    {
        if (!IsEnabled) return default;
        var sound = Sound.Get(name);
        if (sound.Seconds == 0) return default;
        ForgetEnded();
        pitch = Math.Clamp(pitch, 0.25f, 4);
        ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(_lasts, sound, out _);
        var (now, pause) = (clock.RealNow, clock.RealNow - last.Time);
        if ((sound.IsLoop || pause < EchoSeconds) && IsPlaying(new PlayingSound(last.Id))) return new(last.Id);

        var isMusic = sound.Category == Music;
        if (isMusic) _playing.RemoveAll(static entry => entry.Sound.Category == Music);
        if (sound.IsJingle) for (var i = _playing.Count - 1; i >= 0; i--) if (_playing[i].Sound.IsJingle) StopAt(i);
        last = new(++_lastId, last.Id > 0 && pause < ClimbSeconds ? NextStep(sound, last.Step) : 0, now);
        var id = last.Id;
        var entry = new Entry(id, sound, now + sound.Seconds / pitch, last.Step, volume, pitch);
        _playing.Add(entry);
        SendToMixer(entry);
        Started?.Invoke(name);
        return new(id);
    }

    /// <summary>Long climbs go back an octave, which is five steps, when they have reached the top:
    /// the same high note again and again would hurt.</summary>
    static int NextStep(Sound sound, int step) => step + 1 < sound.Steps ? step + 1 : sound.Steps > 5 ? sound.Steps - 5 : step;

    void SendToMixer(Entry entry) => Mixer?.Play(entry.Id, entry.Sound, entry.Step, Category(entry.Sound.Category), entry.Sound.Category == Music,
        entry.Volume, entry.Pitch);

    public bool IsPlaying(string name)
    {
        ForgetEnded();
        foreach (var entry in _playing) if (entry.Sound.Name == name) return true;
        return false;
    }

    public bool IsPlaying(PlayingSound sound)
    {
        ForgetEnded();
        foreach (var entry in _playing) if (entry.Id == sound.Id) return true;
        return false;
    }

    public void Stop(string name)
    {
        for (var i = _playing.Count - 1; i >= 0; i--) if (_playing[i].Sound.Name == name) StopAt(i);
    }

    public void Stop(PlayingSound sound)
    {
        for (var i = _playing.Count - 1; i >= 0; i--) if (_playing[i].Id == sound.Id) StopAt(i);
    }

    void StopAt(int index)
    {
        Mixer?.Stop(_playing[index].Id);
        _playing.RemoveAt(index);
    }

    /// <summary>Stops all sounds of a category, or all sounds if it is null. Tunes end at once, too, without a cross-fade.</summary>
    public void StopAll(string? category = null)
    {
        Mixer?.StopAll(category is null ? null : Category(category));
        for (var i = _playing.Count - 1; i >= 0; i--) if (category is null || _playing[i].Sound.Category == category) _playing.RemoveAt(i);
    }

    /// <summary>Renders these sounds in the background, so that their first play is heard at once.</summary>
    public void Warm(IReadOnlyList<string> names)
    {
        if (Mixer is null) return;
        ThreadPool.UnsafeQueueUserWorkItem(static names =>
        {
            foreach (var name in names)
                for (int step = 0, steps = Sound.Get(name).Steps; step < steps; step++) Sound.Get(name).Render(step);
        }, names, preferLocal: false);
    }

    void ForgetEnded()
    {
        for (var i = _playing.Count - 1; i >= 0; i--) if (_playing[i].End <= clock.RealNow) _playing.RemoveAt(i);
    }
}
