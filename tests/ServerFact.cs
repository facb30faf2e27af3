namespace Fernwick;

/// <summary>A test that needs a server, and so a database.</summary>
public sealed class ServerFactAttribute : FactAttribute
{
    public ServerFactAttribute()
    {
        if (!CloudServers.CanRun) Skip = "PostgreSQL is missing on this machine.";
    }
}

/// <summary>A test with a table of cases that needs a server, and so a database.</summary>
public sealed class ServerTheoryAttribute : TheoryAttribute
{
    public ServerTheoryAttribute()
    {
        if (!CloudServers.CanRun) Skip = "PostgreSQL is missing on this machine.";
    }
}
