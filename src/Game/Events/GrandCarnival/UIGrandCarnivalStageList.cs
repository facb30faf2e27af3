namespace Fernwick;

/// The wagons that are not cleared yet, one below the other: the first one is open.
public sealed class UIGrandCarnivalStageList : Component
{
    const float OpenedTerm = 460, ClosedTerm = 226, MoveSeconds = 0.6f, AwayDistance = 1500;

    Template _unit = null!;
    readonly List<UIGrandCarnivalStageListUnit> _stageListUnitList = [];

    public void SetInfo(GrandCarnivalPlayData run, bool allClosed)
    {
        foreach (var unit in _stageListUnitList) unit.Node.Destroy();
        _stageListUnitList.Clear();
        if (run.IsFinished()) return;
        foreach (var stage in run.stageDataList.Where(stage => stage.stage >= run.currStage))
        {
            var unit = _unit.Instantiate(World, Node).Require<UIGrandCarnivalStageListUnit>();
            unit.SetInfo(stage, run);
            unit.IsOpen = !allClosed && _stageListUnitList.Count == 0;
            unit.Node.Rect!.AnchoredPosition = PlaceOf(_stageListUnitList.Count, allClosed);
            _stageListUnitList.Add(unit);
        }
    }

    static Vector2 PlaceOf(int index, bool allClosed) => new(0, index == 0 ? 0 : -ClosedTerm * index - (allClosed ? 0 : OpenedTerm - ClosedTerm));

    public void UpdateInfo(GrandCarnivalPlayData run)
    {
        foreach (var unit in _stageListUnitList) unit.SetInfo(run.GetStageData(unit.Stage)!, run);
    }

    public UIGrandCarnivalStageListUnit? GetStageListUnit(int stage) => _stageListUnitList.Find(unit => unit.Stage == stage);

    /// A new week: the first wagon opens.
    public IEnumerator<Wait> ProcessRefresh()
    {
        if (_stageListUnitList is not [var first, ..]) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        first.Open();
        yield return Move();
    }

    /// The cleared wagon rolls away. The next one moves up and opens.
    public IEnumerator<Wait> ProcessRemoveStage(GrandCarnivalPlayData run)
    {
        if (_stageListUnitList is not [var cleared, ..]) yield break;
        _stageListUnitList.RemoveAt(0);
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        yield return cleared.Roll(-AwayDistance, MoveSeconds);
        cleared.Node.Destroy();
        UpdateInfo(run);
        if (_stageListUnitList is not [var next, ..]) yield break;
        next.Open();
        yield return Move();
    }

    Wait Move()
    {
        for (var i = 0; i < _stageListUnitList.Count; i++)
            _stageListUnitList[i].Node.MoveAnchoredTo(PlaceOf(i, false), MoveSeconds).Ease(Ease.InOutQuad);
        return Wait.Seconds(MoveSeconds);
    }
}
