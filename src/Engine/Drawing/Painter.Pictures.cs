using System.Numerics;

namespace Engine;

/// <summary>Chooses the pixels with which a picture is drawn, and has better ones made.</summary>
public sealed partial class Painter
{
    /// <summary>Frames that a drawable has to rest before its exact pixels are made.</summary>
    const int FramesToSharpen = 10;

    readonly HashSet<(Picture Picture, int Length)> _missing = [], _wished = [];
    volatile bool _isMaking;
    Drawable? _current;
    bool _isAtRest;
    long _now;

    /// <summary>Limit for the pixels of a picture, in lengths of the screen. A larger picture is only seen in part, and its exact pixels would
    /// take more memory than all others.</summary>
    const float MostScreens = 1.5f;

    /// <summary>Pixels along the longer side of the screen.</summary>
    internal float ScreenLength { get; set; } = float.PositiveInfinity;

    /// <summary>True for surfaces that show a single frame: everything is drawn at its exact size at once.</summary>
    internal bool IsStill { get; set; }

    /// <summary>True if a picture could not be drawn because it has no pixels yet.</summary>
    internal bool IsMissing => _missing.Count > 0;

    /// <summary>Returns how many pixels of the surface one unit of a picture covers. `size`: size of that unit, in the node's units.</summary>
    float ScaleOf(Vector2 size) => Math.Max(
        new Vector2(_place.M11, _place.M12).Length() * Math.Abs(size.X),
        new Vector2(_place.M21, _place.M22).Length() * Math.Abs(size.Y));

    /// <summary>Returns the pixels for a picture, or null if they have to be made first. While it grows or shrinks, the existing ones are used; once
    /// it rests, exact ones are made on another thread.</summary>
    Raster? Find(Picture picture, float scale)
    {
        var length = LengthOf(picture, scale);
        var pixels = picture.Find(length);
        var isExact = pixels?.Length == length;
        if (pixels is null || IsStill && !isExact)
        {
            // Most things that appear are still growing: make the pixels for their full size.
            if (!IsStill && _current is not null) length = Math.Max(length, LengthOf(picture, scale / GrowthOf(_current)));
            _missing.Add((picture, length));
            return null;
        }
        if (!isExact && _current is { RestingFrames: >= FramesToSharpen }) _wished.Add((picture, length));
        pixels.LastUsed = _now;
        return pixels;
    }

    int LengthOf(Picture picture, float scale) => (int)Math.Min(picture.LengthAt(scale), ScreenLength * MostScreens);

    /// <summary>Returns by how much the nodes up to the canvas scale the drawable now.</summary>
    static float GrowthOf(Drawable drawable)
    {
        var growth = 1f;
        for (var node = drawable.Node; node is not null && node.Get<Canvas>() is not { IsRoot: true }; node = node.Parent)
            growth *= Math.Max(Math.Abs(node.Scale.X), Math.Abs(node.Scale.Y));
        return Math.Max(growth, 0.05f);
    }

    /// <summary>Makes the pixels of everything that could not be drawn, on all cores.</summary>
    internal void MakeMissing()
    {
        if (IsMissing) Parallel.ForEach(_missing, static item => item.Picture.Make(item.Length));
    }

    /// <summary>Called between two frames. Starts to make exact pixels for the pictures that `Find` has noted in `_wished`.</summary>
    internal void Tidy(long mostBytes)
    {
        _atlas?.Tidy(mostBytes);
        if (_wished.Count == 0 || _isMaking) return;
        _isMaking = true;
        ThreadPool.UnsafeQueueUserWorkItem(Make, _wished.ToArray(), false);
        _wished.Clear();
    }

    void Make((Picture Picture, int Length)[] wishes)
    {
        try
        {
            foreach (var (picture, length) in wishes) picture.Make(length);
        }
        catch (Exception e)
        {
            // The picture stays a little blurred. Catch everything: an exception that leaves this thread would end the game.
            Log.Error("Picture", "Sharper pixels can't be made.", e);
        }
        _isMaking = false;
    }
}
