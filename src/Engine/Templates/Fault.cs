namespace Engine;

/// A line in an authored file. The file is named by its path in content/.
public readonly record struct Place(string File, int Line)
{
    public override string ToString() => $"{File}:{Line}";
}

/// Something wrong in an authored file.
public readonly record struct Fault(Place Place, string Message)
{
    public override string ToString() => $"{Place}: {Message}";
}
