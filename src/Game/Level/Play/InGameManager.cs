namespace Fernwick;

/// The hub of a level in play: holds its managers and its data, and runs the steps around the rules.
public sealed partial class InGameManager : SingletonComponent<InGameManager>
{
    public Board Board { get; private set; } = null!;
    public InGameLogic Logic { get; private set; } = null!;
    public InGameGoalManager GoalManager { get; private set; } = null!;
    public InGameMissionManager MissionManager { get; private set; } = null!;
    public InGameSkillManager SkillManager { get; private set; } = null!;
    public InGameResultEvaluator ResultEvaluator { get; private set; } = null!;
    public InputController InputController { get; private set; } = null!;
    public InGameYawnElementManager YawnElementManager { get; private set; } = null!;
    public InGameCameraManager CameraManager { get; private set; } = null!;
    public InGameBgManager BgManager { get; private set; } = null!;
    public InGameBoardCoverManager BoardCoverManager { get; private set; } = null!;
    public InGameFlyingGoalManager FlyingGoalManager { get; private set; } = null!;
    public InGameElementThrownActionManager ThrownActionManager { get; private set; } = null!;
    public InGameFlyingSkillPointManager FlyingSkillPointManager { get; } = new();
    public InGameBoosterManager BoosterManager { get; } = new();
    public DieActionElementManager DieActionElementManager { get; } = new();
    public ProjectileManager ProjectileManager { get; } = new();

    public ElementFactory ElementFactory { get; private set; } = null!;
    public ElementObjManager ElementObjManager { get; private set; } = null!;
    public ElementViewObjManager ElementViewObjManager { get; private set; } = null!;
    public ElementDieEffectObjManager ElementDieEffectObjManager { get; private set; } = null!;
    public EffectObjManager EffectObjManager { get; private set; } = null!;

    /// Where effects on the board hang.
    public Node EffectParent { get; set; } = null!;

    /// Where projectiles fly.
    public Node ProjectileParent { get; set; } = null!;

    /// Off for players that only count: elements get no view then.
    public bool EnabledView { get; set; } = true;

    public BoardConstants ConstData { get; private set; } = null!;

    /// Set by the page over the level: it takes no touches until what it answers with is let go.
    public Func<string, IDisposable>? OnHoldTouches { get; set; }

    /// For as long as a touch would only disturb what is shown.
    public IDisposable? HoldTouches(string callID) => OnHoldTouches?.Invoke(callID);

    protected override void OnCreate()
    {
        base.OnCreate();
        ConstData = Asset.Get<BoardConstants>("Misc/BoardConstants");
        Board = Node.Find<Board>()!;
        Logic = Node.Find<InGameLogic>()!;
        GoalManager = Node.Find<InGameGoalManager>()!;
        MissionManager = Node.Find<InGameMissionManager>()!;
        SkillManager = Node.Find<InGameSkillManager>()!;
        ResultEvaluator = Node.Find<InGameResultEvaluator>()!;
        InputController = Node.Find<InputController>()!;
        YawnElementManager = Node.Find<InGameYawnElementManager>()!;
        CameraManager = Node.Find<InGameCameraManager>()!;
        BgManager = Node.Find<InGameBgManager>()!;
        BoardCoverManager = Node.Find<InGameBoardCoverManager>()!;
        FlyingGoalManager = Node.Find<InGameFlyingGoalManager>()!;
        ThrownActionManager = Node.Find<InGameElementThrownActionManager>()!;
        ElementFactory = new(this);
        ElementObjManager = new(World);
        ElementViewObjManager = new(World);
        ElementDieEffectObjManager = new(World);
        EffectObjManager = new(World);
        Board.Init(this);
        Logic.Init(this, Board);
    }

    /// Nothing of the last level flies or counts on.
    public void ResetManagers()
    {
        DieActionElementManager.Reset();
        InputController.Disable();
        InputController.Reset();
        FlyingGoalManager.Clean();
        FlyingSkillPointManager.Clean();
        ProjectileManager.Reset();
        MissionManager.Reset();
        ResultEvaluator.Reset();
        ThrownActionManager.Reset();
        foreach (var shown in (Node[])[.. EffectParent.Children, .. ProjectileParent.Children]) shown.Destroy();
    }

    /// Last in the frame: what was handed back can be taken again.
    protected override void OnLateUpdate()
    {
        ElementObjManager.CheckTemp();
        ElementViewObjManager.CheckTemp();
        ElementDieEffectObjManager.CheckTemp();
        EffectObjManager.CheckTemp();
    }
}
