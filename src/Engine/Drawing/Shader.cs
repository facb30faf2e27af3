using System.Collections.Concurrent;
using SkiaSharp;

namespace Engine;

/// <summary>A program of content/Shaders, in Skia's shading language, that colours each pixel of a picture. Its main gets a point of the picture,
/// from (0, 0) at the lower left to (1, 1); "uniform shader picture" reads the picture at such a point.</summary>
public sealed class Shader
{
    const string Folder = "Shaders";

    static readonly ConcurrentDictionary<string, Shader> _known = new();

    Shader(string path, SKRuntimeEffect? effect) => (Path, Effect) = (path, effect);

    public string Path { get; }

    /// <summary>The compiled program. Null if the file is missing or broken: then pictures are drawn as they are.</summary>
    internal SKRuntimeEffect? Effect { get; }

    public static bool Exists(string path) => File.Exists(FileOf(path));

    /// <summary>Returns the shader with this path. Errors in the program go to the log, with their lines.</summary>
    public static Shader Get(string path) => _known.GetOrAdd(path, Read);

    /// <summary>Called when the file has changed: `Get` then reads it again.</summary>
    internal static void Forget(string path) => _known.TryRemove(path, out _);

    static string FileOf(string path) => Content.FileOf(System.IO.Path.Combine(Folder, path + ".sksl"));

    static Shader Read(string path)
    {
        try
        {
            var effect = SKRuntimeEffect.CreateShader(File.ReadAllText(FileOf(path)), out var errors);
            if (effect is null) Log.Error("Shader", $"{Folder}/{path}.sksl is broken: {errors}");
            return new(path, effect);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Shader", $"{Folder}/{path}.sksl can't be read: {e.Message}");
            return new(path, null);
        }
    }

    public override string ToString() => Path;
}
