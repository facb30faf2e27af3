namespace Engine;

/// <summary>The time of one world. Game time follows `Scale`, real time never stands still.</summary>
public sealed class Clock
{
    /// <summary>Most game time in a frame, in seconds before `Scale` is applied:
    /// after a stall the game goes on where it was, instead of leaping ahead.</summary>
    public const float LongestFrame = 0.1f;

    public float Scale { get; set; } = 1;
    public long Frame { get; private set; }

    /// <summary>Game seconds that this frame covers.</summary>
    public float Delta { get; private set; }
    public double Now { get; private set; }

    /// <summary>Real seconds that this frame covers: neither scaled nor cut to `LongestFrame`.</summary>
    public float RealDelta { get; private set; }
    public double RealNow { get; private set; }

    internal void Advance(float seconds)
    {
        Frame++;
        RealDelta = seconds;
        RealNow += seconds;
        Delta = Math.Min(seconds, LongestFrame) * Scale;
        Now += Delta;
    }
}
