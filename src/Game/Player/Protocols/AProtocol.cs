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

    /// Whether the player has won, spent or chosen something: that alone is news for the player's other computers. What a start, a new day
    /// or a refill does, they do too; what was paid for has an ID, and reaches them by that.
    protected virtual bool IsDeed(ARequestParam request, AResponseParam response) => true;

    /// Applies the rules to the record; it may also make a new one.
    protected virtual AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        new ResponseParam_Empty { errorCode = ProtocolErrorCode.DoNothing };

    /// What the analytics say that currencies were spent on.
    protected virtual string ItemName(ARequestParam request) => $"{ProtocolID}";

    /// What this computer notes beside the record, and what the change settles or begins: both are kept, or neither.
    protected virtual void KeepNotes(ARequestParam request, AResponseParam response) { }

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
        if (NotesKeeper.I?.GetNotes() is not { } notes)
        {
            onResponse?.Invoke(new ResponseParam_Empty { errorCode = ProtocolErrorCode.NoUserInfo });
            return Wait.NextFrame;
        }
        request.userID = notes.ID;
        request.ticks = GameTimeManager.UtcNow.Ticks;
        return ProtocolManager.StartRoutine(Process(request, onResponse));
    }

    IEnumerator<Wait> Process(ARequestParam request, Action<AResponseParam?>? onResponse)
    {
        _running++;
        using var dimmer = EnableDimmer ? TopDimmer.I?.Hold(_dimmerID) : null;
        try
        {
            var key = RecordKeeper.MakeKey(request.userID);
            var now = GameTimeManager.UtcNow;
            var response = Handle(key, request, now);

            var hasOtherRuns = response.record is { HasOtherRuns: true };
            if (!Instantly) yield return Wait.NextFrame;
            // Another request may have been answered at once meanwhile: its change is there, too.
            if (response.record is { } own && RecordKeeper.I.LoadRecord(key) is { } latest && latest != own)
            {
                latest.Paid.AddRange(own.Paid);
                response.record = latest;
            }
            Response(response, onResponse);
            if (hasOtherRuns) ProtocolManager.TellOtherRuns();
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
            AResponseParam response;
            List<Action<PlayerNotes>> notes;
            using (NotesKeeper.I.HoldBack(out notes)) response = OnRequest(request, now, ref record);
            if (record is { HasOtherRuns: true }) response = FollowRuns(response, record);
            Keep(key, record, request, response, notes);
            return response;
        }
        catch (Exception e)
        {
            Log.Error("Protocol", $"{ProtocolID} failed.", e);
            return new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
        }
    }

    /// The clock has leapt, and what the player touched belonged to another run of an event: that is no fault.
    static AResponseParam FollowRuns(AResponseParam response, PlayerRecord record)
    {
        if (response.IsFault) response = new ResponseParam_Empty { errorCode = ProtocolErrorCode.OtherRun };
        response.record ??= record;
        return response;
    }

    /// What time gives back.
    protected static void Refill(PlayerRecord? record, DateTime now)
    {
        if (record is null) return;
        foreach (var refillable in Refillable.All) refillable.Refill(record, now);
    }

    /// A copy of the stored record, with what time has given back since.
    PlayerRecord? Take(string key, DateTime now)
    {
        var record = RecordKeeper.I.LoadRecord(key)?.Clone();
        record?.FollowClock(now.Ticks);
        Refill(record, now);
        return record;
    }

    void Keep(string key, PlayerRecord? record, ARequestParam request, AResponseParam response, List<Action<PlayerNotes>> notes)
    {
        var ticks = GameTimeManager.UtcNow.Ticks;
        UpdateTimeState(record, ticks);
        record?.lastSaveTicks = Math.Max(record.lastSaveTicks, ticks);
        GameTimeManager.Watch(record?.lastClockTicks ?? 0);
        var before = RecordKeeper.I.LoadRecord(key);
        if (before is not null && record is not null) FairEvents.KeepOtherRuns(before, record);
        var isSuccess = response.errorCode == ProtocolErrorCode.Success;
        var isDeed = record is not null && isSuccess && IsDeed(request, response);
        if (isDeed) record!.deeds++;
        SaveRecord(key, record, response.canSaveRecord, () =>
        {
            NotesKeeper.I.Change(notes);
            if (!isSuccess) return;
            KeepNotes(request, response);
            if (isDeed && !RecordKeeper.I.NotesOn(request.userID).isNew)
                RecordKeeper.I.ChangeNotes(request.userID, static notes => notes.isNew = true);
        });
        if (before is not null && record is not null) RecordKeeper.I.OnChanged(ItemName(request), before, record);
    }

    void SaveRecord(string key, PlayerRecord? record, bool canSave, Action writeNotes)
    {
        if (canSave)
        {
            RecordKeeper.I.SaveRecord(key, record, writeNotes);
            return;
        }
        RecordKeeper.I.SetRecord(key, record);
        Log.Info("Save", $"[Save] PlayerRecord is not saved. ProtocolID:{ProtocolID}");
    }

    static void Response(AResponseParam response, Action<AResponseParam?>? onResponse)
    {
        response.ticks = GameTimeManager.UtcNow.Ticks;
        if (response.IsFault) Log.Error("Protocol", $"Protocol response error. ErrorCode : {response.errorCode}");
        else if (response.errorCode != 0) Log.Info("Protocol", $"Protocol response != Success(0). ResponseCode : {response.errorCode}");
        onResponse?.Invoke(response);
    }

    public static void UpdateTimeState(PlayerRecord? record, long ticks)
    {
        if (record is null) return;
        if (PlayerRecord.IsSetBack(record.lastFutureTicks, ticks))
            Log.Info("Protocol",
                $"--- [Abusing]AProtocol.Process:Abusing has detected:{GameTimeManager.At(ticks)}. "
                    + $"\nlastFuture:{GameTimeManager.At(record.lastFutureTicks)} ---");
        record.NoteTime(ticks);
    }
}
