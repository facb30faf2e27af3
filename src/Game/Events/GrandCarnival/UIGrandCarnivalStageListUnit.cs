namespace Fernwick;

/// A wagon of the carnival with its row of levels.
public sealed class UIGrandCarnivalStageListUnit : Component
{
    const float OpenSeconds = 0.35f, Turn = 1.2f;

    /// `WayLength`: distance from the first level to the last one. `MostBetween`: largest distance between two neighbouring levels.
    const float WayLength = 670, MostBetween = 198;

    /// `MostRoom`: largest width of a thing in the window. `Gap`: distance between two presents.
    const float MostRoom = 156, Gap = 36;

    Group _canvasGroup_current = null!, _canvasGroup_next = null!;
    Text _openedStageText = null!, _closedStageText = null!, _doneStageText = null!, _playText = null!, _countText = null!;
    Node _levels = null!, _done = null!;

    /// The window of a closed wagon shows what its presents hold, in the order of the levels.
    Node _window = null!;
    Template _present = null!;
    readonly List<UIGrandCarnivalPresent> _presents = [];

    /// Skills of the first and of the last level. They are shown at both ends of the wagon, while it is open and while it is closed.
    readonly List<UISkillBox> _firstBoxes = [], _lastBoxes = [];

    /// Closed wagons have different colours.
    Image _body = null!;
    readonly List<Color> _colors = [];
    UIGauge _way = null!;
    readonly List<Node> _wheels = [];
    Template _level = null!;
    readonly List<UIGrandCarnivalLevel> _levelList = [];

    /// Shown on both signs of the wagon if it has a theme.
    readonly List<Node> _themes = [];

    public int Stage { get; private set; }

    /// Element that all levels of the wagon have among their goals; 0 for none.
    public int Theme { get; private set; }

    /// True for the wagon that can be played.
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
        Theme = GrandCarnivalRules.FindTheme(Global.Player!.Record, stage);
        foreach (var theme in _themes) theme.Active = Theme != 0 && !_done.Active;
        _playText.Value = StringDataManager.I.GetString("common.title_level", run.currLevel);
        _closedStageText.Value = Stage == 1 ? StringDataManager.I.GetString("event_dungeon.title.locked.stage_1")
            : StringDataManager.I.GetString("event_dungeon.title.locked.stage", Stage - 1);
        _countText.Value = StringDataManager.I.GetString("carnival.levels", stage.levelDataList.Count);
        foreach (var level in _levelList) level.Node.Destroy();
        _levelList.Clear();
        var (ways, currLevel) = (stage.levelDataList.Count - 1, Stage == run.currStage ? run.currLevel : 1);
        var between = Math.Min(MostBetween, WayLength / Math.Max(1, ways));
        foreach (var level in stage.levelDataList)
        {
            var widget = _level.Instantiate(World, _levels).Require<UIGrandCarnivalLevel>();
            widget.Node.Rect!.AnchoredPosition = new(between * (_levelList.Count - ways / 2f), 0);
            widget.SetInfo(level, currLevel);
            _levelList.Add(widget);
        }
        ShowPresents();
        // In the open wagon, only the next present shows what it holds.
        if (Stage == run.currStage && _levelList.Find(static level => level.HasPresent) is { } next)
            next.ShowContents(HasRoomOnLeft(next));
        foreach (var box in _firstBoxes) box.SetInfo(_done.Active ? 0 : stage.levelDataList[0].skillID);
        foreach (var box in _lastBoxes) box.SetInfo(_done.Active ? 0 : stage.levelDataList[^1].skillID);
        _body.Color = _colors[(Stage - 1) % _colors.Count];
        _way.Node.Rect!.Size = _way.Node.Rect.Size with { X = between * ways };
        _way.SetValue((currLevel - 1f) / Math.Max(1, ways));
    }

    /// Called when the wagon before this one is won, but this one is still closed.
    public void TellUnlocked() => _closedStageText.Value = StringDataManager.I.GetString("event_dungeon.title.unlocked.stage", Stage);

    public UIGrandCarnivalLevel? GetLevel(int level) => _levelList.Find(widget => widget.Level == level);

    /// Shows the presents in the window. All things get the same width.
    void ShowPresents()
    {
        foreach (var present in _presents) present.Node.Destroy();
        _presents.Clear();
        if (_done.Active) return;
        var carrying = _levelList.FindAll(static level => level.HasPresent);
        var (things, gaps) = (carrying.Sum(static level => level.Things), Gap * Math.Max(0, carrying.Count - 1));
        var room = Math.Min(MostRoom, (_window.Rect!.Size.X - gaps) / Math.Max(1, things));
        var left = -(room * things + gaps) / 2;
        foreach (var level in carrying)
        {
            _presents.Add(_present.Instantiate(World, _window).Require<UIGrandCarnivalPresent>());
            _presents[^1].SetInfo(level, left, room * level.Things, isFirst: _presents.Count == 1);
            left += room * level.Things + Gap;
        }
    }

    /// Shows for a moment what the last present of the wagon holds.
    public void TellPresent()
    {
        if (_levelList.FindLast(static level => level.HasPresent) is { } last) last.TellPresent(HasRoomOnLeft(last));
    }

    /// True for levels near the right end of the wagon, where there is no room on the other side.
    static bool HasRoomOnLeft(UIGrandCarnivalLevel level) => level.Node.Rect!.AnchoredPosition.X > WayLength / 4;

    public void Open()
    {
        _canvasGroup_current.Node.Active = true;
        _canvasGroup_current.Alpha = 0;
        _canvasGroup_current.FadeTo(1, OpenSeconds).OnComplete(() => IsOpen = true);
    }

    /// Moves the wagon sideways on its wheels.
    public Wait Roll(float distance, float seconds)
    {
        foreach (var wheel in _wheels) wheel.RotateTo(-distance * Turn, seconds).Ease(Ease.InQuad);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition + new Vector2(distance, 0), seconds).Ease(Ease.InQuad);
    }

    void OnBtn() => Node.FindUp<UIGrandCarnival>()!.Play();
}
