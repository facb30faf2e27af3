namespace Fernwick;

/// Shows how many pieces an element still has to collect.
public abstract class AGauge : Component
{
    public abstract void SetValue(int max, int remain);
}

public sealed class Gauge_Number : AGauge
{
    readonly Text _number = null!;

    public override void SetValue(int max, int remain) => _number.SetNumber(remain);
}

/// A bar that fills up with each collected piece.
public sealed class Gauge_Scale : AGauge
{
    readonly Node _gauge = null!;

    public override void SetValue(int max, int remain) => _gauge.Scale = new(1, max < 1 ? 0 : (float)(max - remain) / max);
}
