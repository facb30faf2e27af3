namespace Fernwick;

/// <summary>The path of something that is thrown. Gravity is negative if it pulls down.</summary>
public static class Parabola
{
    public static Vector3 CalculateParabolaPos(Vector3 startPos, Vector3 launchVelocity, float gravity, float time) =>
        startPos + launchVelocity * time + Vector3.UnitY * (gravity * time * time / 2);

    /// <summary>Calculates the throw whose highest point is `addHeight` above the higher end.</summary>
    public static void CalculateParabolaLaunchVelocity(Vector3 startPos, Vector3 endPos, float addHeight, float gravity, out Vector3 launchVelocity,
        out float duration)
    {
        var rise = Math.Max(startPos.Y, endPos.Y) + Math.Max(addHeight, 0) - startPos.Y;
        duration = MathF.Sqrt(-2 * rise / gravity) + MathF.Sqrt(2 * (endPos.Y - startPos.Y - rise) / gravity);
        var upward = MathF.Sqrt(-2 * gravity * rise);
        var along = duration > 0 ? (endPos - startPos) / duration : default;
        launchVelocity = along with { Y = gravity < 0 ? upward : -upward };
    }
}
