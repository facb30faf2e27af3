namespace Engine;

/// <summary>A line in an authored file. The file is named by its path in content/.</summary>
public readonly record struct Place(string File, int Line)
{
    public override string ToString() => $"{File}:{Line}";
}

/// <summary>Something wrong in an authored file.</summary>
public readonly record struct Fault(Place Place, string Message)
{
    public override string ToString() => $"{Place}: {Message}";
}
