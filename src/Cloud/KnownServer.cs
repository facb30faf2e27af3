namespace Fernwick;

/// <summary>A server that the player knows, at one of its addresses. Saved by the game.</summary>
public sealed class KnownServer
{
    /// <summary>`name`: the server's ID, with the address behind it if another server had that ID first.</summary>
    public string address = "", name = "";

    /// <summary>Returns the name by which the game knows the server at this address. That is the server's ID. But anybody can copy an ID: so if the
    /// player knows a server with this ID at another address, the name here gets the address, too.
    /// Passes begin with such a name, and go to no other server.</summary>
    public static string NameOf(string id, string address, IReadOnlyCollection<KnownServer> known) =>
        known.FirstOrDefault(server => server.address == address && server.Has(id))?.name
            ?? (known.Any(server => server.Has(id)) ? $"{id}@{address}" : id);

    /// <summary>Returns the name of the server with which a pass or an account begins. It may contain colons, but what follows has none.</summary>
    public static string NameIn(string passOrAccount) => passOrAccount[..Math.Max(0, passOrAccount.LastIndexOf(':'))];

    public bool Has(string id) => name.Split('@')[0] == id;
}
