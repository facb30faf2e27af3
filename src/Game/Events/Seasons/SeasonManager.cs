namespace Fernwick;

/// The events of a season that concern the player now: first those that run, then those that are over and still have something for them.
public sealed class SeasonManager
{
    /// Events that have begun for the player and still run: only these count what a level brings. One that ends in the middle of a level
    /// counts it, too.
    public readonly HashSet<int> RunningIDs = [];

    readonly List<ASeasonEvent> _activated = [];

    public IReadOnlyList<ASeasonEvent> Activated => _activated;

    /// The fair greets the season at this arrival, or has yet to do so: what there is to do in it shows itself another time.
    public bool HasGreeting { get; set; }

    /// There is one of each kind at a time.
    public T? FindRunning<T>() where T : ASeasonEvent => _activated.OfType<T>().FirstOrDefault(season => RunningIDs.Contains(season.ID));

    public void Refresh(DateTime localTime)
    {
        _activated.Clear();
        RunningIDs.Clear();
        if (Global.Player is not { } player) return;
        var seasons = DataManager.I.GetAllContentEventDatas().Where(row => player.IsOpenContents(row.contentsType)).Select(ASeasonEvent.Make)
            .ToArray();
        _activated.AddRange(seasons.Where(season => season.IsInTime(localTime)));
        RunningIDs.UnionWith(_activated.Where(static season => season.IsStarted).Select(static season => season.ID));
        _activated.AddRange(seasons.Where(season => !season.IsInTime(localTime) && season.HasNews));
    }

    /// What the calendar says begins for the player, unless the clock is wrong.
    public IEnumerator<Wait> Begin()
    {
        Refresh(GameTimeManager.Now);
        if (Global.Player?.IsAbusingState() is not false) yield break;
        foreach (var season in _activated.Where(static season => !season.IsStarted).ToArray()) yield return season.ProcessStartContent();
        Refresh(GameTimeManager.Now);
    }

    /// The decoration that ended before the player had finished it.
    public SeasonDecoration? FindUnfinished() =>
        DataManager.I.GetAllContentEventDatas().Where(static row => row.IsDecoration && !IsLongOver(row))
            .Select(static row => new SeasonDecoration(row)).FirstOrDefault(static season => season.IsLeftUnfinished);

    /// Nobody wants to hear of it any more.
    static bool IsLongOver(ContentsEventData row) =>
        GameTimeManager.At(row.GetEndTicksInUtc()).AddDays(ConstDataManager.I.Data.seasonEventRewardThresholdDay) < GameTimeManager.UtcNow;
}
