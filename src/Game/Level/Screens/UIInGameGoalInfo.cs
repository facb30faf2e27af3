namespace Fernwick;

/// <summary>The goals of the level. A goal counts down when its icon has flown here from the board.</summary>
public sealed class UIInGameGoalInfo : Component
{
    const string UnitPath = "UI/Screens/Page/InGame/GoalInfoUnit", IconPath = "UI/Screens/Page/InGame/FlyingGoalIcon/",
        RemoteIconPath = "UI/Screens/Page/InGame/FlyingGoalIcon_Remote";

    /// <summary>Difference between the sorting orders of two views that fly here, so that each is drawn behind the one before.</summary>
    const int SortingOrderStep = 40;

    /// <summary>If at most this many things are missing, they hop after `SecondsToLook` without progress.</summary>
    const int FewMissing = 2;
    const float SecondsToLook = 4;

    Node _unitsParent = null!, _flyingGoalIconParent = null!;
    readonly List<UIInGameGoalInfoUnit> _goalInfoUnitList = [];
    int _currGoalIconSortingOrder;
    InGameManager? _level;

    public void Enable() => Node.Active = true;
    public void Disable() => Node.Active = false;

    protected override void OnEnable()
    {
        _level = World.Find<InGameManager>();
        if (_level is null) return;
        _level.GoalManager.OnGoalDisabled += OnGoalDisabled;
        _level.GoalManager.OnGoalUpdated += OnUpdatedGoalInfo;
        _level.GoalManager.ObtainUIGoalCount += ObtainGoal;
        _level.GoalManager.ObtainRemoteGoal += ObtainRemoteGoal;
        _level.Logic.OnRefused += OnRefused;
        StartRoutine(CallLast());
    }

    protected override void OnDisable()
    {
        if (_level is null) return;
        _level.GoalManager.OnGoalDisabled -= OnGoalDisabled;
        _level.GoalManager.OnGoalUpdated -= OnUpdatedGoalInfo;
        _level.GoalManager.ObtainUIGoalCount -= ObtainGoal;
        _level.GoalManager.ObtainRemoteGoal -= ObtainRemoteGoal;
        _level.Logic.OnRefused -= OnRefused;
    }

    public void SetInfo()
    {
        foreach (var unit in _goalInfoUnitList) unit.Node.Destroy();
        _goalInfoUnitList.Clear();
        foreach (var goal in _level!.GoalManager.GoalInfos)
        {
            var unit = Template.Get(UnitPath).Instantiate(World, _unitsParent).Require<UIInGameGoalInfoUnit>();
            unit.Node.Tag = NodeTags.GetTagGoalInfoUnit(_goalInfoUnitList.Count);
            unit.Init(goal.ID);
            unit.UpdateInfo(goal.remainingCount);
            _goalInfoUnitList.Add(unit);
        }
    }

    /// <summary>Returns the counter of the goal itself, or of the group goal that includes it.</summary>
    UIInGameGoalInfoUnit? GetGoalInfoUnit(int goalID, int goalGroupID) =>
        _goalInfoUnitList.Find(unit => unit.GoalID == goalID || unit.GoalID == goalGroupID);

    void OnGoalDisabled(int goalID) => GetGoalInfoUnit(goalID, goalID)?.UpdateReached();
    void OnUpdatedGoalInfo(int goalID, int count) => GetGoalInfoUnit(goalID, goalID)?.UpdateInfo(count);

    // ---- explanations

    /// <summary>Called when the player has tapped an element that a tap can't clear.
    /// Explains the cover or the element in this cell, preferably one that counts for an open goal.</summary>
    void OnRefused(Coord coord)
    {
        // Explain nothing while the host speaks.
        if (World.FindTag(NodeTags.TextBox) is not null) return;
        _level!.CallHelpFor(coord);
        var touched = new AElement?[] { _level.Board.GetCoverElement(coord), _level.Board.GetBaseElement(coord) }
            .OfType<AElement>().Where(static element => !element.IsPiece()).ToArray();
        if (touched.Select(FindOpen).FirstOrDefault(static unit => unit is not null) is { } wanted)
            UIInGameGoalInfoUnitTooltip.Show(wanted, isAsked: false);
        else if (touched is [var other, ..])
            UIInGameGoalInfoUnitTooltip.Show(other.ID, other.GetFlyingGoalIcon(), isAsked: false);
    }

    UIInGameGoalInfoUnit? FindOpen(AElement element) => _goalInfoUnitList.Find(unit =>
        InGameManager.CountsFor(unit.GoalID, element) && _level!.GoalManager.GetGoalInfo(unit.GoalID) is { remainingCount: > 0 });

