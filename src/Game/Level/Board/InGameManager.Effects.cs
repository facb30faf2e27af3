namespace Fernwick;

/// Shows effects on the board. Each effect returns to its pool at its end.
public sealed partial class InGameManager
{
    /// Shows an effect. Returns null if there is no such effect.
    public Node? ShowEffect(string themeSubPath, Vector2 worldPosition)
    {
        var effect = EffectObjManager.InstantiateEffect(themeSubPath);
        if (effect is not null) PutEffect(effect, worldPosition);
        return effect;
    }

    public void PutEffect(Node effect, Vector2 worldPosition)
    {
        effect.SetParent(EffectParent);
        effect.Place(Vector2.Zero);
        effect.WorldPosition = worldPosition;
    }

    public void ReturnEffect(Node effect) => EffectObjManager.DestroyEffect(effect);
}
