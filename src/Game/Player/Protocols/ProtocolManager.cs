namespace Fernwick;

/// The only way to change the player record: every change is a request to one of its protocols.
public sealed class ProtocolManager : SingletonComponent<ProtocolManager>
{
    /// Those that were asked already.
    readonly Dictionary<ProtocolID, AProtocol> _protocolDic = [];

    /// A leap of the clock has put other runs of events in the place of those that the screens show.
    public event Action? OtherRunsTaken;
    internal void TellOtherRuns() => OtherRunsTaken?.Invoke();

    internal AProtocol? Find(ProtocolID id)
    {
        if (_protocolDic.TryGetValue(id, out var protocol)) return protocol;
        if (typeof(AProtocol).Assembly.GetType($"{nameof(Fernwick)}.Protocol_{id}") is { } type)
            Add((AProtocol)Activator.CreateInstance(type)!);
        return _protocolDic.GetValueOrDefault(id);
    }

    public void Add(AProtocol protocol)
    {
        _protocolDic.Add(protocol.ProtocolID, protocol);
        protocol.Init(this);
    }

    /// Whoever must not overlap a running protocol waits for this.
    public bool IsRunning
    {
        get
        {
            foreach (var protocol in _protocolDic.Values) if (protocol.IsRunning) return true;
            return false;
        }
    }

    /// How screens change the player: it asks, shows all screens the player as changed, and then hands over the answer.
    /// An error that the caller has no answer to is left to the log. A routine can wait for the end of it all.
    public Wait Ask<TResponse>(ProtocolID id, ARequestParam request, Action<TResponse>? onSuccess = null, Action<ProtocolErrorCode>? onError = null)
        where TResponse : AResponseParam => Request(id, request, response =>
        {
            if (response?.record is { } record) Global.UpdatePlayer(record);
            if (response is { errorCode: ProtocolErrorCode.Success }) onSuccess?.Invoke((TResponse)response);
            else onError?.Invoke(response?.errorCode ?? ProtocolErrorCode.Fail);
        });

    /// The bare request, for those who are no screens.
    public Wait Request(ProtocolID id, ARequestParam? request, Action<AResponseParam?>? onResponse)
    {
        if (Find(id) is { } protocol) return protocol.Request(request, onResponse);
        Log.Error("Protocol", $"Not found protocol : {id}");
        onResponse?.Invoke(null);
        return Wait.NextFrame;
    }
}
