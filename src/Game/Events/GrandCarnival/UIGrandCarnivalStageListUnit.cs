namespace Fernwick;

/// <summary>A wagon of the carnival with its row of levels.</summary>
public sealed class UIGrandCarnivalStageListUnit : Component
{
    const float OpenSeconds = 0.35f, Turn = 1.2f;

    /// <summary>Smallest and largest distance between two levels that stand side by side.</summary>
    const float LeastBetween = 8, MostBetween = 60;

    /// <summary>`MostRoom`: largest width of a thing in the window. `Gap`: distance between two presents.</summary>
    const float MostRoom = 156, Gap = 36;

    Group _canvasGroup_current = null!, _canvasGroup_next = null!;
    Text _openedStageText = null!, _closedStageText = null!, _playText = null!, _countText = null!;
    Node _levels = null!;

    /// <summary>The window of a closed wagon shows what its presents hold, in the order of the levels.</summary>
    Node _window = null!;
    Template _present = null!;
    readonly List<UIGrandCarnivalPresent> _presents = [];

    /// <summary>Skills of the first and of the last level, at both ends of the open wagon.</summary>
    UISkillBox _firstBox = null!, _lastBox = null!;

    /// <summary>Closed wagons have different colours.</summary>
    Image _body = null!;
    readonly List<Color> _colors = [];
    UIGauge _way = null!;
    readonly List<Node> _wheels = [];
    Template _level = null!;
    readonly List<UIGrandCarnivalLevel> _levelList = [];

    /// <summary>Shown on both signs of the wagon if it has a theme.</summary>
    readonly List<Node> _themes = [];

    public int Stage { get; private set; }

    /// <summary>Element that all levels of the wagon have among their goals; 0 for none.</summary>
    public int Theme { get; private set; }

    /// <summary>True for the wagon that can be played.</summary>
    public bool IsOpen
    {
        get => _canvasGroup_current.Node.Active;
        set => (_canvasGroup_current.Node.Active, _canvasGroup_next.Node.Active) = (value, !value);
    }

    public void SetInfo(ALevelCategoryPlayData.StageData stage, GrandCarnivalPlayData run)
    {
        Stage = stage.stage;
        _openedStageText.Value = StringDataManager.I.GetString("event_dungeon.title.stage", Stage);
        Theme = GrandCarnivalRules.FindTheme(Global.Player!.Record, stage);
        foreach (var theme in _themes) theme.Active = Theme != 0;
        _playText.Value = StringDataManager.I.GetString("common.title_level", run.currLevel);
        _closedStageText.Value = Stage == 1 ? StringDataManager.I.GetString("event_dungeon.title.locked.stage_1")
            : StringDataManager.I.GetString("event_dungeon.title.locked.stage", Stage - 1);
        _countText.Value = StringDataManager.I.GetString("carnival.levels", stage.levelDataList.Count);
        foreach (var level in _levelList) level.Node.Destroy();
        _levelList.Clear();
        var currLevel = Stage == run.currStage ? run.currLevel : 1;
        foreach (var level in stage.levelDataList)
        {
            _levelList.Add(_level.Instantiate(World, _levels).Require<UIGrandCarnivalLevel>());
            _levelList[^1].SetInfo(level, currLevel);
        }
        ShowPresents();
        // Only the next present shows what it holds.
        _levelList.Find(static level => level.HasPresent)?.ShowContents();
        PlaceLevels(currLevel);
        _firstBox.SetInfo(stage.levelDataList[0].skillID);
        _lastBox.SetInfo(stage.levelDataList[^1].skillID);
        _body.Color = _colors[(Stage - 1) % _colors.Count];
    }

    /// <summary>Places the levels side by side. A long row is smaller, so that it fits into the wagon.</summary>
    void PlaceLevels(int currLevel)
    {
        var (room, width, ways) = (_levels.Rect!.Size.X, _levelList.Sum(static level => level.Width), _levelList.Count - 1);
        var between = Math.Clamp((room - width) / Math.Max(1, ways), LeastBetween, MostBetween);
        width += between * ways;
        _levels.Scale = new(Math.Min(1, room / width));
        var left = -width / 2;
        foreach (var level in _levelList)
        {
            level.Node.Rect!.AnchoredPosition = new(left + level.PlaceWidth / 2, 0);
            left += level.Width + between;
        }
        var (first, last) = (PlaceOf(1), PlaceOf(_levelList.Count));
        var way = _way.Node.Rect!;
        (way.AnchoredPosition, way.Size) = (way.AnchoredPosition with { X = (first + last) / 2 }, way.Size with { X = last - first });
        _way.SetValue((PlaceOf(currLevel) - first) / Math.Max(1, last - first));

        float PlaceOf(int level) => GetLevel(level)!.Node.Rect!.AnchoredPosition.X;
    }

    /// <summary>Called when the wagon before this one is won, but this one is still closed.</summary>
    public void TellUnlocked() => _closedStageText.Value = StringDataManager.I.GetString("event_dungeon.title.unlocked.stage", Stage);

    public UIGrandCarnivalLevel? GetLevel(int level) => _levelList.Find(widget => widget.Level == level);

    /// <summary>Shows the presents in the window. All things get the same width.</summary>
    void ShowPresents()
    {
        foreach (var present in _presents) present.Node.Destroy();
        _presents.Clear();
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

    /// <summary>Shows for a moment what the last present of the wagon holds, unless it is the next one, whose contents are visible anyway.</summary>
    public void TellPresent()
    {
        var last = _levelList.FindLast(static level => level.HasPresent);
        if (last != _levelList.Find(static level => level.HasPresent)) last!.TellPresent();
    }

    public void Open()
    {
        _canvasGroup_current.Node.Active = true;
        _canvasGroup_current.Alpha = 0;
        _canvasGroup_current.FadeTo(1, OpenSeconds).OnComplete(() => IsOpen = true);
    }

    /// <summary>Moves the wagon sideways on its wheels.</summary>
    public Wait Roll(float distance, float seconds)
    {
        foreach (var wheel in _wheels) wheel.RotateTo(-distance * Turn, seconds).Ease(Ease.InQuad);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition + new Vector2(distance, 0), seconds).Ease(Ease.InQuad);
    }

    void OnBtn() => Node.FindUp<UIGrandCarnival>()!.Play();
}
