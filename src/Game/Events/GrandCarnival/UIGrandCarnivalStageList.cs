namespace Fernwick;

/// The wagons in their order, one below the other. One is open, and those above it are won.
public sealed class UIGrandCarnivalStageList : Component
{
    const float OpenHeight = 460, ClosedHeight = 226, MoveSeconds = 0.6f, AwayDistance = 1500;

    /// Room above the first wagon and below the last one, together.
    const float Margin = 130;

    const int AllClosed = int.MaxValue;

    Template _unit = null!;

    /// Holds all wagons, and scrolls.
    Node _platform = null!;
    readonly List<UIGrandCarnivalStageListUnit> _wagons = [];

    /// Index of the open wagon, or `AllClosed`.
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
            unit.IsOpen = _wagons.Count == _open;
            unit.Node.Rect!.AnchoredPosition = PlaceOf(_wagons.Count);
            _wagons.Add(unit);
        }
        _platform.Rect!.Size = _platform.Rect.Size with { Y = Margin - PlaceOf(_wagons.Count).Y };
        ScrollToOpen(0);
    }

    void Clear()
    {
        foreach (var unit in _wagons) unit.Node.Destroy();
        _wagons.Clear();
    }

    Vector2 PlaceOf(int index) => new(0, -ClosedHeight * index - (index > _open ? OpenHeight - ClosedHeight : 0));

    /// Scrolls to the open wagon, if the list is longer than the screen.
    void ScrollToOpen(float seconds)
    {
        var part = _open == AllClosed ? 0 : _open / Math.Max(1f, _wagons.Count - 1);
        _platform.Parent!.Require<ScrollView>().ScrollTo(new(0, 1 - part), seconds);
    }

    public void UpdateInfo(GrandCarnivalPlayData run)
    {
        foreach (var unit in _wagons) unit.SetInfo(run.GetStageData(unit.Stage)!, run);
    }

    public UIGrandCarnivalStageListUnit? GetStageListUnit(int stage) => _wagons.Find(unit => unit.Stage == stage);

    /// Opens the current one of the new wagons.
    public IEnumerator<Wait> ProcessRefresh(GrandCarnivalPlayData run)
    {
        if (_wagons.Count == 0) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        yield return OpenCurrent(run);
    }

    /// Moves all wagons away after the last level.
    public IEnumerator<Wait> ProcessRemoveAll()
    {
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        Wait away = default;
        foreach (var unit in _wagons) away = unit.Roll(-AwayDistance, MoveSeconds);
        yield return away;
        Clear();
    }

    /// Moves the finished wagon away and brings it back closed. Then the next one opens.
    public IEnumerator<Wait> ProcessRemoveStage(GrandCarnivalPlayData run)
    {
        if (_wagons.ElementAtOrDefault(_open) is not { } cleared) yield break;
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
        _open = _wagons.FindIndex(unit => unit.Stage == run.currStage);
        GetStageListUnit(run.currStage)?.Open();
        for (var i = 0; i < _wagons.Count; i++)
            _wagons[i].Node.MoveAnchoredTo(PlaceOf(i), MoveSeconds).Ease(Ease.InOutQuad);
        ScrollToOpen(MoveSeconds);
        return Wait.Seconds(MoveSeconds);
    }
}
