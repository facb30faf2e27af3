namespace Fernwick;

/// A view whose stages follow each other in a circle. Each has a burst effect of its own.
public class ElementView_Rotation : ElementView
{
    readonly List<string> _dieEffectPathsFromStage = [];

    /// Path of the burst effect; empty for the element's usual one.
    protected virtual string DieEffectPath => _dieEffectPathsFromStage.ElementAtOrDefault(LastStage - 1) ?? "";

    public override Node? InstantiateDieEffect() =>
        DieEffectPath is { Length: > 0 } path ? World.Find<InGameManager>()?.ShowEffect(path, Node.WorldPosition) : base.InstantiateDieEffect();
}
