namespace Fernwick;

/// <summary>A picture that is wrapped in parts. After some levels, a part can be unwrapped for free or for money.</summary>
public class SeasonPicture(ContentsEventData eventData) : ASeasonEvent(eventData)
{
    public override bool IsCollected => SeasonRules.GetFrames(EventData, Info).All(frame => IsCollectedPart(frame.order));

    protected virtual List<ContentsEventFrameDealData> FramesForSale =>
        SeasonSales.FindForSale(Global.Player!.Record, EventData, GameTimeManager.UtcNow);

    /// <summary>Also counts the parts that are ready to be unwrapped for free.</summary>
    protected override int MissingCount => WrappedFrames.Count();

    public IEnumerable<ContentsEventFrameDealData> WrappedFrames =>
        SeasonRules.GetFrames(EventData, Info).Where(frame => !HasFrame(frame.order));
    public virtual bool HasFrame(int order) => SeasonRules.IsOpen(Global.Player!.Record, EventData, order, GameTimeManager.UtcNow);
    public int WinCount => Info?.currentObjectiveCount ?? 0;
    public bool IsReady(ContentsEventFrameDealData frame) => WinCount >= frame.winCount;
    public bool IsForSale(ContentsEventFrameDealData frame) => FramesForSale.Contains(frame);
    public bool IsNextForSale(ContentsEventFrameDealData frame) => FramesForSale.FirstOrDefault() == frame;

    /// <summary>The part that levels are won for. It stays the same until it is unwrapped.</summary>
    public ContentsEventFrameDealData? FrameToWin => WrappedFrames.Where(static frame => frame.winCount > 0).MinBy(static frame => frame.winCount);

    public override bool IsWhole => !WrappedFrames.Any();

    public override int RewardCount => IsStarted ? WrappedFrames.Count(frame => frame.IsFreeItem && IsReady(frame)) : 0;

    public override bool Invites => IsStarted && WrappedFrames.Any(IsReady) && History is { } history
        && GameTimeManager.HasPassed(history.lastPictureForcedShownTicks, ConstDataManager.I.Data.collectionDealIconBadgeCooltime);

    /// <summary>Parts that can be unwrapped now. After the last day, these are only the free ones that levels were won for.</summary>
    IEnumerable<ContentsEventFrameDealData> ReadyFrames =>
        WrappedFrames.Where(frame => IsReady(frame) && (IsInTime(GameTimeManager.Now) || frame.IsFreeItem && frame.winCount > 0));

    protected override bool IsUnseen => History is { lastPictureForcedShownTicks: 0 };

    /// <summary>Returns what there is to do while the picture isn't whole.</summary>
    public virtual string GetTask() => StringDataManager.I.GetString(WrappedFrames.All(IsReady) ? "season.picture.ready"
        : IsCollected ? "season.picture.again" : EventData.mainPopupBaseDescStrID);

    /// <summary>True if another part can be unwrapped since the last look. During the event, also true if any part can be unwrapped and the picture
    /// hasn't opened by itself for some time. After the event, the player finds the picture in the gallery.</summary>
    public override bool HasNews =>
        IsStarted && ReadyFrames.Any() && History is { } history && (ReadyFrames.Any(frame => frame.winCount > history.shownWinCount)
            || IsInTime(GameTimeManager.Now)
            && GameTimeManager.HasPassed(history.lastPictureForcedShownTicks, ConstDataManager.I.Data.collectionDealShowingIntervalCooltime));

    /// <summary>Notes that the player has looked at the picture. Does nothing before the first day of its event,
    /// so that the picture is new when the event begins.</summary>
    public void MarkShown()
    {
        if (HasBegun) ChangeHistory(history =>
            (history.lastPictureForcedShownTicks, history.shownWinCount) = (GameTimeManager.UtcNow.Ticks, WinCount));
    }
}
