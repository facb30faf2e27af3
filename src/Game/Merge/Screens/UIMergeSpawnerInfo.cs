namespace Fernwick;

/// The bar of spawners below the merge board.
public sealed class UIMergeSpawnerInfo : Component
{
    /// Seconds between one spawner and the next on their way to the ship and back.
    const float ShipStep = 0.1f, PauseBeforeShip = 0.3f;

    /// Who taps a spawner so often, no longer than so many seconds apart, and has so much energy and so many cells left, would rather hold it.
    const int ManyTaps = 5, MuchEnergy = 20, MuchRoom = 5;
    const float SecondsBetweenTaps = 2;

    readonly List<UIMergeSpawnerInfoUnit> _spawnerInfoUnits = [];
    UIMergeElementInfo _mergeElementInfo = null!;
    int _taps;
    double _lastTap;

    static MergePlay MergePlay => Global.MergePlay;

    public void Init()
    {
        for (var i = 0; i < _spawnerInfoUnits.Count; i++) _spawnerInfoUnits[i].Init(i, _mergeElementInfo);
        _spawnerInfoUnits.ForEach(unit => unit.Tapped += () => NoteTap(unit.Node));
    }

    void NoteTap(Node slot)
    {
        _taps = slot.Tag == NodeTags.TAPPED_SPAWNER && World.Clock.Now - _lastTap < SecondsBetweenTaps ? _taps + 1 : 1;
        _lastTap = World.Clock.Now;
        foreach (var unit in _spawnerInfoUnits) unit.Node.Tag = unit.Node == slot ? NodeTags.TAPPED_SPAWNER : "";
        if (_taps >= ManyTaps && Global.Player!.GetEnergy() >= MuchEnergy && MergePlay.MergeInfo.mergeBoardData.GetEmptyCellDataCount() >= MuchRoom)
            MergePlay.OnLessonMoment?.Invoke(TutorialConditionType.ManyTapsOnSpawner);
    }

    public void SetInfo() => _spawnerInfoUnits.ForEach(static unit => unit.SetInfo());
    void UpdateUse() => _spawnerInfoUnits.ForEach(static unit => unit.UpdateUse());
    public bool CheckSpawnerArea(Vector2 screenPoint) => _spawnerInfoUnits.Exists(unit => unit.Node.AddRect().WorldBox.Contains(screenPoint));

    /// One that is awake. False when all are asleep.
    public bool PressAny()
    {
        var awake = _spawnerInfoUnits.FindAll(static unit => unit.IsAwake);
        if (awake.Count == 0) return false;
        awake.GetRandom().OnBtnSpawn();
        return true;
    }

    UIMergeSpawnerInfoUnit? GetSpawnerInfoUnitAt(int index) => index >= 0 && index < _spawnerInfoUnits.Count ? _spawnerInfoUnits[index] : null;

    protected override void OnEnable()
    {
        MergePlay.OnMoved += UpdateUse;
        MergePlay.OnSetSpawnerExp += OnSetSpawnerExp;
        MergePlay.OnUpgradeSpawner += OnUpgradeSpawner;
        MergePlay.OnObtainSpawner += OnObtainSpawner;
        MergePlay.OnEnableSpawnerRecommend += OnEnableSpawnerRecommend;
        MergePlay.OnDisableSpawnerRecommend += OnDisableSpawnerRecommend;
        MergePlay.GetSpawnerUIWorldPos = index => (GetSpawnerInfoUnitAt(index)?.Node ?? Node).WorldPosition;
        MergePlay.GetLandmarkStar = (slot, goalID) => GetSpawnerInfoUnitAt(slot)?.Landmark.Find(goalID)?.Node;
        MergePlay.AwaitLandmarkStar = (slot, goalID) => GetSpawnerInfoUnitAt(slot)?.Landmark.AwaitStar(goalID);
        MergePlay.OnLandmarkStarArrived = (slot, goalID) => GetSpawnerInfoUnitAt(slot)?.Landmark.Find(goalID)?.ShowStar();
        MergePlay.HideSpawners = () => _spawnerInfoUnits.ForEach(static unit => unit.Hide());
        MergePlay.ShowUIClearEpisode = (mergeInfo, onEnd) => StartRoutine(ProcessGoAboard(mergeInfo, onEnd));
        MergePlay.ShowUIStartNextEpisode = (mergeInfo, onEnd) =>
            StartRoutine(ProcessTravel(mergeInfo, static (unit, ship) => unit.ProcessMoveFromShip(ship), onEnd));
    }

