namespace Fernwick;

public sealed partial class ConstData
{
    public int sinkBlockerScore;
    public int nonFallingBlockerScore;
}
