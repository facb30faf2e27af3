using System.Numerics;

namespace Engine;

/// Moves several nodes together for a stretch of time. Authored in a file of its own, or inside the component that plays it.
public sealed class Clip
{
    /// Name by which the clip is played.
    public string Name { get; init; } = "";

    /// Length in seconds; 0 for the time of the last key or event.
    public float Length { get; init; }
    public bool IsLoop { get; init; }
    public List<Track> Tracks { get; init; } = [];
    public List<Event> Events { get; init; } = [];

    internal float FullLength
    {
        get
        {
            if (Length > 0) return Length;
            var length = 0f;
            foreach (var track in Tracks) length = Math.Max(length, track.Keys.Length);
            foreach (var e in Events) length = Math.Max(length, e.Time);
            return length;
        }
    }

    /// Moves one property of one node.
    public sealed class Track
    {
        /// Path of names from the node that plays the clip; "" is that node itself.
        public string Node { get; init; } = "";
        public MotionProperty Property { get; init; } = MotionProperty.Scale;

        /// Values by their times in seconds.
        public Curve Keys { get; init; } = new(Vector2.UnitY);

        /// Pictures for the node's sprite or image to show, instead of moving a property. The keys are then their numbers, from 0.
        public List<Picture> Pictures { get; init; } = [];
    }

    /// A text that `ClipPlayer` passes to its listeners. A text like "OnLanded()" or "OnStep(left)" also calls that method of the nearest component
    /// on or above the playing node.
    public sealed class Event
    {
        public float Time { get; init; }
        public string Text { get; init; } = "";
    }
}
