using System.Collections.Concurrent;
using System.Numerics;
using Microsoft.Win32.SafeHandles;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// All pictures in one file beside the program, as the graphics library keeps them: reading SVG takes a hundred times as long.
public sealed class PictureBundle
{
    public const string FileName = "pictures";

    /// From this length on a picture without holes is a landscape, which is also kept as a photograph: drawing one takes a hundred milliseconds.
    const int LeastPhoto = 1200, PhotoLength = 1920, PhotoQuality = 95;

    sealed record Place(Vector2 Size, long Start, int Length, int PhotoBytes);

    /// None in tests and tools, which read the SVG files.
    internal static PictureBundle? Installed { get; } = Open(Path.Combine(Content.Installation, FileName));

    readonly Dictionary<string, Place> places = [];
    readonly SafeFileHandle file;
    readonly DateTime packed;

    PictureBundle(string path)
    {
        packed = File.GetLastWriteTimeUtc(path);
        file = File.OpenHandle(path);
        var head = new byte[sizeof(int)];
        RandomAccess.Read(file, head, 0);
        head = new byte[BitConverter.ToInt32(head)];
        RandomAccess.Read(file, head, sizeof(int));
        using var reader = new BinaryReader(new MemoryStream(head));
        long start = sizeof(int) + head.Length;
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (name, place) = (reader.ReadString(),
                new Place(new(reader.ReadSingle(), reader.ReadSingle()), start, reader.ReadInt32(), reader.ReadInt32()));
            places[name] = place;
            start += place.Length + place.PhotoBytes;
        }
        if (RandomAccess.GetLength(file) != start) throw new EndOfStreamException();
    }

    static PictureBundle? Open(string path)
    {
        if (Content.IsEdited && !File.Exists(path)) return null;
        try
        {
            return new(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or OverflowException)
        {
            // Only those who edit the pictures have others.
            if (!Content.IsEdited) throw new InvalidDataException($"{path} is damaged.");
            Log.Error("Picture", $"{path} is damaged; build the game anew.", e);
            return null;
        }
    }

    /// The size of a picture that is in here and has not been edited since.
    internal Vector2? SizeOf(string path) => places.TryGetValue(path, out var place) && !IsEdited(path) ? place.Size : null;

    bool IsEdited(string path) => Content.IsEdited && File.GetLastWriteTimeUtc(Picture.FileOf(path)) > packed;

    internal SKPicture? Read(string path)
    {
        var place = places[path];
        return SKPicture.Deserialize(Read(place.Start, place.Length));
    }

    byte[] Read(long start, int length)
    {
        var data = new byte[length];
        RandomAccess.Read(file, data, start);
        return data;
    }

    /// The pixels of a landscape. None for other pictures, and at sizes that no photograph has.
    internal SKImage? ReadPhoto(string path, SKImageInfo info)
    {
        var place = places[path];
        if (place.PhotoBytes == 0 || Math.Max(info.Width, info.Height) > PhotoLength) return null;
        using var data = SKData.CreateCopy(Read(place.Start + place.Length, place.PhotoBytes));
        using var codec = SKCodec.Create(data);
        if (codec is null) return null;
        // It is read at eighths of its size, and the next larger one is what makes sharp pixels.
        var near = codec.GetScaledDimensions(MathF.Ceiling(8f * info.Height / codec.Info.Height) / 8);
        using var photo = new SKBitmap(info.WithSize(near.Width, near.Height));
        if (codec.GetPixels(photo.Info, photo.GetPixels()) != SKCodecResult.Success) return null;
        using var fitting = near == info.Size ? photo : photo.Resize(info, new SKSamplingOptions(SKCubicResampler.Mitchell));
        fitting.SetImmutable();
        return SKImage.FromBitmap(fitting);
    }

    /// Packs all pictures. Answers what is wrong with them.
    public static IReadOnlyCollection<string> Pack(string path)
    {
        var folder = Content.FileOf(Picture.Folder);
        var names = Directory.GetFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folder, file)[..^4].Replace('\\', '/')).Order(StringComparer.Ordinal).ToArray();
        var (pictures, photos, faults) = (new byte[names.Length][], new byte[names.Length][], new ConcurrentBag<string>());
        Parallel.For(0, names.Length, i =>
        {
            using var svg = new SKSvg();
            using var data = svg.Load(Picture.FileOf(names[i]))?.Serialize();
            if (data is null) faults.Add($"{Picture.FileOf(names[i])}: error PICTURE: There is no picture in it.");
            pictures[i] = data?.ToArray() ?? [];
            photos[i] = data is null ? [] : Photograph(Picture.Get(names[i]));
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
            writer.Write(photos[i].Length);
        }
        using var file = File.Create(path);
        file.Write(BitConverter.GetBytes((int)head.Length));
        head.WriteTo(file);
        for (var i = 0; i < names.Length; i++)
        {
            file.Write(pictures[i]);
            file.Write(photos[i]);
        }
        return faults;
    }

    static byte[] Photograph(Picture picture)
    {
        if (Math.Max(picture.Size.X, picture.Size.Y) < LeastPhoto) return [];
        using var pixels = picture.Make(PhotoLength).Pixels.PeekPixels();
        if (!pixels.ComputeIsOpaque()) return [];
        using var photo = pixels.Encode(new SKJpegEncoderOptions(PhotoQuality, SKJpegEncoderDownsample.Downsample444,
            SKJpegEncoderAlphaOption.Ignore));
        return photo?.ToArray() ?? [];
    }
}
