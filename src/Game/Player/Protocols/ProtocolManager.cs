namespace Fernwick;

/// <summary>The only way to change the player record: every change is a request to one of its protocols.</summary>
public sealed class ProtocolManager : SingletonComponent<ProtocolManager>
{
    /// <summary>The protocols, each created at its first use.</summary>
    readonly Dictionary<ProtocolID, AProtocol> _protocolDic = [];

    /// <summary>Raised when a leap of the clock has replaced the run of an event. Screens may still show the old run.</summary>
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

    public bool IsRunning
    {
        get
        {
            foreach (var protocol in _protocolDic.Values) if (protocol.IsRunning) return true;
            return false;
        }
    }

    /// <summary>Sends a request from a screen: updates the player for all screens, and then calls `onSuccess` or `onError`. Without `onError`, an
    /// error is only logged. A routine can wait for the result.</summary>
    public Wait Ask<TResponse>(ProtocolID id, ARequestParam request, Action<TResponse>? onSuccess = null, Action<ProtocolErrorCode>? onError = null)
        where TResponse : AResponseParam => Request(id, request, response =>
        {
            if (response?.record is { } record) Global.UpdatePlayer(record);
            if (response is { errorCode: ProtocolErrorCode.Success }) onSuccess?.Invoke((TResponse)response);
            else onError?.Invoke(response?.errorCode ?? ProtocolErrorCode.Fail);
        });

    /// <summary>Sends a request without updating the player for the screens.</summary>
    public Wait Request(ProtocolID id, ARequestParam? request, Action<AResponseParam?>? onResponse)
    {
        if (Find(id) is { } protocol) return protocol.Request(request, onResponse);
        Log.Error("Protocol", $"Not found protocol : {id}");
        onResponse?.Invoke(null);
        return Wait.NextFrame;
    }
}
