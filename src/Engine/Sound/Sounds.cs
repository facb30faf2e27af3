using System.Runtime.InteropServices;

namespace Engine;

/// One playing of a sound. The default is none.
public readonly record struct PlayingSound(int Id);

/// What a world lets sound. Without a sound device all goes the same way, only unheard.
public sealed class Sounds(Clock clock)
{
    /// The category of which one sound plays at a time: the next one takes over softly.
    public const string Music = "BGM";

    /// A play so soon after the last one of the same effect would only make it louder.
    const double Echo = 0.025;

    /// A play so soon after the last one of the same effect climbs a step.
    const double Climb = 1;

    /// A play so soon after the last one of the same effect belongs to a volley.
    const double Volley = 0.3;

    readonly record struct Entry(int Id, Sound Sound, double End, int Step, float Volume, float Pitch);
    readonly record struct Last(int Id, int Step, double Time);

    readonly List<Entry> playing = [];
    readonly Dictionary<Sound, Last> lasts = [];
    readonly Dictionary<string, SoundCategory> categories = [];
    int lastId;

    /// Takes the sounds to the loudspeakers, where there are any. Loops that play already are heard from then on.
    internal Mixer? Mixer
    {
        get;
        set
        {
            field = value;
            foreach (var entry in playing) if (entry.Sound.IsLoop) Hand(entry);
        }
    }

    /// Off: what plays ends, and nothing starts.
    public bool IsEnabled
    {
        get;
        set
        {
            field = value;
            if (!value) StopAll();
        }
    } = true;

    /// Told the name of each sound that starts.
    public event Action<string>? Started;

    public SoundCategory Category(string name)
    {
        if (!categories.TryGetValue(name, out var category)) categories[name] = category = new() { Name = name };
        return category;
    }

    /// A loop that already plays goes on as it is. Tunes and jingles take over from those that play: two tempos at a time are noise.
    public PlayingSound Play(string name, float volume = 1, float pitch = 1)
    {
        if (!IsEnabled) return default;
        var sound = Sound.Get(name);
        if (sound.Seconds == 0) return default;
        ForgetEnded();
        pitch = Math.Clamp(pitch, 0.25f, 4);
        ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(lasts, sound, out _);
        var (now, pause) = (clock.RealNow, clock.RealNow - last.Time);
        if ((sound.IsLoop || pause < Echo) && IsPlaying(new PlayingSound(last.Id))) return new(last.Id);

        if (last.Id > 0 && pause < Volley) volume *= sound.Again;
        var isMusic = sound.Category == Music;
        if (isMusic) playing.RemoveAll(static entry => entry.Sound.Category == Music);
        if (sound.IsJingle) for (var i = playing.Count - 1; i >= 0; i--) if (playing[i].Sound.IsJingle) StopAt(i);
        last = new(++lastId, last.Id > 0 && pause < Climb ? Math.Min(last.Step + 1, sound.Steps - 1) : 0, now);
        var id = last.Id;
        var entry = new Entry(id, sound, now + sound.Seconds / pitch, last.Step, volume, pitch);
        playing.Add(entry);
        Hand(entry);
        Started?.Invoke(name);
        return new(id);
    }

    void Hand(Entry entry) => Mixer?.Play(entry.Id, entry.Sound, entry.Step, Category(entry.Sound.Category), entry.Sound.Category == Music,
        entry.Volume, entry.Pitch);

    public bool IsPlaying(string name)
    {
        ForgetEnded();
        foreach (var entry in playing) if (entry.Sound.Name == name) return true;
        return false;
    }

    public bool IsPlaying(PlayingSound sound)
    {
        ForgetEnded();
        foreach (var entry in playing) if (entry.Id == sound.Id) return true;
        return false;
    }

    public void Stop(string name)
    {
        for (var i = playing.Count - 1; i >= 0; i--) if (playing[i].Sound.Name == name) StopAt(i);
    }

    public void Stop(PlayingSound sound)
    {
        for (var i = playing.Count - 1; i >= 0; i--) if (playing[i].Id == sound.Id) StopAt(i);
    }

    void StopAt(int index)
    {
        Mixer?.Stop(playing[index].Id);
        playing.RemoveAt(index);
    }

    /// All of a category, or all that plays; music too falls silent at once.
    public void StopAll(string? category = null)
    {
        Mixer?.StopAll(category is null ? null : Category(category));
        for (var i = playing.Count - 1; i >= 0; i--) if (category is null || playing[i].Sound.Category == category) playing.RemoveAt(i);
    }

    /// Renders these sounds in the background, so that their first play is heard at once.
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
        for (var i = playing.Count - 1; i >= 0; i--) if (playing[i].End <= clock.RealNow) playing.RemoveAt(i);
    }
}
