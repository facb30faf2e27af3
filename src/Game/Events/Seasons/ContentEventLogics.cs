namespace Fernwick;

/// An event of a season as the player meets it.
public abstract class AContentEventLogic(ContentsEventData eventData)
{
    public static AContentEventLogic Make(ContentsEventData row) =>
        row.IsFrameDeal ? new GeneralContentEventFrameDealLogic(row) : new GeneralContentEventDecorationLogic(row);

    public ContentsEventData EventData => eventData;
    public int ID => eventData.ID;
    public long StartTicks => eventData.GetStartTime().Ticks;

    public PlayerRecord.ContentEventData? Info => Global.Player?.GetContentEventInfo(ID);
    public bool IsStarted => Info is { } info && !info.IsReadyToStart();
    public bool IsInTime(DateTime localTime) => eventData.IsInTime(localTime);

    /// Something has happened since the player last looked, or waits to be taken: the popup opens by itself.
    public abstract bool HasNews { get; }

    /// How many things wait for the player in the popup.
    public abstract int RewardCount { get; }

    /// The number on its sign.
    public virtual int AlertCount => RewardCount;

    /// What this device remembers of this run.
    protected PlayerNotes.ContentEventHistory? History => Global.Notes?.GetOrCreateContentEventHistory(ID, StartTicks);

    protected void ChangeHistory(Action<PlayerNotes.ContentEventHistory> change) =>
        Global.ChangeNotes(notes => change(notes.GetOrCreateContentEventHistory(ID, StartTicks)));

    public Wait ProcessStartContent() =>
        Ask(ProtocolID.StartContentEvent, _ =>
        {
            ContentEventLogs.SendContentEventLog(eventData, ContentProgressType.Start, 0);
            World.Current.Sounds.Play(eventData.contentStartBellSoundID);
        });

    public Wait Ask(ProtocolID id, Action<AContentEventProtocol.ResponseParam>? onSuccess = null) =>
        ProtocolManager.I.Ask(id, new AContentEventProtocol.RequestParam { contentsEventID = ID, startTimeTick = StartTicks }, onSuccess);

    /// The player has looked at it.
    public abstract void MarkShown();
}

/// Missions, one after the other, each with a reward and a part of the decoration; at the end the grand prize.
public sealed class GeneralContentEventDecorationLogic(ContentsEventData eventData) : AContentEventLogic(eventData)
{
    bool IsOver => !IsInTime(GameTimeManager.Now);

    public override int RewardCount =>
        Info is { } info
            && (info.GetCurrentMissionData() is { isRewarded: false } mission && mission.IsAchieved()
            || info.IsCompletedButDidNotReceiveFinalReward()) ? 1 : 0;

    /// Whoever was on the way when the event ended hears of it once.
    public override bool HasNews =>
        RewardCount > 0 || IsOver && IsStarted && !Info!.IsCompletedState() && Info.GetAllMissionProgress() > 0
            && History is { isShownComingSoon: false };

    public GameRewardData? GrandPrize =>
        DataManager.I.GetRewardData(DataManager.I.GetContentEventSequenceDataList(EventData.eventSequenceID)
            .MaxBy(static row => row.sequence)?.finalRewardID ?? 0);

    /// Once for each run, the chest tells by itself what it holds.
    public bool TakeFirstLook()
    {
        if (History is not { isShownRewardTooltip: false }) return false;
        ChangeHistory(static history => history.isShownRewardTooltip = true);
        return true;
    }

    public override void MarkShown()
    {
        if (IsOver) ChangeHistory(static history => history.isShownComingSoon = true);
    }
}

/// A picture, wrapped in parts: each can be unwrapped after some levels, free or for what the store takes.
public sealed class GeneralContentEventFrameDealLogic(ContentsEventData eventData) : AContentEventLogic(eventData)
{
    public IEnumerable<ContentsEventFrameDealData> WrappedFrames =>
        DataManager.I.GetContentEventFrameDealData(EventData.frameDealID).Where(frame => !HasFrame(frame.order));
    public bool HasFrame(int order) => Info is { } info && info.frameDealOrderList.Contains(order);
    public int WinCount => Info?.currentObjectiveCount ?? 0;
    public bool IsReady(ContentsEventFrameDealData frame) => WinCount >= frame.winCount;

    /// The part that levels are won for, until it is unwrapped.
    public ContentsEventFrameDealData? FrameToWin => WrappedFrames.Where(static frame => frame.winCount > 0).MinBy(static frame => frame.winCount);

    public override int RewardCount => IsStarted ? WrappedFrames.Count(frame => frame.IsFreeItem && IsReady(frame)) : 0;

    /// Also when nobody has looked for some time.
    public override int AlertCount => Math.Max(RewardCount, IsStarted && WrappedFrames.Any(IsReady) && History is { } history
        && GameTimeManager.HasPassed(history.lastFrameDealForcedShownTick, ConstDataManager.I.Data.collectionDealIconBadgeCooltime) ? 1 : 0);

    /// When another part can be unwrapped, and now and then as long as one waits.
    public override bool HasNews =>
        IsStarted && IsInTime(GameTimeManager.Now) && WrappedFrames.Any(IsReady) && History is { } history
            && (WrappedFrames.Any(frame => IsReady(frame) && frame.winCount > history.shownWinCount)
            || GameTimeManager.UtcNow - GameTimeManager.At(history.lastFrameDealForcedShownTick)
                > TimeSpan.FromMinutes(ConstDataManager.I.Data.collectionDealShowingIntervalCooltime));

    public override void MarkShown() => ChangeHistory(history =>
        (history.lastFrameDealForcedShownTick, history.shownWinCount) = (GameTimeManager.UtcNow.Ticks, WinCount));
}
