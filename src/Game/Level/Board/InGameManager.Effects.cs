namespace Fernwick;

/// <summary>Shows effects on the board. Each effect returns to its pool at its end.</summary>
public sealed partial class InGameManager
{
    /// <summary>Shows an effect. Returns null if there is no such effect.</summary>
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
