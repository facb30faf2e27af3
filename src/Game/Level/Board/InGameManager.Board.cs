namespace Fernwick;

/// What the things on a board need of the level that they are in.
public sealed partial class InGameManager
{
    public InGameStartInfo StartInfo { get; private set; } = new();
    public InGameState State { get; private set; }
    public BoardConstants ConstData { get; private set; } = null!;

    public Board Board { get; private set; } = null!;
    public InGameMissionManager MissionManager { get; private set; } = null!;
    public InGameYawnElementManager YawnElementManager { get; private set; } = null!;
    public InGameCameraManager CameraManager { get; private set; } = null!;
    public InGameBoardCoverManager BoardCoverManager { get; private set; } = null!;
    public InGameElementThrownActionManager ThrownActionManager { get; private set; } = null!;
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
}
