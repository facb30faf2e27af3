namespace Fernwick;

/// Makes the moves of a level that plays by itself.
public abstract class AAutoPlayer : AAuto
{
    /// Number of this kind of player, for play logs.
    public abstract int Version { get; }

    /// Called at each start of a level.
    public abstract void Init(AAutoConfig? config);

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAutoPlayer>() == this) World.Set<AAutoPlayer>(null);
        base.OnDestroy();
    }
}
