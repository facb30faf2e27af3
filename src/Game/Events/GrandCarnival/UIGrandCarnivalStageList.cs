namespace Fernwick;

/// The wagons one below the other, in their order. One is open: those above it are won.
public sealed class UIGrandCarnivalStageList : Component
{
    const float OpenedTerm = 460, ClosedTerm = 226, MoveSeconds = 0.6f, AwayDistance = 1500;

    /// Above the first wagon and below the last one.
    const float Margin = 130;

    const int AllClosed = int.MaxValue;

    Template _unit = null!;

    /// As long as the train.
    Node _platform = null!;
    readonly List<UIGrandCarnivalStageListUnit> _stageListUnitList = [];

    /// The place of the open one.
    int _open;

    public void SetInfo(GrandCarnivalPlayData run, bool allClosed)
    {
        Clear();
        if (run.IsFinished()) return;
        _open = allClosed ? AllClosed : run.stageDataList.FindIndex(stage => stage.stage == run.currStage);
        foreach (var stage in run.stageDataList)
        {
            var unit = _unit.Instantiate(World, Node).Require<UIGrandCarnivalStageListUnit>();
            unit.SetInfo(stage, run);
            unit.IsOpen = _stageListUnitList.Count == _open;
            unit.Node.Rect!.AnchoredPosition = PlaceOf(_stageListUnitList.Count);
            _stageListUnitList.Add(unit);
        }
        _platform.Rect!.Size = _platform.Rect.Size with { Y = Margin - PlaceOf(_stageListUnitList.Count).Y };
        ScrollToOpen(0);
    }

    void Clear()
    {
        foreach (var unit in _stageListUnitList) unit.Node.Destroy();
        _stageListUnitList.Clear();
    }

    Vector2 PlaceOf(int index) => new(0, -ClosedTerm * index - (index > _open ? OpenedTerm - ClosedTerm : 0));

    /// Only a train that is longer than the screen moves.
    void ScrollToOpen(float seconds)
    {
        var part = _open == AllClosed ? 0 : _open / Math.Max(1f, _stageListUnitList.Count - 1);
        _platform.Parent!.Require<ScrollView>().ScrollTo(new(0, 1 - part), seconds);
    }

    public void UpdateInfo(GrandCarnivalPlayData run)
    {
        foreach (var unit in _stageListUnitList) unit.SetInfo(run.GetStageData(unit.Stage)!, run);
    }

    public UIGrandCarnivalStageListUnit? GetStageListUnit(int stage) => _stageListUnitList.Find(unit => unit.Stage == stage);

    /// A new week, and one wagon opens.
    public IEnumerator<Wait> ProcessRefresh(GrandCarnivalPlayData run)
    {
        if (_stageListUnitList.Count == 0) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        yield return OpenCurrent(run);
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

    /// The cleared wagon rolls away, and comes back closed. The next one opens.
    public IEnumerator<Wait> ProcessRemoveStage(GrandCarnivalPlayData run)
    {
        if (_stageListUnitList.ElementAtOrDefault(_open) is not { } cleared) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        GetStageListUnit(run.currStage)?.TellUnlocked();
        yield return cleared.Roll(-AwayDistance, MoveSeconds);
        UpdateInfo(run);
        cleared.IsOpen = false;
        cleared.Node.Rect!.AnchoredPosition += new Vector2(2 * AwayDistance, 0);
        yield return OpenCurrent(run);
    }

    Wait OpenCurrent(GrandCarnivalPlayData run)
    {
        _open = _stageListUnitList.FindIndex(unit => unit.Stage == run.currStage);
        GetStageListUnit(run.currStage)?.Open();
        for (var i = 0; i < _stageListUnitList.Count; i++)
            _stageListUnitList[i].Node.MoveAnchoredTo(PlaceOf(i), MoveSeconds).Ease(Ease.InOutQuad);
        ScrollToOpen(MoveSeconds);
        return Wait.Seconds(MoveSeconds);
    }
}
