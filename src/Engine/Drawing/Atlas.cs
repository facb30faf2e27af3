using System.Numerics;
using SkiaSharp;

namespace Engine;

/// Where a picture lies on a page, in pixels from the page's upper left.
readonly record struct AtlasPlace(AtlasPage Page, int X, int Y, int Width, int Height);

/// A sheet that many pictures share, so that they can be drawn in one call.
sealed class AtlasPage(SKSurface surface, int size) : IDisposable
{
    /// Free pixels round each picture, so that no neighbour shines through.
    const int Gap = 2;

    SKImage? image;
    SKShader? shader;
    int x = Gap, y = Gap, rowHeight;

    internal int Size => size;
    internal SKImage Image => image ??= surface.Snapshot();
    internal SKShader Shader => shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));

    /// Rows of pictures from the top down. None when it is full.
    internal AtlasPlace? Add(SKImage picture)
    {
        if (x + picture.Width + Gap > size) (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
        if (x + picture.Width + Gap > size || y + picture.Height + Gap > size) return null;
        Release();
        surface.Canvas.DrawImage(picture, x, y, SKSamplingOptions.Default);
        var place = new AtlasPlace(this, x, y, picture.Width, picture.Height);
        x += picture.Width + Gap;
        rowHeight = Math.Max(rowHeight, picture.Height);
        return place;
    }

    void Release()
    {
        shader?.Dispose();
        image?.Dispose();
        (shader, image) = (null, null);
    }

    public void Dispose()
    {
        Release();
        surface.Dispose();
    }
}

/// The pictures of one renderer, at the scales at which it shows them.
sealed class Atlas(GRContext? gpu) : IDisposable
{
    const int PageSize = 2048;

    /// A picture this large gets a page of its own.
    const int Large = 1000;

    readonly Dictionary<(Picture, int), AtlasPlace> places = [];
    readonly List<AtlasPage> pages = [];
    AtlasPage? open;

    /// None when its pixels don't exist yet: then they are to be made.
    internal bool TryFind(Picture picture, int scale, out AtlasPlace place)
    {
        if (places.TryGetValue((picture, scale), out place)) return true;
        if (!picture.IsRastered(scale)) return false;
        places[(picture, scale)] = place = Add(picture.Raster(scale));
        return true;
    }

    AtlasPlace Add(SKImage pixels)
    {
        if (Math.Max(pixels.Width, pixels.Height) > Large) return Create(Math.Max(pixels.Width, pixels.Height) + 4).Add(pixels)!.Value;
        if (open?.Add(pixels) is { } place) return place;
        open = Create(PageSize);
        return open.Add(pixels)!.Value;
    }

    AtlasPage Create(int size)
    {
        var info = new SKImageInfo(size, size);
        var page = new AtlasPage(gpu is null ? SKSurface.Create(info) : SKSurface.Create(gpu, true, info), size);
        pages.Add(page);
        return page;
    }

    public void Dispose()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
        places.Clear();
    }
}
