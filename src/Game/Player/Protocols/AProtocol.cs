namespace Fernwick;

/// <summary>One kind of change to the player's record. It works on a copy, which replaces the record, even if the answer is a refusal: so check
/// everything before you change anything. Only after an exception the record stays as it was.</summary>
public abstract partial class AProtocol
{
    string _dimmerID = "";
    int _running;

    /// <summary>True if the answer comes within the call, and not some frames later.</summary>
    public virtual bool Instantly { get; set; }
    public bool IsRunning => _running > 0;
    public ProtocolManager ProtocolManager { get; private set; } = null!;

    public abstract ProtocolID ProtocolID { get; }

    /// <summary>True if the player can't tap anything until the answer is there.</summary>
    protected virtual bool EnableDimmer => true;

    /// <summary>True if the player has won, spent or chosen something, so that the new record must be sent to the player's other computers. False for
    /// refills and gifts that each computer adds by itself, and for purchases, which every record gets by their IDs.</summary>
    protected virtual bool IsDeed(ARequestParam request, AResponseParam response) => true;

    /// <summary>Applies the rules to the record. May also create the record.</summary>
    protected virtual AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        new ResponseParam_Empty { errorCode = ProtocolErrorCode.DoNothing };

    /// <summary>Returns the name under which the analytics list what this request spends.</summary>
    protected virtual string ItemName(ARequestParam request) => $"{ProtocolID}";

    /// <summary>Writes what this computer remembers beside the record.
    /// Called after a success, and saved together with the record: both or neither.</summary>
    protected virtual void KeepNotes(ARequestParam request, AResponseParam response) { }

    public void Init(ProtocolManager manager) => (ProtocolManager, _dimmerID) = (manager, ProtocolID.ToString());

    /// <summary>The callback gets the answer to this request only, even if the same protocol runs several times.</summary>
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
            // Another request may have been answered at once in the meantime: return the record with both changes.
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

    /// <summary>After an exception the record stays as it was, and the caller gets `Fail`.</summary>
    AResponseParam Handle(string key, ARequestParam request, DateTime now)
    {
        try
        {
            var record = LoadCopy(key, now);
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

    /// <summary>After a leap of the clock, the player may have touched something of an event's former run.
    /// That is no error, so the answer is `OtherRun`.</summary>
    static AResponseParam FollowRuns(AResponseParam response, PlayerRecord record)
    {
        if (response.IsFault) response = new ResponseParam_Empty { errorCode = ProtocolErrorCode.OtherRun };
        response.record ??= record;
        return response;
    }

    /// <summary>Adds the lives, tickets and energy that time has refilled.</summary>
    protected static void Refill(PlayerRecord? record, DateTime now)
    {
        if (record is null) return;
        foreach (var refillable in Refillable.All) refillable.Refill(record, now);
    }

    /// <summary>Returns a copy of the stored record, brought up to date.</summary>
    PlayerRecord? LoadCopy(string key, DateTime now)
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

    void Response(AResponseParam response, Action<AResponseParam?>? onResponse)
    {
        response.ticks = GameTimeManager.UtcNow.Ticks;
        if (response.IsFault) Log.Error("Protocol", $"Protocol response error. ErrorCode : {response.errorCode} ({ProtocolID})");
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
