namespace Engine;

/// What a routine waits for before its next step.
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

    /// After this frame was drawn.
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// Game time. 0 or less is no wait at all.
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    /// Time that runs on while the game stands still.
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    /// Runs the inner steps as part of this routine; goes on in the frame in which they end.
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, 0, steps);

    /// Until another routine has ended, however it ends.
    public static Wait For(Routine routine) => new(Kind.Routine, 0, routine);

    /// Until the tween plays no more.
    public static Wait For(Tween tween) => new(tween);

    public static implicit operator Wait(Routine routine) => For(routine);
    public static implicit operator Wait(Tween tween) => For(tween);
}
