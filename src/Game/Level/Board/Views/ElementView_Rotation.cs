namespace Fernwick;

/// <summary>A view whose stages follow each other in a circle. Each stage has its own burst effect.</summary>
public class ElementView_Rotation : ElementView
{
    readonly List<string> _dieEffectPathsFromStage = [];

    /// <summary>Path of the burst effect; empty for the usual effect of the element.</summary>
    protected virtual string DieEffectPath => _dieEffectPathsFromStage.ElementAtOrDefault(LastStage - 1) ?? "";

    public override Node? InstantiateDieEffect() =>
        DieEffectPath is { Length: > 0 } path ? World.Find<InGameManager>()?.ShowEffect(path, Node.WorldPosition) : base.InstantiateDieEffect();
}
