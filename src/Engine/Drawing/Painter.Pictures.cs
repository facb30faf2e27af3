using System.Numerics;

namespace Engine;

/// Which pixels of a picture are drawn, and when better ones are made.
public sealed partial class Painter
{
    /// So many frames a thing stays as large as it is before its exact pixels are made.
    const int FramesToSharpen = 10;

    readonly HashSet<(Picture Picture, int Length)> missing = [], wished = [];
    volatile bool isMaking;
    Drawable? current;
    bool isAtRest;
    long now;

    /// What is longer than so many screens is seen in part only, near by: its exact pixels would take more memory than all others.
    const float MostScreens = 1.5f;

    /// Pixels along the longer side of the screen.
    internal float ScreenLength { get; set; } = float.PositiveInfinity;

    /// For surfaces that show a single frame: everything is drawn at its exact size at once.
    internal bool IsStill { get; set; }

    /// Whether something could not be drawn yet.
    internal bool IsMissing => missing.Count > 0;

    /// How many pixels one unit of a picture takes that is drawn at this size in the node's units.
    float ScaleOf(Vector2 size) => Math.Max(
        new Vector2(place.M11, place.M12).Length() * Math.Abs(size.X),
        new Vector2(place.M21, place.M22).Length() * Math.Abs(size.Y));

    /// What grows or shrinks is drawn from the pixels that exist; they are made anew, beside the game, when it has come to rest.
    Raster? Find(Picture picture, float scale)
    {
        var length = LengthOf(picture, scale);
        var pixels = picture.Find(length);
        var isExact = pixels?.Length == length;
        if (pixels is null || IsStill && !isExact)
        {
            // Most things that appear are on their way to full size.
            if (!IsStill && current is not null) length = Math.Max(length, LengthOf(picture, scale / GrowthOf(current)));
            missing.Add((picture, length));
            return null;
        }
        if (!isExact && current is { RestingFrames: >= FramesToSharpen }) wished.Add((picture, length));
        pixels.LastUsed = now;
        return pixels;
    }

    int LengthOf(Picture picture, float scale) => (int)Math.Min(picture.LengthAt(scale), ScreenLength * MostScreens);

    /// What the scales of the nodes up to the canvas make of it now, as against its size when all of them are 1.
    static float GrowthOf(Drawable drawable)
    {
        var growth = 1f;
        for (var node = drawable.Node; node is not null && node.Get<Canvas>() is not { IsRoot: true }; node = node.Parent)
            growth *= Math.Max(Math.Abs(node.Scale.X), Math.Abs(node.Scale.Y));
        return Math.Max(growth, 0.05f);
    }

    /// Makes the pixels of everything that could not be drawn, on all cores.
    internal void MakeMissing()
    {
        if (IsMissing) Parallel.ForEach(missing, static item => item.Picture.Make(item.Length));
    }

    /// Between two frames.
    internal void Tidy(long mostBytes)
    {
        atlas?.Tidy(mostBytes);
        if (wished.Count == 0 || isMaking) return;
        isMaking = true;
        ThreadPool.UnsafeQueueUserWorkItem(Make, wished.ToArray(), false);
        wished.Clear();
    }

    void Make((Picture Picture, int Length)[] wishes)
    {
        try
        {
            foreach (var (picture, length) in wishes) picture.Make(length);
        }
        catch (Exception e)
        {
            // What there is stays a little blurred. An error that leaves this thread would end the game.
            Log.Error("Picture", "Sharper pixels can't be made.", e);
        }
        isMaking = false;
    }
}
