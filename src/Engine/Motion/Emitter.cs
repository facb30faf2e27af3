using System.Numerics;

namespace Engine;

public enum EmitterShape { Point, Circle, Box, Line }

/// A source of particles: sparks, dust, confetti. Two numbers where one would do ("0.4 0.7") are a range that each particle takes its own from.
/// Its chance is its own, so that no effect changes what the rules of a game draw.
public sealed partial class Emitter : Drawable, IMoving
{
    // ---- when

    /// Seconds that it makes particles, after its delay.
    public float Duration { get; set; } = 1;
    public float Delay { get; set; }
    public bool IsLoop { get; set; }

    /// Particles at the start of each loop, and in each second.
    public int Burst { get; set; }
    public float Rate { get; set; }

    /// The most that live at the same time.
    public int Limit { get; set; } = 200;

    /// Begins whenever it is enabled.
    public bool AutoPlay { get; set; } = true;

    /// Begins as if it had played a while already.
    public bool IsPreWarmed { get; set; }

    // ---- where

    public EmitterShape Shape { get; set; }

    /// Width and height; of a circle its radius and how much of that is empty inside; of a line its length.
    public Vector2 ShapeSize { get; set; }

    /// Particles stay behind when the node moves.
    public bool IsWorld { get; set; }

    // ---- how they fly, in units of the node and seconds

    public Vector2 Lifetime { get; set; } = Vector2.One;
    public Vector2 Speed { get; set; }

    /// Degrees, counter-clockwise from the right; particles leave within the angle of Spread round it, from a circle outward.
    public float Direction { get; set; } = 90;
    public float Spread { get; set; } = 360;
    public Vector2 Gravity { get; set; }

    /// The part of its speed that a particle loses in a second, growing with the speed.
    public float Drag { get; set; }

    // ---- how they look

    /// Each particle takes one by chance.
    public List<Picture> Pictures { get; set; } = [];

    /// Taken in turn.
    public List<Color> Colors { get; set; } = [Engine.Color.White];

    /// Height of the picture.
    public Vector2 Size { get; set; } = new(10);

    /// Degrees at the start, and their change in a second.
    public Vector2 Rotation { get; set; }
    public Vector2 Spin { get; set; }

    /// Over the life of a particle, from 0 to 1: what size, alpha and colour are multiplied with, and degrees to be added.
    public Curve? SizeOverLife { get; set; }
    public Curve? AlphaOverLife { get; set; }
    public Curve? ColorOverLife { get; set; }
    public Curve? RotationOverLife { get; set; }
}
