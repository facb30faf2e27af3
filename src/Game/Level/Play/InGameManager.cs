namespace Fernwick;

/// <summary>The hub of a level in play, which holds its managers and its data.</summary>
public sealed partial class InGameManager : SingletonComponent<InGameManager>
{
    public InGameResultEvaluator ResultEvaluator { get; private set; } = null!;
    public InGameBgManager BgManager { get; private set; } = null!;
    public InGameFlyingGoalManager FlyingGoalManager { get; private set; } = null!;
    public InGameFlyingSkillPointManager FlyingSkillPointManager { get; } = new();
    public LevelCourse Course { get; private set; } = null!;
    public BonusTime BonusTime { get; private set; } = null!;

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
        Board.Init(this, Logic);
        Logic.Init(this, Board);
        (Course, BonusTime) = (new(Logic), new(Logic));
    }

    /// <summary>Stops and clears everything of the last level.</summary>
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

    /// <summary>Makes the pooled objects that were returned in this frame available again.</summary>
    protected override void OnLateUpdate()
    {
        ElementObjManager.CheckTemp();
        ElementViewObjManager.CheckTemp();
        ElementDieEffectObjManager.CheckTemp();
        EffectObjManager.CheckTemp();
    }
}
