namespace Fernwick;

/// Shows on the board how much of a count is left.
public sealed class Gauge_Number : Component
{
    readonly Text _number = null!;

    public void SetValue(int remain) => _number.SetNumber(remain);
}
