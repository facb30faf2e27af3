namespace Fernwick;

/// Makes the moves of a level that plays by itself.
public abstract class AAutoPlayer : AAuto
{
    /// The kind of player, as it stands in play logs.
    public abstract int Version { get; }

    /// At each start of a level.
    public abstract void Init(AAutoConfig? config);

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAutoPlayer>() == this) World.Set<AAutoPlayer>(null);
        base.OnDestroy();
    }
}
