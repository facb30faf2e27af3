namespace Fernwick;

/// The boosters to choose from before a level.
public sealed class UIPrePlayBoosterList : Component
{
    readonly List<UIPrePlayBoosterListUnit> _units = [];

    /// Everything that ends with time is judged by this moment.
    public long UtcTicks { get; private set; }

    /// A film has brought something for the next level. It goes along beside what was chosen.
    bool _takesFromFilm;

    /// The choice may outlast a visit to the shop, as far as there is still something to take.
    public void SetInfo(bool keepSelected)
    {
        _takesFromFilm &= keepSelected;
        UtcTicks = GameTimeManager.UtcNow.Ticks;
        foreach (var unit in _units) unit.SetInfo(UtcTicks, keepSelected, UpdateInfo);
    }

    public void TakeFromFilm() => _takesFromFilm = true;

    void UpdateInfo()
    {
        foreach (var unit in _units) unit.UpdateInfo(keepSelected: true);
    }

    /// For automatic play.
    public void PressRandom() => _units[World.Random.Range(0, _units.Count)].OnBtn();

    /// More goes along than what was given.
    public bool HasChoice => _takesFromFilm || _units.Exists(static unit => unit.IsChosen);

    public PrePlayBoosterInfo[] GetSelectedPrePlayBoosterInfos() =>
        [.. _units.Select(unit => new PrePlayBoosterInfo
        {
            boosterType = unit.PrePlayBoosterType, count = (unit.IsSelected ? 1 : 0) + CountFromFilm(unit.PrePlayBoosterType),
        }).Where(static info => info.count > 0)];

    int CountFromFilm(PrePlayBoosterType type) => _takesFromFilm ? Global.Player!.Record.GetVideoRewardedPrePlayBoosterCount(type) : 0;
}
