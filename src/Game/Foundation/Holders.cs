namespace Fernwick;

/// A value that a routine shares with whoever waits for it.
public sealed class BoolObject
{
    public bool value;
}

public sealed class IntObject
{
    public int value;
}

public sealed class IntIntObject
{
    public int value1, value2;
}