    protected override void OnDisable()
    {
        MergePlay.OnMoved -= UpdateUse;
        MergePlay.OnSetSpawnerExp -= OnSetSpawnerExp;
        MergePlay.OnUpgradeSpawner -= OnUpgradeSpawner;
        MergePlay.OnObtainSpawner -= OnObtainSpawner;
        MergePlay.OnEnableSpawnerRecommend -= OnEnableSpawnerRecommend;
        MergePlay.OnDisableSpawnerRecommend -= OnDisableSpawnerRecommend;
        (MergePlay.GetSpawnerUIWorldPos, MergePlay.HideSpawners) = (null, null);
        (MergePlay.AwaitLandmarkStar, MergePlay.GetLandmarkStar, MergePlay.OnLandmarkStarArrived) = (null, null, null);
        (MergePlay.ShowUIClearEpisode, MergePlay.ShowUIStartNextEpisode) = (null, null);
    }

    // ---- what merges have taught a spawner flies to it

    void OnSetSpawnerExp(int slot, Vector2 from)
    {
        if (GetSpawnerInfoUnitAt(slot) is { } unit) MergeManager.I.MergeAnimationManager.PlayTweenExpFlying(unit.Node, from, unit.ShowExp);
    }

    void OnUpgradeSpawner(int slot, Vector2 from)
    {
        if (GetSpawnerInfoUnitAt(slot) is not { } unit) return;
        unit.AwaitUpgrade();
        MergeManager.I.MergeAnimationManager.PlayTweenExpFlying(unit.Node, from, unit.ShowUpgrade);
    }

    void OnObtainSpawner(int slot, Vector2 boardPosition) =>
        GetSpawnerInfoUnitAt(slot)?.ShowObtained(MergeAnimationManager.ToScreens(boardPosition));

    /// Those that the box names are lit already.
    void OnEnableSpawnerRecommend(int slot)
    {
        if (_mergeElementInfo.NamedSlots.Count == 0) GetSpawnerInfoUnitAt(slot)?.SpawnerRecommend(true);
    }

    void OnDisableSpawnerRecommend(int slot) => GetSpawnerInfoUnitAt(slot)?.SpawnerRecommend(false);

    static Vector2 ShipPosition => MergeAnimationManager.ToScreens(MergeManager.I.Board.ShipDeck.WorldPosition);

    // ---- the spawners travel with the ship

    /// All of them become small again, as they will be on the next island. Then they leave.
    IEnumerator<Wait> ProcessGoAboard(MergeData mergeInfo, Action onEnd)
    {
        for (var i = 0; i < mergeInfo.spawnerUserDataList.Count; i++)
            if (GetSpawnerInfoUnitAt(i) is { } unit) StartRoutine(unit.ProcessStepDown(mergeInfo.spawnerUserDataList[i]));
        yield return Wait.For(WaitForUnits());
        yield return Wait.Seconds(PauseBeforeShip);
        yield return Wait.For(ProcessTravel(mergeInfo, static (unit, ship) => unit.ProcessMoveToShip(ship), onEnd));
    }

    IEnumerator<Wait> WaitForUnits()
    {
        while (_spawnerInfoUnits.Exists(static unit => unit.IsTravelling)) yield return Wait.NextFrame;
    }

    /// One after the other.
    IEnumerator<Wait> ProcessTravel(MergeData mergeInfo, Func<UIMergeSpawnerInfoUnit, Vector2, IEnumerator<Wait>> travel, Action onEnd)
    {
        for (var i = 0; i < mergeInfo.spawnerUserDataList.Count; i++)
        {
            if (GetSpawnerInfoUnitAt(i) is not { } unit) continue;
            StartRoutine(travel(unit, ShipPosition));
            yield return Wait.Seconds(ShipStep);
        }
        yield return Wait.For(WaitForUnits());
        onEnd();
    }
}
