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

    /// Who sent it off; nobody for skills.
    public Actor Sender { get; private set; }

    protected InGameManager Manager => World.Find<InGameManager>()!;

    /// The parameter is a record of its kind.
    public abstract void Run(object? param);

    public void Init(Actor sender) => (Sender, IsDestroyed) = (sender, false);

    /// The board rests when it has landed.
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

    /// Turns to the target by so many degrees at most, and flies on. True once it has arrived: long frames must not carry it past.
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
