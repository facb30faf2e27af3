namespace Fernwick;

/// <summary>Flies over the board to a cell and hits it there like a booster.</summary>
public abstract class AProjectile : Component
{
    const float ArrivalDistance = 0.5f;

    readonly bool _destroyViewOnDestroy = true;
    IDisposable? _move;
    protected ProjectileView? _view;

    /// <summary>Unique among the projectiles of the level; 0 before the flight.</summary>
    public uint UID { get; private set; }
    public new bool IsDestroyed { get; private set; }

    /// <summary>The element that has sent the projectile off; none for skills.</summary>
    public Actor Sender { get; private set; }

    protected InGameManager Manager => World.Find<InGameManager>()!;

    /// <summary>Starts the flight. `param`: the `Param` record of the class.</summary>
    public abstract void Run(object? param);

    public void Init(Actor sender) => (Sender, IsDestroyed) = (sender, false);

    /// <summary>Keeps the board busy until `Land` is called.</summary>
    public void SetOut(uint uid) => (UID, _move) = (uid, Manager.Board.Lock(InGameLogicLockType.Projectile));
    public void Land() => _move?.Dispose();
    protected override void OnDestroy() => Land();

    public void SetView(ProjectileView? view)
    {
        _view = view;
        view?.Node.SetParent(Node);
    }

    public new virtual void Destroy()
    {
        Manager.ProjectileManager.RemoveProjectile(UID);
        HandBack();
    }

    protected void HandBack()
    {
        IsDestroyed = true;
        if (_destroyViewOnDestroy) _view?.Destroy();
        _view = null;
        Node.Destroy();
    }

    // ---- flight

    protected bool HasArrived(Vector2 target) => Vector2.Distance(target, Node.WorldPosition) < ArrivalDistance;

    /// <summary>Turns to the target by `mostTurn` degrees at most, and flies on. Returns true if the projectile has arrived.
    /// Never flies past the target, even in a long frame.</summary>
    protected bool FlyTo(Vector2 target, float mostTurn, float speed)
    {
        var (way, up) = (target - Node.WorldPosition, Vector2.UnitY.RotateByAngle(Node.Rotation));
        var angle = float.RadiansToDegrees(MathF.Atan2(up.X * way.Y - up.Y * way.X, Vector2.Dot(up, way)));
        Node.Rotation += Math.Clamp(angle, -mostTurn, mostTurn);
        var distance = speed * World.Clock.Delta;
        Node.WorldPosition = way.Length() <= distance ? target : Node.WorldPosition + Vector2.UnitY.RotateByAngle(Node.Rotation) * distance;
        return HasArrived(target);
    }
}
