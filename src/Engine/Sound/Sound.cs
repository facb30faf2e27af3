using System.Collections.Concurrent;

namespace Engine;

/// <summary>A sound that is written as text in content/Sounds, shared by all worlds. Its folder is its category.</summary>
public sealed class Sound
{
    static readonly Lazy<Dictionary<string, Voice>> _band = new(() =>
        new SoundSheet(File.ReadAllText(Content.FileOf("Sounds/voices.txt")), []).Voices);
    static readonly Lazy<Dictionary<string, string>> _files = new(() =>
        Directory.GetDirectories(Content.FileOf("Sounds")).SelectMany(Directory.GetFiles)
            .ToDictionary(file => Path.GetFileNameWithoutExtension(file)!));
    static readonly ConcurrentDictionary<string, Sound> _known = [];

    /// <summary>Limit for the samples that are kept, in bytes: some sixty effects.</summary>
    const long MaxBytes = 12_000_000;

    static readonly MemoryBudget _budget = new(lately: 1000);

    /// <summary>The samples of a sound at one step of the scale.</summary>
    sealed class Take(Sound sound, int step, Tape<short> samples) : IRemakable
    {
        long _lastPlayed = Environment.TickCount64;

        public Tape<short> Samples => samples;
        public long Bytes { get; } = samples.Samples.Length * sizeof(short);
        public long LastUsed => samples.IsShared ? Environment.TickCount64 : _lastPlayed;

        public void Play() => _lastPlayed = Environment.TickCount64;

        public void Free()
        {
            Volatile.Write(ref sound._takes[step], null);
            Volatile.Write(ref sound._claimed[step], false);
            samples.Dispose();
        }
    }

    readonly SoundSheet? _sheet;
    readonly Take?[] _takes;
    readonly bool[] _claimed;

    Sound(string name, string category, SoundSheet? sheet)
    {
        (Name, Category, _sheet) = (name, category, sheet);
        Seconds = sheet?.Duration ?? 0;
        Duck = (float)(sheet?.Options["duck"] ?? 0);
        _takes = new Take?[(int)(sheet?.Options["climb"] ?? 0)];
        IsJingle = Duck > 0 && !IsLoop && sheet?.Options.Has("tempo") is true;
        _claimed = new bool[_takes.Length];
        // Mark a loop as rendered: each playing of it renders its own samples.
        if (IsLoop) Array.Fill(_claimed, true);
    }

    public string Name { get; }
    public string Category { get; }

    /// <summary>Seconds until the sound has died away; infinite for a loop, 0 for a missing sound.</summary>
    public double Seconds { get; }
    public bool IsLoop => double.IsPositiveInfinity(Seconds);

    /// <summary>Number of pitches. When the sound is played again soon, it climbs to the next one.</summary>
    public int Steps => _takes.Length;

    /// <summary>dB by which the music is softer while this sound plays.</summary>
    public float Duck { get; }

    /// <summary>True for a short piece of music for a great moment, in a tempo of its own.</summary>
    public bool IsJingle { get; }

    public static bool Exists(string name) => _files.Value.ContainsKey(name);

    /// <summary>Returns the sound with this name. A missing or broken one is silent, and the log says so.</summary>
    public static Sound Get(string name) => _known.TryGetValue(name, out var sound) ? sound : _known.GetOrAdd(name, Read);

    /// <summary>Called when the file has changed: the sound is read again when it is next asked for.</summary>
    internal static void Forget(string name) => _known.TryRemove(name, out _);

    static Sound Read(string name)
    {
        try
        {
            if (_files.Value.TryGetValue(name, out var file))
                return new(name, Path.GetFileName(Path.GetDirectoryName(file)!), new(File.ReadAllText(file), _band.Value));
            Log.Error("Sound", $"There is no sound '{name}'.");
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{name}' can't be read.", e);
        }
        return new(name, "", null);
    }

    /// <summary>Begins a new playing of a loop, from the start of the phrase that is heard at this second.</summary>
    internal Tune Begin(double seconds) => new(Name, _sheet!, _sheet!.StartOfPhrase(seconds));

    internal static void Tidy(long most, long now) => _budget.Tidy(most, now);

    /// <summary>Returns the samples, to be disposed after use; null until they are rendered.</summary>
    internal Tape<short>? Hold(int step)
    {
        if (Volatile.Read(ref _takes[step]) is not { } take || !take.Samples.TryHold()) return null;
        take.Play();
        return take.Samples;
    }

    /// <summary>Makes sure that another thread renders the samples.</summary>
    internal void Request(int step)
    {
        if (Volatile.Read(ref _takes[step]) is null && !Volatile.Read(ref _claimed[step]))
            ThreadPool.UnsafeQueueUserWorkItem(static job => job.Sound.Render(job.Step), (Sound: this, Step: step), preferLocal: false);
    }

    /// <summary>Renders the samples on this thread, unless another one has begun with them.</summary>
    internal void Render(int step)
    {
        if (Interlocked.Exchange(ref _claimed[step], true)) return;
        try
        {
            var take = new Take(this, step, Synth.Render(_sheet!, step));
            Volatile.Write(ref _takes[step], take);
            _budget.Add(take);
            var now = Environment.TickCount64;
            if (_budget.IsOver(MaxBytes, now)) Tidy(MaxBytes, now);
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{Name}' can't be rendered.", e);
        }
    }
}
