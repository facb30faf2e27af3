namespace Fernwick;

/// <summary>The events that concern the player now: first the running ones,
/// then those that are over but still have something for the player.</summary>
public sealed class SeasonManager
{
    /// <summary>Running events that the player has begun. A won level counts for these only.
    /// It still counts if the event ends during the level.</summary>
    public readonly HashSet<int> RunningIDs = [];

    /// <summary>The encore, once it has begun: see `EncoreRules`.</summary>
    public EncorePicture? Encore { get; private set; }

    readonly List<ASeasonEvent> _activated = [];

    public IReadOnlyList<ASeasonEvent> Activated => _activated;

    /// <summary>True if the greeting for a new season is due or was shown at this arrival.
    /// The season's event is then introduced at a later arrival.</summary>
    public bool HasGreeting { get; set; }

    /// <summary>Returns the running event of this type. There is only one at a time.</summary>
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

    /// <summary>Lists the encore first. While the season has something else to do, lists the encore last,
    /// and only if a part of it can be unwrapped.</summary>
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

    /// <summary>Begins all events whose days have come, unless the clock is wrong.</summary>
    public IEnumerator<Wait> Begin()
    {
        Refresh(GameTimeManager.Now);
        if (Global.Player?.IsAbusingState() is not false) yield break;
        foreach (var season in _activated.Where(static season => !season.IsStarted).ToArray()) yield return season.ProcessStartContent();
        Refresh(GameTimeManager.Now);
    }

    /// <summary>Returns a decoration that ended before the player had finished it, or null.</summary>
    public SeasonDecoration? FindUnfinished() =>
        DataManager.I.GetAllContentEventDatas().Where(static row => row.IsDecoration && !IsLongOver(row))
            .Select(static row => new SeasonDecoration(row)).FirstOrDefault(static season => season.IsLeftUnfinished);

    /// <summary>True if the event ended so long ago that the player shouldn't be reminded of it.</summary>
    static bool IsLongOver(ContentsEventData row) =>
        GameTimeManager.At(row.GetEndTicksInUtc()).AddDays(ConstDataManager.I.Data.seasonEventRewardThresholdDay) < GameTimeManager.UtcNow;
}
