namespace Engine;

/// <summary>The condition that a routine waits for before its next step.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { NextFrame, Seconds, RealSeconds, EndOfFrame, Steps, Routine, Tween }

    internal readonly Kind What;
    internal readonly float Time;
    internal readonly object? Target;
    internal readonly Tween Tween;

    Wait(Kind what, float time = 0, object? target = null) => (What, Time, Target) = (what, time, target);

    Wait(Tween tween) => (What, Tween) = (Kind.Tween, tween);

    public static Wait NextFrame => default;

    /// <summary>Waits until this frame was drawn.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Waits for seconds of game time. With 0 or less, the routine goes on at once.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    /// <summary>Waits for seconds of real time, which runs on while game time stands still.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    /// <summary>Runs the inner steps as part of this routine, which goes on in the frame in which they end.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, 0, steps);

    /// <summary>Waits until another routine has ended, also if it was stopped or failed.</summary>
    public static Wait For(Routine routine) => new(Kind.Routine, 0, routine);

    /// <summary>Waits while the tween is playing.</summary>
    public static Wait For(Tween tween) => new(tween);

    public static implicit operator Wait(Routine routine) => For(routine);
    public static implicit operator Wait(Tween tween) => For(tween);
}
