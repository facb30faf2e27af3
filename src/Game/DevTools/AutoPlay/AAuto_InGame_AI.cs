namespace Fernwick;

/// Makes the moves of a level that plays by itself.
public abstract class AAuto_InGame_AI : AAuto
{
    /// The kind of player, as it stands in play logs.
    public abstract int Version { get; }

    /// At each start of a level.
    public abstract void Init(AAutoConfig? config);

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAuto_InGame_AI>() == this) World.Set<AAuto_InGame_AI>(null);
        base.OnDestroy();
    }
}
