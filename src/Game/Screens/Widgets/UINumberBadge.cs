namespace Fernwick;

/// <summary>A small disc with a number, hidden for 0.</summary>
public sealed class UINumberBadge : Component
{
    Text _numberText = null!;

    public void SetNumber(int number)
    {
        _numberText.SetNumber(number);
        Node.Active = number > 0;
    }
}
