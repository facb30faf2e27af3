namespace Fernwick;

/// The events of a season that concern the player now: first those that run, then those that are over and still have something for them.
public sealed class ContentsEventManager
{
    /// Events that have begun for the player and still run: only these count what a level
    /// brings. One that ends in the middle of a level counts it, too.
    public readonly HashSet<int> lastShownContentEventIDSet = [];

    readonly List<AContentEventLogic> _activatedContentEventList = [];

    public IReadOnlyList<AContentEventLogic> Activated => _activatedContentEventList;

    public void Refresh(DateTime localTime)
    {
        _activatedContentEventList.Clear();
        lastShownContentEventIDSet.Clear();
        if (Global.Player is not { } player) return;
        var logics = DataManager.I.GetAllContentEventDatas().Where(row => player.IsOpenContents(row.contentsType)).Select(AContentEventLogic.Make)
            .ToArray();
        _activatedContentEventList.AddRange(logics.Where(logic => logic.IsInTime(localTime)));
        lastShownContentEventIDSet.UnionWith(_activatedContentEventList.Where(static logic => logic.IsStarted).Select(static logic => logic.ID));
        _activatedContentEventList.AddRange(logics.Where(logic => !logic.IsInTime(localTime) && !IsLongOver(logic.EventData) && logic.HasNews));
    }

    /// What was earned waits for some days after the last one.
    static bool IsLongOver(ContentsEventData row) =>
        GameTimeManager.At(row.GetEndTicksInUtc()).AddDays(ConstDataManager.I.Data.seasonEventRewardThresholdDay) < GameTimeManager.UtcNow;

    // ---- what kind of event an ID names: an event without a row is of none

    public static bool IsDecorationEvent(int contentsEventID) => DataManager.I.GetContentsEventData(contentsEventID) is { IsFrameDeal: false };
}
