namespace Fernwick;

/// A wagon of the carnival with its row of levels.
public sealed class UIGrandCarnivalStageListUnit : Component
{
    const float OpenSeconds = 0.35f, Turn = 1.2f;

    /// From the first level to the last one, and between two of them at most.
    const float WayLength = 670, MostBetween = 198;

    Group _canvasGroup_current = null!, _canvasGroup_next = null!;
    Text _openedStageText = null!, _closedStageText = null!, _doneStageText = null!;
    Node _levels = null!, _done = null!;

    /// What the best present of a closed wagon holds stands in its window.
    Node _present = null!;
    UIRewardRow _things = null!;

    /// On both ends of the wagon, open or closed: what its first and its last level are played with.
    readonly List<UISkillBox> _firstBoxes = [], _lastBoxes = [];

    /// Each closed wagon has a colour of its own.
    Image _body = null!;
    readonly List<Color> _colors = [];
    UIGauge _way = null!;
    readonly List<Node> _wheels = [];
    Template _level = null!;
    readonly List<UIGrandCarnivalLevel> _levelList = [];

    public int Stage { get; private set; }

    /// Only the open wagon can be played.
    public bool IsOpen
    {
        get => _canvasGroup_current.Node.Active;
        set => (_canvasGroup_current.Node.Active, _canvasGroup_next.Node.Active) = (value, !value);
    }

    public void SetInfo(ALevelCategoryPlayData.StageData stage, GrandCarnivalPlayData run)
    {
        Stage = stage.stage;
        _openedStageText.Value = _doneStageText.Value = StringDataManager.I.GetString("event_dungeon.title.stage", Stage);
        _done.Active = Stage < run.currStage;
        _closedStageText.Value = Stage == 1 ? StringDataManager.I.GetString("event_dungeon.title.locked.stage_1")
            : StringDataManager.I.GetString("event_dungeon.title.locked.stage", Stage - 1);
        foreach (var level in _levelList) level.Node.Destroy();
        _levelList.Clear();
        var (ways, currLevel) = (Math.Max(1, stage.levelDataList.Count - 1), Stage == run.currStage ? run.currLevel : 1);
        var between = Math.Min(MostBetween, WayLength / ways);
        foreach (var level in stage.levelDataList)
        {
            var widget = _level.Instantiate(World, _levels).Require<UIGrandCarnivalLevel>();
            widget.Node.Rect!.AnchoredPosition = new(between * (_levelList.Count - ways / 2f), 0);
            widget.SetInfo(level, currLevel);
            _levelList.Add(widget);
        }
        _present.Active = !_done.Active && Best is not null;
        _things.SetInfo(Best?.Present);
        foreach (var box in _firstBoxes) box.SetInfo(_done.Active ? 0 : stage.levelDataList[0].skillID);
        foreach (var box in _lastBoxes) box.SetInfo(_done.Active ? 0 : stage.levelDataList[^1].skillID);
        _body.Color = _colors[(Stage - 1) % _colors.Count];
        _way.Node.Rect!.Size = _way.Node.Rect.Size with { X = between * ways };
        _way.SetValue((currLevel - 1f) / ways);
    }

    /// The wagon before it is won. It is still closed.
    public void TellUnlocked() => _closedStageText.Value = StringDataManager.I.GetString("event_dungeon.title.unlocked.stage", Stage);

    public UIGrandCarnivalLevel? GetLevel(int level) => _levelList.Find(widget => widget.Level == level);

    UIGrandCarnivalLevel? Best => _levelList.FindLast(static level => level.HasPresent);

    void OnBtnPresent() => Best?.TellPresentAt(_present);

    public void TellPresent() => _levelList.Find(static level => level.HasPresent)?.TellPresent();

    public void Open()
    {
        _canvasGroup_current.Node.Active = true;
        _canvasGroup_current.Alpha = 0;
        _canvasGroup_current.FadeTo(1, OpenSeconds).OnComplete(() => IsOpen = true);
    }

    /// Sideways on its wheels.
    public Wait Roll(float distance, float seconds)
    {
        foreach (var wheel in _wheels) wheel.RotateTo(-distance * Turn, seconds).Ease(Ease.InQuad);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition + new Vector2(distance, 0), seconds).Ease(Ease.InQuad);
    }

    void OnBtn() => PrePlay.ShowGrandCarnivalPrePlay();
}
