using System.Numerics;

namespace Engine;

/// How the nodes of a tree move together over a stretch of time. Authored in a file of its own, or inside of what plays it.
public sealed class Clip
{
    /// What it is played by.
    public string Name { get; init; } = "";

    /// Seconds; 0 for as long as its keys and events need.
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

    /// One property of one node.
    public sealed class Track
    {
        /// Path of names from the node that plays it, which itself is "".
        public string Node { get; init; } = "";
        public MotionProperty Property { get; init; } = MotionProperty.Scale;

        /// The values by their times in seconds.
        public Curve Keys { get; init; } = new(Vector2.UnitY);

        /// Shown by the node's sprite or image instead of moving a property: the keys are their numbers, from 0.
        public List<Picture> Pictures { get; init; } = [];
    }

    /// Told to whoever listens to the player. A text like "OnLanded()" or "OnStep(left)" also
    /// calls that method of the nearest component on or above the playing node.
    public sealed class Event
    {
        public float Time { get; init; }
        public string Text { get; init; } = "";
    }
}
