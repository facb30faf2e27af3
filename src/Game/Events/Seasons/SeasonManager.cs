namespace Fernwick;

/// The events of a season that concern the player now: first those that run, then those that are over and still have something for them.
public sealed class SeasonManager
{
    /// Events that have begun for the player and still run: only these count what a level brings. One that ends in the middle of a level
    /// counts it, too.
    public readonly HashSet<int> RunningIDs = [];

    /// Begun as well, for who is done with these.
    public EncorePicture? Encore { get; private set; }

    readonly List<ASeasonEvent> _activated = [];

    public IReadOnlyList<ASeasonEvent> Activated => _activated;

    /// The fair greets the season at this arrival, or has yet to do so: what there is to do in it shows itself another time.
    public bool HasGreeting { get; set; }

    /// There is one of each kind at a time.
    public T? FindRunning<T>() where T : ASeasonEvent =>
        Encore as T ?? _activated.OfType<T>().FirstOrDefault(season => RunningIDs.Contains(season.ID));

    public void Refresh(DateTime localTime)
    {
        _activated.Clear();
        RunningIDs.Clear();
        Encore = null;
        if (Global.Player is not { } player) return;
        var seasons = DataManager.I.GetAllContentEventDatas().Where(row => player.IsOpenContents(row.contentsType)).Select(ASeasonEvent.Make)
            .ToArray();
        _activated.AddRange(seasons.Where(season => season.IsInTime(localTime)));
        RunningIDs.UnionWith(_activated.Where(static season => season.IsStarted).Select(static season => season.ID));
        _activated.AddRange(seasons.Where(season => !season.IsInTime(localTime) && season.HasNews));
        AddEncore(player.Record, GameTimeManager.At(GameTimeManager.ToUtc(localTime.Ticks)));
    }

    /// It stands before what is whole. A part of it that was won waits for nothing that has begun since.
    void AddEncore(PlayerRecord record, DateTime utcTime)
    {
        if (EncoreRules.Find(record, utcTime) is { } row)
        {
            var encore = new EncorePicture(row);
            _activated.Insert(0, encore);
            if (encore.IsStarted) Encore = encore;
        }
        else if (DataManager.I.GetContentsEventData(record.encore?.ID ?? 0) is { } old && new EncorePicture(old) is { HasNews: true } owed)
            _activated.Add(owed);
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
