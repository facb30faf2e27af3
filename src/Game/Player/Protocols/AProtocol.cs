namespace Fernwick;

/// One kind of change to the player record. It works on a copy, which takes the record's place only when the handler has succeeded.
public abstract partial class AProtocol
{
    string _dimmerID = "";
    int _running;

    /// Answers within the request, without waiting for a frame.
    public virtual bool Instantly { get; set; }
    public bool IsRunning => _running > 0;
    public ProtocolManager ProtocolManager { get; private set; } = null!;

    public abstract ProtocolID ProtocolID { get; }

    /// Taps are refused meanwhile.
    protected virtual bool EnableDimmer => true;

    /// The handler is OnRequestRoutine then.
    protected virtual bool IsRequestCoroutine => false;
    protected virtual bool CanUpdateServerUserData => true;

    /// Applies the rules to the record; it may also make a new one.
    protected virtual AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record) =>
        new ResponseParam_Empty { errorCode = ProtocolErrorCode.DoNothing };

    /// What this computer notes beside the record, and what the change settles or begins: both are kept, or neither.
    protected virtual void KeepNotes(ARequestParam request, AResponseParam response) { }

    protected virtual IEnumerator<Wait> OnRequestRoutine(ARequestParam request, DateTime now, RoutineProtocolHolder holder)
    {
        yield return Wait.NextFrame;
    }

    public void Init(ProtocolManager manager) => (ProtocolManager, _dimmerID) = (manager, ProtocolID.ToString());

    /// The callback belongs to this request: another one for the same protocol does not take it.
    public Wait Request(ARequestParam? request, Action<AResponseParam?>? onResponse)
    {
        if (request is null)
        {
            Log.Error("Protocol", "No RequestParam");
            onResponse?.Invoke(new ResponseParam_Empty { errorCode = ProtocolErrorCode.NoRequestParam });
            return Wait.NextFrame;
        }
        if (UserLocalInfoManager.I?.GetUserInfo() is not { } user)
        {
            onResponse?.Invoke(new ResponseParam_Empty { errorCode = ProtocolErrorCode.NoUserInfo });
            return Wait.NextFrame;
        }
        request.userID = user.ID;
        request.timeTicks = GameTimeManager.UtcNow.Ticks;
        return ProtocolManager.StartRoutine(Process(request, onResponse));
    }

    IEnumerator<Wait> Process(ARequestParam request, Action<AResponseParam?>? onResponse)
    {
        _running++;
        using var dimmer = EnableDimmer ? TopDimmer.I?.Hold(_dimmerID) : null;
        try
        {
            var key = NetworkCommon.MakeServerUserDataKey(request.userID);
            var now = GameTimeManager.UtcNow;
            AResponseParam? response;
            if (IsRequestCoroutine)
            {
                var holder = new RoutineProtocolHolder();
                yield return Wait.For(Guard(HandleInSteps(key, request, now, holder), holder));
                response = holder.responseParam;
            }
            else response = Handle(key, request, now);

            if (!Instantly) yield return Wait.NextFrame;
            Response(response, onResponse);
            if (!Instantly) yield return Wait.NextFrame;
        }
        finally
        {
            _running--;
        }
    }

    /// After an error the record is as it was before, and the caller is told.
    AResponseParam Handle(string key, ARequestParam request, DateTime now)
    {
        try
        {
            var record = Take(key, now);
            var response = OnRequest(request, now, ref record);
            Keep(key, record, request, response, true);
            return response;
        }
        catch (Exception e)
        {
            return Fail(e);
        }
    }

    /// The same for a handler that takes several frames.
    IEnumerator<Wait> HandleInSteps(string key, ARequestParam request, DateTime now, RoutineProtocolHolder holder)
    {
        holder.serverUserData = Take(key, now);
        using var steps = OnRequestRoutine(request, now, holder);
        while (steps.MoveNext()) yield return steps.Current;
        Keep(key, holder.serverUserData, request, holder.responseParam, holder.saveServerUsreData);
    }

    IEnumerator<Wait> Guard(IEnumerator<Wait> steps, RoutineProtocolHolder holder)
    {
        using (steps)
        {
            while (true)
            {
                try
                {
                    if (!steps.MoveNext()) yield break;
                }
                catch (Exception e)
                {
                    holder.responseParam = Fail(e);
                    yield break;
                }
                yield return steps.Current;
            }
        }
    }

    ResponseParam_Empty Fail(Exception e)
    {
        Log.Error("Protocol", $"{ProtocolID} failed.", e);
        return new() { errorCode = ProtocolErrorCode.Fail };
    }

    /// A copy of the stored record, with what time has given back since.
    ServerUserData? Take(string key, DateTime now)
    {
        var record = FakeServer.I.LoadServerUserData(key)?.Clone();
        record?.FollowClock(now.Ticks);
        Refill(record, now);
        return record;
    }

    void Keep(string key, ServerUserData? record, ARequestParam request, AResponseParam? response, bool save)
    {
        var ticks = GameTimeManager.UtcNow.Ticks;
        UpdateTimeState(record, ticks);
        if (record is not null && response is { isServerUserDataChanged: true }) record.lastSaveTimeTicks = Math.Max(record.lastSaveTimeTicks, ticks);
        if (!save) return;
        var before = FakeServer.I.LoadServerUserData(key);
        SaveServerUserData(key, record, response?.canSaveServerUserData ?? true,
            response is { errorCode: ProtocolErrorCode.Success } ? () => KeepNotes(request, response) : null);
        if (CanUpdateServerUserData && before is not null && record is not null) FakeServer.I.OnChanged(ProtocolID, before, record);
    }

    public void SaveServerUserData(string key, ServerUserData? record, bool canSave, Action? writeNotes = null)
    {
        if (canSave)
        {
            FakeServer.I.SaveServerUserData(key, record, writeNotes);
            return;
        }
        FakeServer.I.SetServerUserData(key, record);
        Log.Info("Save", $"[Save] ServerUserData is not saved. ProtocolID:{ProtocolID}");
    }

    static void Response(AResponseParam? response, Action<AResponseParam?>? onResponse)
    {
        if (response is not null)
        {
            response.timeTicks = GameTimeManager.UtcNow.Ticks;
            if (response.errorCode > (ProtocolErrorCode)10000) Log.Error("Protocol", $"Protocol response error. ErrorCode : {response.errorCode}");
            else if (response.errorCode != 0) Log.Info("Protocol", $"Protocol response != Success(0). ResponseCode : {response.errorCode}");
        }
        onResponse?.Invoke(response);
    }

    public static void UpdateTimeState(ServerUserData? record, long ticks)
    {
        if (record is null) return;
        if (ServerUserData.IsSetBack(record.lastFureTimeTick, ticks))
            Log.Info("Protocol",
                $"--- [Abusing]AProtocol.Process:Abusing has detected:{GameTimeManager.At(ticks)}. "
                    + $"\nlastFuture:{GameTimeManager.At(record.lastFureTimeTick)} ---");
        record.NoteTime(ticks);
    }
}
