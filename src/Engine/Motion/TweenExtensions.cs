using System.Numerics;

namespace Engine;

/// <summary>Makes things move. Each method returns a tween that plays from now on. The moved object may be destroyed before the tween ends.</summary>
public static class TweenExtensions
{
    public static Tween MoveTo(this Node node, Vector2 position, float seconds) => node.Animate(MotionProperty.Position, position, seconds);
    public static Tween MoveWorldTo(this Node node, Vector2 position, float seconds) => node.Animate(MotionProperty.WorldPosition, position, seconds);
    public static Tween MoveAnchoredTo(this Node node, Vector2 position, float seconds) =>
        node.Animate(MotionProperty.AnchoredPosition, position, seconds);
    public static Tween ScaleTo(this Node node, float scale, float seconds) => node.Animate(MotionProperty.Scale, scale, seconds);
    public static Tween ScaleTo(this Node node, Vector2 scale, float seconds) => node.Animate(MotionProperty.Scale, scale, seconds);

    /// <summary>Degrees, counter-clockwise; 720 turns twice.</summary>
    public static Tween RotateTo(this Node node, float degrees, float seconds) => node.Animate(MotionProperty.Rotation, degrees, seconds);

    public static Tween FadeTo(this Drawable drawable, float alpha, float seconds) =>
        Start(drawable.Node, drawable, MotionProperty.Alpha, alpha, seconds);
    public static Tween FadeTo(this Group group, float alpha, float seconds) => Start(group.Node, group, MotionProperty.Alpha, alpha, seconds);

    /// <summary>Moves any property of the node or of one of its components.</summary>
    public static Tween Animate(this Node node, MotionProperty property, MotionValue end, float seconds) =>
        Start(node, property.FindOn(node), property, end, seconds);

    /// <summary>Returns the displacement, from -1 to 1, of something that swings to and fro twice and comes to rest.
    /// `part`: of the time, from 0 to 1.</summary>
    public static float SwingAt(float part) => MathF.Sin(part * MathF.Tau * 2) * (1 - part);

    /// <summary>Calls `apply` in each frame, with a number that goes from `from` to `to`.</summary>
    public static Tween Count(this Node node, float from, float to, float seconds, Action<float> apply)
    {
        var run = node.World.Tweens.AddValue();
        run.Reset(node, null, null, apply);
        (run.Duration, run.Start, run.End) = (seconds, from, to);
        return new Tween(run).Play();
    }

    /// <summary>Moves on a smooth way from the present place through the points. Only the ease changes the speed.</summary>
    public static Tween MoveAlong(this Node node, ReadOnlySpan<Vector2> points, float seconds, bool isWorld = false)
    {
        var property = isWorld ? MotionProperty.WorldPosition : MotionProperty.Position;
        var run = Add(node, node, property, seconds);
        Vector2 here = property.Read(node);
        run.Path = points.Length > 1 && Vector2.Distance(here, points[0]) < 0.001f ? new(points) : new([here, .. points]);
        return new Tween(run).Play();
    }

    /// <summary>Swings around the present place, by `amount` to each side, until it rests there again.</summary>
    public static Tween Shake(this Node node, Vector2 amount, float seconds, int swings = 2)
    {
        var tween = node.MoveTo(amount, seconds).Ease(Ease.Linear);
        ((ValueRun)tween.Run!).Swings = swings;
        return tween;
    }

    /// <summary>Makes an empty sequence, which takes tweens and calls as its steps. It ends without callbacks when the node is destroyed.</summary>
    public static Tween Sequence(this Node node)
    {
        var run = node.World.Tweens.AddSequence();
        run.Reset(node);
        return new Tween(run).Play();
    }

    static Tween Start(Node node, object? target, MotionProperty property, MotionValue end, float seconds)
    {
        if (target is null) Log.Warning("Tween", $"'{node.Path}' has no {property} that could move.");
        var run = Add(node, target, property, seconds);
        run.End = end;
        return new Tween(run).Play();
    }

    static ValueRun Add(Node node, object? target, MotionProperty property, float seconds)
    {
        var run = node.World.Tweens.AddValue();
        run.Reset(node, target, property, null);
        run.Duration = seconds;
        return run;
    }
}
