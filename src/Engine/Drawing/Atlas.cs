using SkiaSharp;

namespace Engine;

/// A texture that many pictures share, so that they can be drawn in one call.
sealed class AtlasPage : Sheet, IDisposable
{
    /// Free pixels between two pictures on the page. In `Edge` of them the picture's outermost pixels are repeated, so that neighbours on the screen
    /// join without a seam.
    const int Gap = 4, Edge = 1;

    readonly SKSurface surface;
    readonly int width, height;
    SKImage? image;
    SKShader? shader;
    int x = Gap, y = Gap, rowHeight;

    internal AtlasPage(GRContext gpu, int width, int height)
    {
        (this.width, this.height) = (width, height);
        surface = SKSurface.Create(gpu, true, new SKImageInfo(width, height));
        surface.Canvas.Clear(SKColors.Transparent);
    }

    /// Makes a page that has room for this picture alone.
    internal static AtlasPage For(GRContext gpu, Raster picture) => new(gpu, picture.Width + 2 * Gap, picture.Height + 2 * Gap);

    internal override SKShader Shader => shader ??= (image = surface.Snapshot()).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Smooth);

    /// Copies a picture to the page, in rows from the top down. Returns its place, or null if the page is full.
    internal SKPointI? Add(Raster picture)
    {
        if (x + picture.Width + Gap > width) (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
        if (x + picture.Width + Gap > width || y + picture.Height + Gap > height) return null;

        // Free the last image first: otherwise Skia would copy the whole page.
        Release();
        using var pixels = picture.Pixels.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default,
            SKMatrix.CreateTranslation(x, y));
        using var paint = new SKPaint { Shader = pixels, BlendMode = SKBlendMode.Src };
        surface.Canvas.DrawRect(x - Edge, y - Edge, picture.Width + 2 * Edge, picture.Height + 2 * Edge, paint);
        var place = new SKPointI(x, y);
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

/// The textures of one renderer: the pixels that it shows, copied to the graphics card. Used and disposed on the renderer's thread.
sealed class Atlas(GRContext gpu) : IDisposable
{
    const int PageSize = 2048;

    /// Pixels along the longer side above which a picture gets a page of its own.
    const int MaxSharedLength = 1000;

    /// Limit for all pages: this many times the budget of the pictures' own pixels, but not more than this many bytes. What is in use fits several
    /// times.
    const long Budgets = 4, Most = 240_000_000;

    readonly Dictionary<Raster, (AtlasPage Page, SKPointI At)> places = [];
    readonly List<AtlasPage> pages = [];
    AtlasPage? open;
    long pixels;

    internal (AtlasPage Page, SKPointI At) Find(Raster picture)
    {
        if (places.TryGetValue(picture, out var place)) return place;
        return places[picture] = Add(picture);
    }

    (AtlasPage, SKPointI) Add(Raster picture)
    {
        if (picture.Length > MaxSharedLength)
        {
            var own = Keep(AtlasPage.For(gpu, picture), picture.Width * picture.Height);
            return (own, own.Add(picture)!.Value);
        }
        if (open?.Add(picture) is { } at) return (open, at);
        open = Keep(new(gpu, PageSize, PageSize), PageSize * PageSize);
        return (open, open.Add(picture)!.Value);
    }

    AtlasPage Keep(AtlasPage page, int size)
    {
        pages.Add(page);
        pixels += size;
        return page;
    }

    /// Called between two frames. Frees all pages if they take too much memory, because they also hold sizes that are no longer shown.
    internal void Tidy(long budget)
    {
        const int BytesOfPixel = 4;
        if (pixels * BytesOfPixel > Math.Min(budget * Budgets, Most)) Dispose();
    }

    public void Dispose()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
        places.Clear();
        (open, pixels) = (null, 0);
    }
}
