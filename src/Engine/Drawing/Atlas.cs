using SkiaSharp;

namespace Engine;

/// <summary>A texture that many pictures share, so that they can be drawn in one call.</summary>
sealed class AtlasPage : Sheet, IDisposable
{
    /// <summary>Free pixels between two pictures on the page. In `Edge` of them the picture's outermost pixels are repeated, so that neighbours on
    /// the screen join without a seam.</summary>
    const int Gap = 4, Edge = 1;

    readonly SKSurface _surface;
    readonly int _width, _height;
    SKImage? _image;
    SKShader? _shader;
    int _x = Gap, _y = Gap, _rowHeight;

    internal AtlasPage(GRContext gpu, int width, int height)
    {
        (_width, _height) = (width, height);
        _surface = SKSurface.Create(gpu, true, new SKImageInfo(width, height));
        _surface.Canvas.Clear(SKColors.Transparent);
    }

    /// <summary>Makes a page that has room for this picture alone.</summary>
    internal static AtlasPage For(GRContext gpu, Raster picture) => new(gpu, picture.Width + 2 * Gap, picture.Height + 2 * Gap);

    internal override SKShader Shader => _shader ??= (_image = _surface.Snapshot()).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Smooth);

    /// <summary>Copies a picture to the page, in rows from the top down. Returns its place, or null if the page is full.</summary>
    internal SKPointI? Add(Raster picture)
    {
        if (_x + picture.Width + Gap > _width) (_x, _y, _rowHeight) = (Gap, _y + _rowHeight + Gap, 0);
        if (_x + picture.Width + Gap > _width || _y + picture.Height + Gap > _height) return null;

        // Free the last image first: otherwise Skia would copy the whole page.
        Release();
        using var pixels = picture.Pixels.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default,
            SKMatrix.CreateTranslation(_x, _y));
        using var paint = new SKPaint { Shader = pixels, BlendMode = SKBlendMode.Src };
        _surface.Canvas.DrawRect(_x - Edge, _y - Edge, picture.Width + 2 * Edge, picture.Height + 2 * Edge, paint);
        var place = new SKPointI(_x, _y);
        _x += picture.Width + Gap;
        _rowHeight = Math.Max(_rowHeight, picture.Height);
        return place;
    }

    void Release()
    {
        _shader?.Dispose();
        _image?.Dispose();
        (_shader, _image) = (null, null);
    }

    public void Dispose()
    {
        Release();
        _surface.Dispose();
    }
}

/// <summary>The textures of one renderer: the pixels that it shows, copied to the graphics card.
/// Used and disposed on the renderer's thread.</summary>
sealed class Atlas(GRContext gpu) : IDisposable
{
    const int PageSize = 2048;

    /// <summary>Pixels along the longer side above which a picture gets a page of its own.</summary>
    const int MaxSharedLength = 1000;

    /// <summary>Limit for the memory of all pages: `Budgets` times the budget of the pictures' own pixels, but at most `Most` bytes. That is
    /// several times as much as the pictures on the screen need.</summary>
    const long Budgets = 4, Most = 240_000_000;

    readonly Dictionary<Raster, (AtlasPage Page, SKPointI At)> _places = [];
    readonly List<AtlasPage> _pages = [];
    AtlasPage? _open;

    /// <summary>Pixels of all pages: now, and when the first frame since the last `Dispose` was drawn.</summary>
    long _pixels, _shown;

    internal (AtlasPage Page, SKPointI At) Find(Raster picture)
    {
        if (_places.TryGetValue(picture, out var place)) return place;
        return _places[picture] = Add(picture);
    }

    (AtlasPage, SKPointI) Add(Raster picture)
    {
        if (picture.Length > MaxSharedLength)
        {
            var own = Keep(AtlasPage.For(gpu, picture), picture.Width * picture.Height);
            return (own, own.Add(picture)!.Value);
        }
        if (_open?.Add(picture) is { } at) return (_open, at);
        _open = Keep(new(gpu, PageSize, PageSize), PageSize * PageSize);
        return (_open, _open.Add(picture)!.Value);
    }

    AtlasPage Keep(AtlasPage page, int size)
    {
        _pages.Add(page);
        _pixels += size;
        return page;
    }

    /// <summary>Called between two frames. Frees all pages if they take too much memory, because they also hold sizes that are no longer shown. What
    /// one frame shows may take any memory, and half as much again: otherwise a large screen would copy all its pictures in each frame.</summary>
    internal void Tidy(long budget)
    {
        const int BytesOfPixel = 4;
        if (_shown == 0) _shown = _pixels;
        if (_pixels * BytesOfPixel > Math.Max(Math.Min(budget * Budgets, Most), _shown * BytesOfPixel * 3 / 2)) Dispose();
    }

    /// <summary>Called between two frames when the card may have lost what it held: frees everything there, also Skia's letters.
    /// The next frame brings it anew.</summary>
    internal void Renew()
    {
        Dispose();
        gpu.PurgeResources();
    }

    public void Dispose()
    {
        foreach (var page in _pages) page.Dispose();
        _pages.Clear();
        _places.Clear();
        (_open, _pixels, _shown) = (null, 0, 0);
    }
}
