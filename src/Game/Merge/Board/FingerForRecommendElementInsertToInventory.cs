namespace Fernwick;

/// <summary>The finger that moves from a thing to the bag, again and again, as a hint on a full board.</summary>
public sealed class FingerForRecommendElementInsertToInventory : Component
{
    const float MoveSeconds = 1.1f, PauseSeconds = 0.5f;

    public void PlayMoveTween(Vector2 worldPosition) => StartRoutine(Move(Node.Parent!.ToLocal(worldPosition)));

    IEnumerator<Wait> Move(Vector2 target)
    {
        while (true)
        {
            Node.Position = Vector2.Zero;
            yield return Node.MoveTo(target, MoveSeconds).Ease(Ease.InOutQuad);
            yield return Wait.Seconds(PauseSeconds);
        }
    }
}
