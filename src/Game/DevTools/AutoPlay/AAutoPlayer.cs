namespace Fernwick;

/// <summary>Base of the automatic players that make the moves of a level.</summary>
public abstract class AAutoPlayer : AAuto
{
    /// <summary>Version number of the automatic player, for play logs.</summary>
    public abstract int Version { get; }

    /// <summary>Called at each start of a level.</summary>
    public abstract void Init(AAutoConfig? config);

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAutoPlayer>() == this) World.Set<AAutoPlayer>(null);
        base.OnDestroy();
    }
}
