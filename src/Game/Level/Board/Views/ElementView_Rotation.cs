namespace Fernwick;

/// Goes round through its stages, and bursts in a way of its own at each of them.
public class ElementView_Rotation : ElementView
{
    readonly List<string> _dieEffectPathsFromStage = [];

    /// Empty for the burst that it always has.
    protected virtual string DieEffectPath => _dieEffectPathsFromStage.ElementAtOrDefault(LastStage - 1) ?? "";

    public override Node? InstantiateDieEffect() =>
        DieEffectPath is { Length: > 0 } path ? World.Find<InGameManager>()?.ShowEffect(path, Node.WorldPosition) : base.InstantiateDieEffect();
}
