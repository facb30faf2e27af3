namespace Fernwick;

/// Whoever plays the game unattended. Stays when scenes change, and plays in silence.
public abstract class AAuto : Component
{
    readonly bool _dontDestroy = true;

    protected sealed override void OnCreate()
    {
        if (_dontDestroy) World.Scenes.Keep(Node);
        World.Sounds.IsEnabled = false;
        OnAwake();
    }

    protected virtual void OnAwake() { }

    /// The last one to go gives the game back its sound and its pace.
    protected override void OnDestroy()
    {
        if (World.Root.Find<AAuto>() is not null) return;
        World.Sounds.IsEnabled = true;
        World.Clock.Scale = 1;
    }
}
