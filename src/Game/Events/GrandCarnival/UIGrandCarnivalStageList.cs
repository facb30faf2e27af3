namespace Fernwick;

/// The wagons one below the other: the first one is open, and those that are cleared come last.
public sealed class UIGrandCarnivalStageList : Component
{
    const float OpenedTerm = 460, ClosedTerm = 226, MoveSeconds = 0.6f, AwayDistance = 1500;

    /// Above the first wagon and below the last one.
    const float Margin = 130;

    Template _unit = null!;

    /// As long as the train.
    Node _platform = null!;
    readonly List<UIGrandCarnivalStageListUnit> _stageListUnitList = [];

    public void SetInfo(GrandCarnivalPlayData run, bool allClosed)
    {
        Clear();
        if (run.IsFinished()) return;
        foreach (var stage in run.stageDataList.OrderBy(stage => stage.stage < run.currStage))
        {
            var unit = _unit.Instantiate(World, Node).Require<UIGrandCarnivalStageListUnit>();
            unit.SetInfo(stage, run);
            unit.IsOpen = !allClosed && _stageListUnitList.Count == 0;
            unit.Node.Rect!.AnchoredPosition = PlaceOf(_stageListUnitList.Count, allClosed);
            _stageListUnitList.Add(unit);
        }
        _platform.Rect!.Size = _platform.Rect.Size with { Y = Margin - PlaceOf(_stageListUnitList.Count, allClosed).Y };
        _platform.Parent!.Require<ScrollView>().NormalizedPosition = Vector2.One;
    }

    void Clear()
    {
        foreach (var unit in _stageListUnitList) unit.Node.Destroy();
        _stageListUnitList.Clear();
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

    /// After the last one all leave.
    public IEnumerator<Wait> ProcessRemoveAll()
    {
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        Wait away = default;
        foreach (var unit in _stageListUnitList) away = unit.Roll(-AwayDistance, MoveSeconds);
        yield return away;
        Clear();
    }

    /// The cleared wagon rolls away, and comes back as the last one. The next one moves up and opens.
    public IEnumerator<Wait> ProcessRemoveStage(GrandCarnivalPlayData run)
    {
        if (_stageListUnitList is not [var cleared, ..]) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        GetStageListUnit(run.currStage)?.TellUnlocked();
        yield return cleared.Roll(-AwayDistance, MoveSeconds);
        _stageListUnitList.RemoveAt(0);
        _stageListUnitList.Add(cleared);
        UpdateInfo(run);
        cleared.IsOpen = false;
        cleared.Node.Rect!.AnchoredPosition = PlaceOf(_stageListUnitList.Count - 1, false) + new Vector2(AwayDistance, 0);
        _stageListUnitList[0].Open();
        yield return Move();
    }

    Wait Move()
    {
        for (var i = 0; i < _stageListUnitList.Count; i++)
            _stageListUnitList[i].Node.MoveAnchoredTo(PlaceOf(i, false), MoveSeconds).Ease(Ease.InOutQuad);
        return Wait.Seconds(MoveSeconds);
    }
}
