namespace Fernwick;

/// <summary>Finds out whether the player's server has moved to this address. Only the player can say so: anybody can copy a server's ID, and a server
/// that gets the player's passes can do anything with the account.</summary>
public sealed class KnownServers(ICloud cloud)
{
    /// <summary>Name of the server at this address, see `KnownServer.NameOf`; empty until the server answers.</summary>
    string _name = "";

    /// <summary>Address of the server; empty without one.</summary>
    public string PresentAddress => (cloud as RemoteCloud)?.Place ?? "";

    /// <summary>Address at which the player has met this server before; empty unless the player has yet to say whether it is the same one.</summary>
    public string FormerAddress { get; private set; } = "";

    /// <summary>True once it is clear whether the player knows the server.</summary>
    public bool IsSure => _name != "" && FormerAddress == "";

    /// <summary>True if the player's account is at home here: the player has signed in at this address,
    /// or has said that the server has moved here.</summary>
    public bool IsAccountFromHere => IsHere(KnownServer.NameIn(cloud.AccountPass));

    bool IsHere(string name) => PlatformData.Load().servers.Exists(server => server.address == PresentAddress && server.name == name);

    /// <summary>Called at each start with the name of the server.</summary>
    public void Note(string name)
    {
        _name = name;
        if (IsHere(name)) return;
        if (name.Contains('@')) FormerAddress = FindFirst().address;
        else Keep(name);
    }

    /// <summary>Returns the first server with this ID that the player has met.</summary>
    KnownServer FindFirst() => PlatformData.Load().servers.Find(server => server.Has(_name.Split('@')[0]))!;

    void Keep(string name)
    {
        PlatformData.Change(data => data.servers.Add(new() { address = PresentAddress, name = name }));
        (_name, FormerAddress) = (name, "");
    }

    /// <summary>Called with the player's answer. If the server has moved here,
    /// the player goes on with the same account and the same ID as before.</summary>
    public void Answer(bool hasMoved)
    {
        // A player with an account can only sign in here after a yes. So a no may be a mistake, and the next start asks again.
        if (!hasMoved && cloud.AccountPass != "") FormerAddress = "";
        else Keep(hasMoved ? FindFirst().name : _name);
        if (hasMoved) ((RemoteCloud)cloud).Recognise(PlatformData.Load().servers);
    }

    /// <summary>True if a saved game belongs to the account that has just signed in. `noted`: the account of the saved game. A server that has lost
    /// its data has another name, but the same address.</summary>
    public bool IsSame(string account, string noted)
    {
        // Older versions have noted accounts without their server: that is the one of the present pass, or mostly the only one.
        if (noted != "" && !noted.Contains(':'))
            noted = $"{(cloud.AccountPass == "" ? PlatformData.Load().servers.FirstOrDefault()?.name : KnownServer.NameIn(cloud.AccountPass))}:{noted}";
        var server = KnownServer.NameIn(noted);
        return noted == account || noted != "" && noted[server.Length..] == account[KnownServer.NameIn(account).Length..] && IsHere(server);
    }
}
