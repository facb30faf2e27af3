namespace Fernwick;

/// The boosters to choose from before a level.
public sealed class UIPrePlayBoosterList : Component
{
    readonly List<UIPrePlayBoosterListUnit> _units = [];

    /// Everything that ends with time is judged by this moment.
    public long UtcTicks { get; private set; }

    /// The choice may outlast a visit to the shop, as far as there is still something to take.
    public void SetInfo(bool keepSelected)
    {
        UtcTicks = GameTimeManager.UtcNow.Ticks;
        foreach (var unit in _units) unit.SetInfo(UtcTicks, keepSelected, UpdateInfo);
    }

    /// Chosen by the game, if there is one of it.
    public void Select(PrePlayBoosterType[] types)
    {
        foreach (var unit in _units) if (types.Contains(unit.PrePlayBoosterType)) unit.SelectIfOwned();
    }

    void UpdateInfo()
    {
        foreach (var unit in _units) unit.UpdateInfo(keepSelected: true);
    }

    /// For automatic play.
    public void PressRandom() => _units[World.Random.Range(0, _units.Count)].OnBtn();

    public PrePlayBoosterInfo[] GetSelectedPrePlayBoosterInfos() =>
        [.. _units.Where(static unit => unit.IsSelected)
            .Select(static unit => new PrePlayBoosterInfo { boosterType = unit.PrePlayBoosterType, count = 1 })];
}
