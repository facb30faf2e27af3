namespace Fernwick;

/// A small disc with a number, hidden when there is nothing to count.
public sealed class UINumberBadge : Component
{
    Text _numberText = null!;

    public void SetNumber(int number)
    {
        _numberText.SetNumber(number);
        Node.Active = number > 0;
    }
}
