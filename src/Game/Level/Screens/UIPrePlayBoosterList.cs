namespace Fernwick;

/// <summary>The power-ups to choose from before a level.</summary>
public sealed class UIPrePlayBoosterList : Component
{
    readonly List<UIPrePlayBoosterListUnit> _units = [];

    /// <summary>UTC ticks when the list was last updated. Items that are free at this time are also free in
    /// the level that begins from here.</summary>
    public long UtcTicks { get; private set; }

    /// <summary>`keepSelected`: true to keep the choice after a visit to the shop, as far as the player still has the power-ups.</summary>
    public void SetInfo(bool keepSelected)
    {
        UtcTicks = GameTimeManager.UtcNow.Ticks;
        foreach (var unit in _units) unit.SetInfo(UtcTicks, keepSelected, UpdateInfo);
    }

    void UpdateInfo()
    {
        foreach (var unit in _units) unit.UpdateInfo(keepSelected: true);
    }

    /// <summary>Presses a random power-up, for automatic play.</summary>
    public void PressRandom() => _units[World.Random.Range(0, _units.Count)].OnBtn();

    /// <summary>True if the player takes more along than what is free.</summary>
    public bool HasChoice => _units.Exists(static unit => unit.IsChosen);

    public PrePlayBoosterInfo[] GetSelectedPrePlayBoosterInfos() =>
        [.. _units.FindAll(static unit => unit.IsSelected)
            .Select(static unit => new PrePlayBoosterInfo { boosterType = unit.PrePlayBoosterType, count = 1 })];
}
