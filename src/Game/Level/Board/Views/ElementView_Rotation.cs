namespace Fernwick;

/// Changes from stage to stage in a circle, and has a burst effect for each of them.
public class ElementView_Rotation : ElementView
{
    readonly List<string> _dieEffectPathsFromStage = [];

    /// Path of the burst effect; empty for the element's usual one.
    protected virtual string DieEffectPath => _dieEffectPathsFromStage.ElementAtOrDefault(LastStage - 1) ?? "";

    public override Node? InstantiateDieEffect() =>
        DieEffectPath is { Length: > 0 } path ? World.Find<InGameManager>()?.ShowEffect(path, Node.WorldPosition) : base.InstantiateDieEffect();
}
