using System.Collections.Concurrent;

namespace Engine;

/// A written sound of content/Sounds, shared by all worlds. The folder that it lies in is its category.
public sealed class Sound
{
    static readonly Lazy<Dictionary<string, Voice>> band = new(() =>
        new SoundSheet(File.ReadAllText(Content.FileOf("Sounds/voices.txt")), []).Voices);
    static readonly Lazy<Dictionary<string, string>> files = new(() =>
        Directory.GetDirectories(Content.FileOf("Sounds")).SelectMany(Directory.GetFiles)
            .ToDictionary(file => Path.GetFileNameWithoutExtension(file)!));
    static readonly ConcurrentDictionary<string, Sound> known = [];

    readonly SoundSheet? sheet;
    readonly Tape<short>?[] samples;
    readonly bool[] claimed;

    Sound(string name, string category, SoundSheet? sheet)
    {
        (Name, Category, this.sheet) = (name, category, sheet);
        Seconds = sheet?.Lasts ?? 0;
        Duck = (float)(sheet?.Options["duck", 0] ?? 0);
        samples = new Tape<short>?[(int)(sheet?.Options["climb", 1] ?? 0)];
        claimed = new bool[samples.Length];
    }

    public string Name { get; }
    public string Category { get; }

    /// How long it can be heard; a loop without end.
    public double Seconds { get; }
    public bool IsLoop => double.IsPositiveInfinity(Seconds);

    /// How many steps it can climb.
    public int Steps => samples.Length;

    /// By how many dB the music steps back while it plays.
    public float Duck { get; }

    public static bool Exists(string name) => files.Value.ContainsKey(name);

    /// A missing or broken sound is silence, and one line in the log.
    public static Sound Get(string name) => known.TryGetValue(name, out var sound) ? sound : known.GetOrAdd(name, Read);

    /// A changed file is read again when it is next asked for.
    internal static void Forget(string name) => known.TryRemove(name, out _);

    static Sound Read(string name)
    {
        try
        {
            if (files.Value.TryGetValue(name, out var file))
                return new(name, Path.GetFileName(Path.GetDirectoryName(file)!), new(File.ReadAllText(file), band.Value));
            Log.Error("Sound", $"There is no sound '{name}'.");
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{name}' can't be read.", e);
        }
        return new(name, "", null);
    }

    /// None until they are rendered.
    internal Tape<short>? Samples(int step) => Volatile.Read(ref samples[step]);

    /// Makes sure that the samples come, from another thread.
    internal void Request(int step)
    {
        if (samples[step] is null && !claimed[step])
            ThreadPool.UnsafeQueueUserWorkItem(static job => job.Sound.Render(job.Step), (Sound: this, Step: step), preferLocal: false);
    }

    /// On this thread, unless another one is at it already.
    internal void Render(int step)
    {
        if (Interlocked.Exchange(ref claimed[step], true)) return;
        try
        {
            Volatile.Write(ref samples[step], Synth.Render(sheet!, step));
        }
        catch (Exception e)
        {
            Log.Error("Sound", $"The sound '{Name}' can't be rendered.", e);
        }
    }
}
