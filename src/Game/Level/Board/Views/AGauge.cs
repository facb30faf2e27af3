namespace Fernwick;

/// Shows on the board how much of a count is left.
public abstract class AGauge : Component
{
    public abstract void SetValue(int max, int remain);
}

/// Shows what is left as a number.
public sealed class Gauge_Number : AGauge
{
    readonly Text _number = null!;

    public override void SetValue(int max, int remain) => _number.SetNumber(remain);
}