    /// <summary>Called after a continue. Explains how to win the last thing that is missing, unless the player has known it for long.</summary>
    public void ExplainLast()
    {
        if (UIRemainingGoals.FindLast(_level!.GoalManager) is var goalID and not 0 && !UIRemainingGoals.IsKnown(goalID)
            && GetGoalInfoUnit(goalID, goalID) is { } unit)
            UIInGameGoalInfoUnitTooltip.Show(unit, isAsked: false);
    }

    /// <summary>Lets the last things that are missing hop: a vine or a crate is easily overlooked among many pieces.</summary>
    IEnumerator<Wait> CallLast()
    {
        while (true)
        {
            yield return Wait.Seconds(InGameManager.PauseBetweenHops);
            if (_level is { State: InGameState.Play, Logic: var logic } && !logic.IsPlayingOrWaiting()
                && World.Clock.Now - logic.BlockerScores.LastWorthInputTime > SecondsToLook && _level.GoalManager.GetRemainGoalTotal() <= FewMissing
                && UIRemainingGoals.FindLast(_level.GoalManager) is not 0 and var goalID)
                _level.CallGoal(goalID);
        }
    }

    // ---- flights from the board

    /// <summary>Called when the level has counted a goal. Sends an icon from the board to its counter, which changes when the icon arrives.</summary>
    void ObtainGoal(ObtainedGoal obtained)
    {
        if (GetGoalInfoUnit(obtained.ID, obtained.GroupID) is not { } unit) return;
        var element = obtained.Element;
        var goal = element.ID == obtained.ID ? element : ElementResManager.GetElementResource(obtained.ID);
        if (goal is null) Log.Error("Level", $"Failed ObtainGoal. goalElement is null. ID: {obtained.ID}");
        if (goal is null or { GoalActionType: GoalActionType.Instant } || _level!.Logic.IsFastMode())
        {
            unit.ObtainGoal(wasExpected: false);
            return;
        }
        var isView = goal.GoalActionType == GoalActionType.FlyingView && element.View is not null;
        var icon = Template.Get(IconPath + goal.FlyingGoalTemplateName).Instantiate(World, isView ? _level.EffectParent : _flyingGoalIconParent)
            .Require<UIInGameFlyingGoalIcon>();
        unit.Expect();
        icon.Init(_level, () => unit.ObtainGoal(wasExpected: true));
        if (isView) FlyView(icon, obtained, unit);
        else
        {
            icon.SetIcon(goal.GetFlyingGoalIcon() ?? element.GetFlyingGoalIcon());
            icon.Queue(unit.GoalID);
            icon.MoveTo(BoardToUI(element.GetFlyingGoalIconPos()), unit.Node.WorldPosition, obtained.Flight);
        }
    }

    /// <summary>Lets the view of the element itself fly to the counter, above the screens.</summary>
    void FlyView(UIInGameFlyingGoalIcon icon, ObtainedGoal obtained, UIInGameGoalInfoUnit unit)
    {
        var element = obtained.Element;
        var view = element.View!;
        if (_level!.FlyingGoalManager.GetFlyingGoalIconCount() == 1) _currGoalIconSortingOrder = 0;
        view.ChangeLayer(RenderLayers.OverUI);
        view.SetSortingOrder(_currGoalIconSortingOrder);
        _currGoalIconSortingOrder -= SortingOrderStep;
        icon.Node.WorldPosition = element.Node.WorldPosition;
        icon.SetElementView(view);
        element.ResetView();
        var camera = _level.CameraManager.Camera_OverUI;
        icon.MoveTo(element.Node.WorldPosition, camera.ToWorld(unit.Node.WorldPosition),
            new(StartScale: obtained.Flight.StartScale, EndScale: obtained.Flight.EndScale));
    }

    /// <summary>Lets a piece fly to the element that collects it.</summary>
    void ObtainRemoteGoal(ObtainedGoal obtained, AElement receiver)
    {
        var (piece, uid) = (obtained.Element, receiver.UID);
        var color = piece.GetPieceColorType();
        var icon = Template.Get(RemoteIconPath).Instantiate(World, _flyingGoalIconParent).Require<UIInGameFlyingGoalIcon>();
        icon.Node.Index = 0;
        icon.Init(_level!, () => _level!.GoalManager.ApplyRemoteGoal(uid, color));
        icon.SetIcon(piece.GetFlyingGoalIcon());
        icon.MoveTo(BoardToUI(piece.GetFlyingGoalIconPos()), BoardToUI(receiver.GetFlyingGoalIconPos()), obtained.Flight with { EndScale = 1 });
    }

    /// <summary>Returns a position on the board as a position on the screen. One world unit of the screens is one pixel.</summary>
    Vector2 BoardToUI(Vector2 worldPos) => _level!.CameraManager.Camera_Board.ToScreen(worldPos);
}
