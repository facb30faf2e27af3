namespace Fernwick;

/// <summary>The bar of spawners below the merge board.</summary>
public sealed class UIMergeSpawnerInfo : Component
{
    /// <summary>`ShipStep`: seconds between two spawners that go to the ship or come back.
    /// `PauseBeforeShip`: seconds before the first one goes aboard.</summary>
    const float ShipStep = 0.1f, PauseBeforeShip = 0.3f;

    /// <summary>A lesson shows how to hold a spawner after `ManyTaps` quick taps,
    /// if there is enough energy and there are enough free cells.</summary>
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
        _taps = slot.Tag == NodeTags.TappedSpawner && World.Clock.Now - _lastTap < SecondsBetweenTaps ? _taps + 1 : 1;
        _lastTap = World.Clock.Now;
        foreach (var unit in _spawnerInfoUnits) unit.Node.Tag = unit.Node == slot ? NodeTags.TappedSpawner : "";
        if (_taps >= ManyTaps && Global.Player!.GetEnergy() >= MuchEnergy && MergePlay.MergeInfo.mergeBoardData.GetEmptyCellDataCount() >= MuchRoom)
            MergePlay.OnLessonMoment?.Invoke(TutorialConditionType.ManyTapsOnSpawner);
    }

    public void SetInfo() => _spawnerInfoUnits.ForEach(static unit => unit.SetInfo());
    void UpdateUse() => _spawnerInfoUnits.ForEach(static unit => unit.UpdateUse());
    public bool CheckSpawnerArea(Vector2 screenPoint) => _spawnerInfoUnits.Exists(unit => unit.Node.AddRect().WorldBox.Contains(screenPoint));

    /// <summary>Presses a random spawner that isn't resting. Returns false if all are resting.</summary>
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

    // ---- experience and new spawners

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

    /// <summary>Shows a hint at a spawner, unless the box about a building site already marks the spawners that the site needs.</summary>
    void OnEnableSpawnerRecommend(int slot)
    {
        if (_mergeElementInfo.NamedSlots.Count == 0) GetSpawnerInfoUnitAt(slot)?.SpawnerRecommend(true);
    }

    void OnDisableSpawnerRecommend(int slot) => GetSpawnerInfoUnitAt(slot)?.SpawnerRecommend(false);

    static Vector2 ShipPosition => MergeAnimationManager.ToScreens(MergeManager.I.Board.ShipDeck.WorldPosition);

    // ---- the ship between two islands

    /// <summary>Takes all spawners back to their first stage, in which they begin on the next island, and moves them to the ship.</summary>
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

    /// <summary>Runs `travel` for each spawner, one shortly after the other, and waits until all have arrived.</summary>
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
