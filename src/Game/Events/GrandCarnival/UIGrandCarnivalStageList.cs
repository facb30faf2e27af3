namespace Fernwick;

/// <summary>The wagons that are left, one below the other. The first one is open.
/// For each won wagon, a visitor rides in a cart behind the engine.</summary>
public sealed class UIGrandCarnivalStageList : Component
{
    const float OpenHeight = 460, ClosedHeight = 226, MoveSeconds = 0.6f, AwayDistance = 1500;

    /// <summary>Room above the first wagon and below the last one, together.</summary>
    const float Margin = 130;

    Template _unit = null!;

    /// <summary>Holds all wagons, and scrolls.</summary>
    Node _platform = null!;
    readonly List<UIGrandCarnivalStageListUnit> _wagons = [];

    /// <summary>The engine with its carts, on the ground. Hidden while the wagons take its room.</summary>
    Node _ground = null!;
    UIParadeTrain _carts = null!;

    protected override void OnEnable() => World.Screen.Resized += ShowGround;
    protected override void OnDisable() => World.Screen.Resized -= ShowGround;

    public void SetInfo(GrandCarnivalPlayData run, bool allClosed)
    {
        Clear();
        if (run.IsFinished()) return;
        foreach (var stage in run.stageDataList.Where(stage => stage.stage >= run.currStage))
        {
            var unit = _unit.Instantiate(World, Node).Require<UIGrandCarnivalStageListUnit>();
            unit.SetInfo(stage, run);
            unit.IsOpen = _wagons.Count == 0 && !allClosed;
            unit.Node.Rect!.AnchoredPosition = allClosed ? new(0, -ClosedHeight * _wagons.Count) : PlaceOf(_wagons.Count);
            _wagons.Add(unit);
        }
        FitPlatform();
        _platform.Parent!.Require<ScrollView>().ScrollTo(new(0, 1), 0);
        ShowCarts(run);
    }

    void Clear()
    {
        // Also a wagon that was still rolling away when the player left.
        foreach (var wagon in Node.Children.ToArray()) wagon.Destroy();
        _wagons.Clear();
        _ground.Active = false;
    }

    static Vector2 PlaceOf(int index) => new(0, index == 0 ? 0 : -OpenHeight - ClosedHeight * (index - 1));

    void FitPlatform()
    {
        _platform.Rect!.Size = _platform.Rect.Size with { Y = Margin - PlaceOf(_wagons.Count).Y };
        ShowGround();
    }

    void ShowGround() =>
        _ground.Active = _wagons.Count > 0 && _platform.Parent!.Rect!.Size.Y - _platform.Rect!.Size.Y >= _ground.Rect!.Size.Y;

    void ShowCarts(GrandCarnivalPlayData run) => _carts.SetInfo(run.stageDataList.Count - _wagons.Count, run.stageDataList.Count);

    public void UpdateInfo(GrandCarnivalPlayData run)
    {
        foreach (var unit in _wagons) unit.SetInfo(run.GetStageData(unit.Stage)!, run);
    }

    public UIGrandCarnivalStageListUnit? GetStageListUnit(int stage) => _wagons.Find(unit => unit.Stage == stage);

    /// <summary>Opens the first one of the new wagons.</summary>
    public IEnumerator<Wait> ProcessRefresh()
    {
        if (_wagons.Count == 0) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        yield return OpenFirst();
    }

    /// <summary>Moves all wagons away after the last level.</summary>
    public IEnumerator<Wait> ProcessRemoveAll()
    {
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        Wait away = default;
        foreach (var unit in _wagons) away = unit.Roll(-AwayDistance, MoveSeconds);
        yield return away;
        Clear();
    }

    /// <summary>Moves the finished wagon away, and opens the next one. A visitor takes a seat behind the engine.</summary>
    public IEnumerator<Wait> ProcessRemoveStage(GrandCarnivalPlayData run)
    {
        if (_wagons.Count < 2) yield break;
        World.Sounds.Play("sfx_grandCarnival_stageMove");
        var won = _wagons[0];
        _wagons.Remove(won);
        UpdateInfo(run);
        _wagons[0].TellUnlocked();
        yield return won.Roll(-AwayDistance, MoveSeconds);
        won.Node.Destroy();
        yield return OpenFirst();
        FitPlatform();
        ShowCarts(run);
        if (_ground.Active) _carts.CheerLast();
    }

    Wait OpenFirst()
    {
        _wagons[0].Open();
        for (var i = 0; i < _wagons.Count; i++)
            _wagons[i].Node.MoveAnchoredTo(PlaceOf(i), MoveSeconds).Ease(Ease.InOutQuad);
        return Wait.Seconds(MoveSeconds);
    }
}
