namespace Fernwick;

/// Finds out whether the player's server has moved to this address. Only the player can say so: anybody can copy a server's ID, and a server that
/// gets the player's passes can do anything with the account.
public sealed partial class CloudLink
{
    /// Name of the server at this address, see `KnownServer.NameOf`; empty until the server answers.
    string _serverName = "";

    /// Address of the server; empty without one.
    public string PresentAddress => (cloud as RemoteCloud)?.Place ?? "";

    /// Address at which the player has met this server before; empty unless the player has yet to say whether it is the same one.
    public string FormerAddress { get; private set; } = "";

    /// True if the player's account is at home here: the player has signed in at this address, or has said that the server has moved here.
    public bool IsAccountFromHere =>
        PlatformData.Load().servers.Exists(server => server.address == PresentAddress && server.name == KnownServer.NameIn(_pass));

    /// Called at each start with the name of the server.
    void NoteServer(string name)
    {
        _serverName = name;
        var known = PlatformData.Load().servers;
        if (known.Exists(server => server.address == PresentAddress && server.name == name)) return;
        if (name.Split('@') is [var id, _]) (FormerAddress, HasNews) = (known.Find(server => server.Has(id))!.address, true);
        else KeepServer(name);
    }

    void KeepServer(string name)
    {
        PlatformData.Change(data => data.servers.Add(new() { address = PresentAddress, name = name }));
        (_serverName, FormerAddress) = (name, "");
    }

    /// Called with the player's answer. If the server has moved here, the player goes on with the same account and the same ID as before.
    public void AnswerMoved(bool hasMoved)
    {
        var id = _serverName.Split('@')[0];
        // A player with an account can only sign in here after a yes. So a no may be a mistake, and the next start asks again.
        if (!hasMoved && IsSignedIn) FormerAddress = "";
        else KeepServer(hasMoved ? PlatformData.Load().servers.Find(server => server.Has(id))!.name : _serverName);
        if (!hasMoved) return;
        ((RemoteCloud)cloud).Recognise(PlatformData.Load().servers);
        _debtsElsewhere.Clear();
        _isPassRefused = false;
        AskServer();
    }
}
