namespace Engine;

/// <summary>A track of a clip, on the node that it moves.</summary>
abstract class ClipPart
{
    /// <summary>The node or component that the track changes, and the property.</summary>
    internal abstract (object Target, MotionProperty? Property) Subject { get; }

    internal abstract void Show(float time);

    /// <summary>Sets the value that was there before the clip was first played.</summary>
    internal abstract void Restore();

    /// <summary>Returns null if the node has nothing that the track could move.</summary>
    internal static ClipPart? For(Clip.Track track, Node node)
    {
        if (track.Pictures.Count == 0) return track.Property.FindOn(node) is { } target ? new ValuePart(track, target) : null;
        Drawable? drawable = (Drawable?)node.Get<Sprite>() ?? node.Get<Image>();
        return drawable is null ? null : new PicturePart(track, drawable);
    }

    sealed class ValuePart(Clip.Track track, object target) : ClipPart
    {
        readonly MotionValue _before = track.Property.Read(target);

        internal override (object, MotionProperty?) Subject => (target, track.Property);
        internal override void Show(float time) =>
            track.Property.Write(target, track.Property.IsSwitch ? track.Keys.KeyAt(time) : track.Keys.ValueAt(time));
        internal override void Restore() => track.Property.Write(target, _before);
    }

    sealed class PicturePart : ClipPart
    {
        readonly Clip.Track _track;
        readonly Drawable _drawable;
        readonly Picture? _before;

        internal PicturePart(Clip.Track track, Drawable drawable)
        {
            (_track, _drawable) = (track, drawable);
            _before = drawable is Sprite sprite ? sprite.Picture : ((Image)drawable).Picture;
        }

        internal override (object, MotionProperty?) Subject => (_drawable, null);
        internal override void Show(float time) => Set(_track.Pictures[Math.Clamp((int)_track.Keys.KeyAt(time), 0, _track.Pictures.Count - 1)]);
        internal override void Restore() => Set(_before);

        void Set(Picture? picture)
        {
            if (_drawable is Sprite sprite) sprite.Picture = picture;
            else ((Image)_drawable).Picture = picture;
        }
    }
}
