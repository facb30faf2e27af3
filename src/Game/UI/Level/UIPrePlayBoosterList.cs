namespace Fernwick;

/// The boosters to choose from before a level.
public sealed class UIPrePlayBoosterList : Component
{
    readonly List<UIPrePlayBoosterListUnit> _units = [];

    /// The choice may outlast a visit to the shop, as far as there is still something to take.
    public void SetInfo(long utcTicks, bool keepSelected)
    {
        foreach (var unit in _units) unit.SetInfo(utcTicks, keepSelected, UpdateInfo);
    }

    void UpdateInfo()
    {
        foreach (var unit in _units) unit.UpdateInfo(keepSelected: true);
    }

    public PrePlayBoosterInfo[] GetSelectedPrePlayBoosterInfos() =>
        [.. _units.Where(static unit => unit.IsSelected).Select(static unit => new PrePlayBoosterInfo { boosterType = unit.PrePlayBoosterType, count = 1 })];

    public TimeBasedItemType[] GetActivatedTimeBasedTypes() => [.. _units.Where(static unit => unit.IsActivatedTimeBasedItem).Select(static unit => unit.PrePlayBoosterType.ToTimeBasedType())];
}
