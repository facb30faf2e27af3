namespace Fernwick;

/// A test that needs a server, and so a database.
public sealed class ServerFactAttribute : FactAttribute
{
    public ServerFactAttribute()
    {
        if (!CloudServers.CanRun) Skip = "PostgreSQL is missing on this machine.";
    }
}

/// The same for a table of cases.
public sealed class ServerTheoryAttribute : TheoryAttribute
{
    public ServerTheoryAttribute()
    {
        if (!CloudServers.CanRun) Skip = "PostgreSQL is missing on this machine.";
    }
}
