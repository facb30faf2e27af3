namespace Fernwick;

/// <summary>The members of a level that the board and its elements use.</summary>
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

    /// <summary>Parent node of the effects on the board.</summary>
    public Node EffectParent { get; set; } = null!;

    /// <summary>Parent node of the projectiles.</summary>
    public Node ProjectileParent { get; set; } = null!;

    /// <summary>True if elements have views. False for automatic players that only count results.</summary>
    public bool EnabledView { get; set; } = true;
}
