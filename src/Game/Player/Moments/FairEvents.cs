namespace Fernwick;

/// <summary>Calls all events at the fair. An error in one of them doesn't stop the others.</summary>
public static class FairEvents
{
    public static IReadOnlyList<AFairEvent> All { get; } = [.. typeof(AFairEvent).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(AFairEvent)) && !type.IsAbstract).OrderBy(static type => type.Name, StringComparer.Ordinal)
        .Select(static type => (AFairEvent)Activator.CreateInstance(type)!).OrderByDescending(static fairEvent => fairEvent.ComesFirst)];

    public static void Welcome(PlayerRecord record, DateTime now) => Tell(fairEvent => fairEvent.OnNewPlayer(record, now));
    public static void EndLevel(PlayerRecord record, EndedLevel level) => Tell(fairEvent => fairEvent.OnLevelEnd(record, level));
    public static void SettleLevel(PlayerView before, PlayerView after) => Tell(fairEvent => fairEvent.OnLevelSettled(before, after));
    public static void PassTime(PlayerRecord record, FairMoment moment) => Tell(fairEvent => fairEvent.OnTimePassed(record, moment));

    public static void Purchase(PlayerRecord record, ShopItemData item, FairMoment moment) =>
        Tell(fairEvent => fairEvent.OnPurchase(record, item, moment));

    public static void ChangeComputer(PlayerRecord record, PlayerRecord before) => Tell(fairEvent => fairEvent.OnOtherComputer(record, before));

    public static bool IsResting(PlayerRecord record, ContentsOpenType type) => All.Any(fairEvent => fairEvent.IsResting(record, type));

    public static void SetClockBack(PlayerRecord record, long now) => Tell(fairEvent => fairEvent.OnClockSetBack(record, now));
    public static void PutClockRight(PlayerRecord record, ClockPutRight clock) => Tell(fairEvent => fairEvent.OnClockPutRight(record, clock));

    /// <summary>Lets each event go on with its run in `OtherRunsData` if that run belongs to the time `now`.
    /// Returns whether any event does.</summary>
    public static bool TakeRunsOf(PlayerRecord record, long now)
    {
        var hasTaken = false;
        Tell(fairEvent => hasTaken |= fairEvent.TakeRunOf(record, now));
        return hasTaken;
    }

    public static void KeepOtherRuns(PlayerRecord before, PlayerRecord record) => Tell(fairEvent => fairEvent.KeepOtherRun(before, record));

    static void Tell(Action<AFairEvent> tell)
    {
        foreach (var fairEvent in All)
        {
            try
            {
                tell(fairEvent);
            }
            catch (Exception e)
            {
                Log.Error("Protocol", $"{fairEvent.GetType().Name} failed.", e);
            }
        }
    }
}
