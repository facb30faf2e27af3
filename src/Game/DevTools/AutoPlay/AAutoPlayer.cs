namespace Fernwick;

/// Base of the automatic players that make the moves of a level.
public abstract class AAutoPlayer : AAuto
{
    /// Version number of the automatic player, for play logs.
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
