using System.Numerics;

namespace Engine;

/// <summary>Moves several nodes together for a stretch of time. Authored in a file of its own, or inside the component that plays it.</summary>
public sealed class Clip
{
    /// <summary>Name by which the clip is played.</summary>
    public string Name { get; init; } = "";

    /// <summary>Length in seconds; 0 for the time of the last key or event.</summary>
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

    /// <summary>Moves one property of one node.</summary>
    public sealed class Track
    {
        /// <summary>Path of names from the node that plays the clip; "" is that node itself.</summary>
        public string Node { get; init; } = "";
        public MotionProperty Property { get; init; } = MotionProperty.Scale;

        /// <summary>Values by their times in seconds.</summary>
        public Curve Keys { get; init; } = new(Vector2.UnitY);

        /// <summary>Pictures for the node's sprite or image to show, instead of moving a property. The keys are then their numbers, from 0.</summary>
        public List<Picture> Pictures { get; init; } = [];
    }

    /// <summary>A text that `ClipPlayer` passes to its listeners. A text like "OnLanded()" or "OnStep(left)" also calls that method of the nearest
    /// component on or above the playing node.</summary>
    public sealed class Event
    {
        public float Time { get; init; }
        public string Text { get; init; } = "";
    }
}
