using System.Numerics;

namespace Engine;

public enum EmitterShape { Point, Circle, Box, Line }

/// <summary>A source of particles: sparks, dust, confetti. Values of two numbers, such as "0.4 0.7", are ranges: each particle takes its own value
/// from them. The emitter has its own random numbers, so effects never change those that the rules of a game get.</summary>
public sealed partial class Emitter : Drawable, IMoving
{
    // ---- time

    /// <summary>Seconds in which particles are made, after the delay.</summary>
    public float Duration { get; set; } = 1;
    public float Delay { get; set; }
    public bool IsLoop { get; set; }

    /// <summary>Particles at the start of each loop, and particles per second.</summary>
    public int Burst { get; set; }
    public float Rate { get; set; }

    /// <summary>Most particles that live at the same time.</summary>
    public int Limit { get; set; } = 200;

    /// <summary>Starts the emitter whenever it is enabled.</summary>
    public bool AutoPlay { get; set; } = true;

    /// <summary>Starts with particles on their way, as if the emitter had played for a while.</summary>
    public bool IsPreWarmed { get; set; }

    // ---- place

    public EmitterShape Shape { get; set; }

    /// <summary>Width and height of a box; radius of a circle, and of its empty middle; length of a line.</summary>
    public Vector2 ShapeSize { get; set; }

    /// <summary>True if particles stay behind when the node moves.</summary>
    public bool IsWorld { get; set; }

    // ---- flight, in units of the node and seconds

    public Vector2 Lifetime { get; set; } = Vector2.One;
    public Vector2 Speed { get; set; }

    /// <summary>Degrees, counter-clockwise from the right. Particles leave within the angle of `Spread` around this direction;
    /// from a circle, they fly outward.</summary>
    public float Direction { get; set; } = 90;
    public float Spread { get; set; } = 360;
    public Vector2 Gravity { get; set; }

    /// <summary>Strength with which the air slows particles down: with 1, a third of the speed is left after a second, with 2 a seventh.</summary>
    public float Drag { get; set; }

    // ---- look

    /// <summary>Pictures for the particles: each particle shows a random one.</summary>
    public List<Picture> Pictures { get; set; } = [];

    /// <summary>Colours for the particles, used in turn.</summary>
    public List<Color> Colors { get; set; } = [Engine.Color.White];

    /// <summary>Smallest and largest height of a particle's picture.</summary>
    public Vector2 Size { get; set; } = new(10);

    /// <summary>Ranges of the degrees at the start, and of the degrees per second.</summary>
    public Vector2 Rotation { get; set; }
    public Vector2 Spin { get; set; }

    /// <summary>Curves over the life of a particle, from 0 to 1: factors for its size, alpha and colour,
    /// and degrees that are added to its rotation.</summary>
    public Curve? SizeOverLife { get; set; }
    public Curve? AlphaOverLife { get; set; }
    public Curve? ColorOverLife { get; set; }
    public Curve? RotationOverLife { get; set; }
}
