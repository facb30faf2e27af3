namespace Fernwick;

/// Shows on the board how much of a count is left.
public abstract class AGauge : Component
{
    public abstract void SetValue(int max, int remain);
}
