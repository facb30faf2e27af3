namespace Fernwick;

/// <summary>Shows how many pieces an element still has to collect.</summary>
public abstract class AGauge : Component
{
    public abstract void SetValue(int max, int remain);
}

public sealed class Gauge_Number : AGauge
{
    readonly Text _number = null!;

    public override void SetValue(int max, int remain) => _number.SetNumber(remain);
}

/// <summary>A bar that fills up with each collected piece.</summary>
public sealed class Gauge_Scale : AGauge
{
    readonly Node _gauge = null!;

    public override void SetValue(int max, int remain) => _gauge.Scale = new(1, max < 1 ? 0 : (float)(max - remain) / max);
}
