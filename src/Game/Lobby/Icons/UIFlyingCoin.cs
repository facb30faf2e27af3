namespace Fernwick;

/// A coin on its way to the purse.
public sealed class UIFlyingCoin : AFlyingIcon
{
    public void MoveTo(Vector2 from, Vector2 to, int index, int count, Action arrived) => StartRoutine(Process(from, to, index, count, arrived));

    IEnumerator<Wait> Process(Vector2 from, Vector2 to, int index, int count, Action arrived)
    {
        yield return Wait.For(Fly(from, to, 1.2f, 0.7f, index, count, true));
        Node.Destroy();
        arrived();
    }
}
