using System.Collections.Concurrent;
using System.Numerics;
using Microsoft.Win32.SafeHandles;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>All pictures in one file beside the program, in the format of the graphics library: reading SVG takes a hundred times as long.</summary>
public sealed class PictureBundle
{
    public const string FileName = "pictures";

    sealed record Place(Vector2 Size, long Start, int Length);

    /// <summary>The file of this installation; null in tests and tools, which read the SVG files.</summary>
    internal static PictureBundle? Installed { get; } = Open(Path.Combine(Content.Installation, FileName));

    readonly Dictionary<string, Place> _places = [];
    readonly SafeFileHandle _file;
    readonly DateTime _packed;

    PictureBundle(string path)
    {
        _packed = File.GetLastWriteTimeUtc(path);
        _file = File.OpenHandle(path);
        var head = new byte[sizeof(int)];
        RandomAccess.Read(_file, head, 0);
        head = new byte[BitConverter.ToInt32(head)];
        RandomAccess.Read(_file, head, sizeof(int));
        using var reader = new BinaryReader(new MemoryStream(head));
        long start = sizeof(int) + head.Length;
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (name, place) = (reader.ReadString(),
                new Place(new(reader.ReadSingle(), reader.ReadSingle()), start, reader.ReadInt32()));
            _places[name] = place;
            start += place.Length;
        }
        if (RandomAccess.GetLength(_file) != start) throw new EndOfStreamException();
    }

    static PictureBundle? Open(string path)
    {
        if (Content.IsForDevelopers && !File.Exists(path)) return null;
        try
        {
            return new(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or OverflowException)
        {
            // Only developers can go on without this file: they have the SVG files.
            if (!Content.IsForDevelopers) throw new InvalidDataException($"{path} is damaged.");
            Log.Error("Picture", $"{path} is damaged; build the game anew.", e);
            return null;
        }
    }

    /// <summary>Returns the size of a picture, or null if it is not in this file or was edited since.</summary>
    internal Vector2? SizeOf(string path) => _places.TryGetValue(path, out var place) && !IsEdited(path) ? place.Size : null;

    bool IsEdited(string path) => Content.IsForDevelopers && File.GetLastWriteTimeUtc(Picture.FileOf(path)) > _packed;

    internal unsafe SKPicture? Read(string path)
    {
        var place = _places[path];
        using var data = SKData.Create(place.Length);
        RandomAccess.Read(_file, new Span<byte>((void*)data.Data, place.Length), place.Start);
        return SKPicture.Deserialize(data);
    }

    /// <summary>Packs all pictures into a file, and returns what is wrong with them.</summary>
    public static IReadOnlyCollection<string> Pack(string path)
    {
        var folder = Content.FileOf(Picture.Folder);
        var names = Directory.GetFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folder, file)[..^4].Replace('\\', '/')).Order(StringComparer.Ordinal).ToArray();
        var (pictures, faults) = (new byte[names.Length][], new ConcurrentBag<string>());
        Parallel.For(0, names.Length, i =>
        {
            using var svg = new SKSvg();
            using var data = svg.Load(Picture.FileOf(names[i]))?.Serialize();
            if (data is null) faults.Add($"{Picture.FileOf(names[i])}: error PICTURE: There is no picture in it.");
            pictures[i] = data?.ToArray() ?? [];
        });

        using var head = new MemoryStream();
        using var writer = new BinaryWriter(head);
        writer.Write(names.Length);
        for (var i = 0; i < names.Length; i++)
        {
            var size = Picture.Get(names[i]).Size;
            writer.Write(names[i]);
            writer.Write(size.X);
            writer.Write(size.Y);
            writer.Write(pictures[i].Length);
        }
        // Write another file and rename it: a game that runs meanwhile goes on with the old one.
        var fresh = path + ".new";
        using (var file = File.Create(fresh))
        {
            file.Write(BitConverter.GetBytes((int)head.Length));
            head.WriteTo(file);
            foreach (var picture in pictures) file.Write(picture);
        }
        File.Move(fresh, path, true);
        return faults;
    }
}
