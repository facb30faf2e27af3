using System.Numerics;

namespace Engine;

public enum EmitterShape { Point, Circle, Box, Line }

/// A source of particles: sparks, dust, confetti. Values of two numbers, such as "0.4 0.7", are ranges: each particle takes its own value from them.
/// The emitter has its own random numbers, so effects never change those that the rules of a game get.
public sealed partial class Emitter : Drawable, IMoving
{
    // ---- time

    /// Seconds in which particles are made, after the delay.
    public float Duration { get; set; } = 1;
    public float Delay { get; set; }
    public bool IsLoop { get; set; }

    /// Particles at the start of each loop, and particles per second.
    public int Burst { get; set; }
    public float Rate { get; set; }

    /// Most particles that live at the same time.
    public int Limit { get; set; } = 200;

    /// Starts the emitter whenever it is enabled.
    public bool AutoPlay { get; set; } = true;

    /// Starts with particles on their way, as if the emitter had played for a while.
    public bool IsPreWarmed { get; set; }

    // ---- place

    public EmitterShape Shape { get; set; }

    /// Width and height of a box; radius of a circle, and of its empty middle; length of a line.
    public Vector2 ShapeSize { get; set; }

    /// True if particles stay behind when the node moves.
    public bool IsWorld { get; set; }

    // ---- flight, in units of the node and seconds

    public Vector2 Lifetime { get; set; } = Vector2.One;
    public Vector2 Speed { get; set; }

    /// Degrees, counter-clockwise from the right. Particles leave within the angle of `Spread` around this direction; from a circle, they fly
    /// outward.
    public float Direction { get; set; } = 90;
    public float Spread { get; set; } = 360;
    public Vector2 Gravity { get; set; }

    /// Strength with which the air slows particles down: with 1, a third of the speed is left after a second, with 2 a seventh.
    public float Drag { get; set; }

    // ---- look

    /// Pictures for the particles: each particle shows a random one.
    public List<Picture> Pictures { get; set; } = [];

    /// Colours for the particles, used in turn.
    public List<Color> Colors { get; set; } = [Engine.Color.White];

    /// Smallest and largest height of a particle's picture.
    public Vector2 Size { get; set; } = new(10);

    /// Ranges of the degrees at the start, and of the degrees per second.
    public Vector2 Rotation { get; set; }
    public Vector2 Spin { get; set; }

    /// Curves over the life of a particle, from 0 to 1: factors for its size, alpha and colour, and degrees that are added to its rotation.
    public Curve? SizeOverLife { get; set; }
    public Curve? AlphaOverLife { get; set; }
    public Curve? ColorOverLife { get; set; }
    public Curve? RotationOverLife { get; set; }
}
