namespace Fernwick;

/// Flies over the board to a cell and hits it there like a booster.
public abstract class AProjectile : Component
{
    const float ArrivalDistance = 0.5f;

    readonly bool _destroyViewOnDestroy = true;
    IDisposable? _move;
    protected ProjectileView? _view;

    /// Unique among the projectiles of the level; 0 before the flight.
    public uint UID { get; private set; }
    public new bool IsDestroyed { get; private set; }

    /// The element that has sent the projectile off; none for skills.
    public Actor Sender { get; private set; }

    protected InGameManager Manager => World.Find<InGameManager>()!;

    /// Starts the flight. `param`: the `Param` record of the class.
    public abstract void Run(object? param);

    public void Init(Actor sender) => (Sender, IsDestroyed) = (sender, false);

    /// Keeps the board busy until `Land` is called.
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

    /// Turns to the target by `mostTurn` degrees at most, and flies on. Returns true if the projectile has arrived. Never flies past the target, even
    /// in a long frame.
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
