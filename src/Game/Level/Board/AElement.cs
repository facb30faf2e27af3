namespace Fernwick;

/// <summary>Base of everything that lies on the board. The rules know elements only through this class: they ask what an element allows, hit it, and
/// let it die. Elements are pooled objects: `Init` begins a new element, and `Destroy` returns it to the pool.
/// `View` is the picture, and may be null.</summary>
public abstract partial class AElement : Component
{
    // ---- fields set by the template of each kind

    public string ElementName = "";

    /// <summary>ID of the goal that several kinds of elements share; 0 for none.</summary>
    public int GroupGoalID;
    public GoalActionType GoalActionType = GoalActionType.Instant;
    public string FlyingGoalTemplateName = "FlyingGoalIcon_Default";
    public Picture? FlyingGoalIcon;
    protected bool _tweenOnInvalidTouch = true;

    /// <summary>Number that the element adds to the difficulty of a board.</summary>
    public int BaseBlockerScore;
    public CrushHitType CrushHitType = CrushHitType.Die;
    public OffspringData offspringData = new();

    // ---- identity

    /// <summary>Number of the element, unique on its board; 0 while the object is in its pool.</summary>
    public uint UID { get; private set; }

    /// <summary>ID of the kind of element, such as a red piece.</summary>
    public int ID { get; private set; }

    /// <summary>Names this element as the cause of hits or of new elements.</summary>
    public Actor AsActor => new(UID, ID);

    /// <summary>Cell of the element. If the element covers several cells, the others are given as offsets from this one.</summary>
    public Coord Coord { get; private set; }

    public Origin Origin { get; private set; }
    public int FromElementID => Origin.Maker.ID;
    public uint ParentsEnemyUID => Origin.EnemyUID;

    // ---- state

    public bool IsFalling { get; protected set; }
    public bool IsLanding { get; protected set; }
    public bool IsMoving { get; private set; }
    public bool IsDead { get; private set; }
    public bool LockedForPowerUp { get; private set; }
    public bool LockedForFalling { get; private set; }

    /// <summary>True once the element is back in its pool. Hides the engine's property of that name, which stays false for pooled objects.</summary>
    public new bool IsDestroyed { get; private set; }

    public int MoveCountWhenInit { get; private set; }
    public PieceColorType LastHitPieceColorType { get; private set; }
    public Actor LastHitter { get; protected set; }
    public uint LastHitFromElementUID => LastHitter.UID;
    public int LastHitFromElementID => LastHitter.ID;
    public uint LastHitMoveUID { get; private set; }
    public uint LastFallUID { get; private set; }
    public ReservedSpawnData? ReservedSpawnData { get; private set; }

    /// <summary>Number of pieces that are flying to this element and will hit it.</summary>
    public int ReservedRemoteMatchHit { get; private set; } = -1;
    public bool CanPowerUpHitFrame { get; private set; } = true;

    // ---- parts

    public ElementView? View { get; private set; }
    public AElementDieAction? DieAction { get; private set; }
    public ElementTweeners? ElementTweeners { get; private set; }

    protected InGameManager Manager { get; private set; } = null!;
    protected IBoardRules Rules => Board.Rules;
    protected Board Board => Manager.Board;

    protected override void OnCreate()
    {
        DieAction = Node.Find<AElementDieAction>();
        DieAction?.Init(this);
        InitTweeners();
        InitLists();
        OnAwake();
    }

    protected virtual void InitTweeners()
    {
        ElementTweeners = Node.Find<ElementTweeners>();
        if (ElementTweeners is null) return;
        ElementTweeners.SetOnCompleteMoveTween(OnCompleteMoveTween);
        ElementTweeners.SetOnCompleteInvalidTouchTweens(() => _shake?.Stop());
        ElementTweeners.SetViewTransform(null);
    }

    protected virtual void OnAwake() { }

    /// <summary>Makes a new element of a pooled object. The board then sets its stage and cell.</summary>
    public void Init(InGameManager manager, uint uid, int id, Origin origin)
    {
        Manager = manager;
        (UID, ID, Origin) = (uid, id, origin);
        IsFalling = IsLanding = IsMoving = IsDead = LockedForPowerUp = LockedForFalling = IsDestroyed = false;
        CanPowerUpHitFrame = true;
        (LastHitMoveUID, LastFallUID, LastHitter, ReservedRemoteMatchHit) = (0, 0, default, 0);
        ReservedSpawnData = null;
        BurstDelay = 0;
        LastHitPieceColorType = PieceColorType.None;
        offspringData = ElementResManager.GetElementResource(id)!.offspringData;
        MoveCountWhenInit = manager.Board.Rules.MoveCount;
        SetView(ID);
        OnInit();
    }

    protected virtual void OnInit() { }

    /// <summary>Places a new element on the board.</summary>
    public void InitCoord(Coord coord, bool effect)
    {
        if (View is not null) ShowPlaced(View, coord, effect);
        SetCoord(coord);
        OnInitCoord(coord);
    }

    void ShowPlaced(ElementView view, Coord coord, bool effect)
    {
        view.InitCoord(coord);
        if (coord.y > Board.MaxCoordInView.y) return;
        if (!effect)
        {
            view.SetStage(GetStage(), IsDisabled());
            return;
        }
        view.SetStage(GetStage(), false);
        view.PlaySetElementAnim(GetStage());
        if (view.SetElementAudioName is { Length: > 0 } sound) World.Sounds.Play(sound);
        if (view.SetElementEffectThemeSubPath is { Length: > 0 } path) Manager.ShowEffect(path, Board.GetWorldPos(coord));
    }

    protected virtual void OnInitCoord(Coord coord) { }

    public void SetCoord(Coord coord)
    {
        Coord = coord;
        UpdateSortingOrder(coord);
    }

    public void UpdateSortingOrder(Coord coord) => View?.SetSortingOrder(Board.GetBoardCellSortingOrder(coord));

    public void SetIsMoving(bool isMoving) => IsMoving = isMoving;
    public void SetLockedForFalling(bool locked) => LockedForFalling = locked;
    public void SetLockedForPowerUp(bool locked) => LockedForPowerUp = locked;
    public void SetLastHitPieceColorType(PieceColorType color) => LastHitPieceColorType = color;
    public void SetLastFallUID(uint moveUID) => LastFallUID = moveUID;
    public void SetMoveCountWhenInit(int moveCount) => MoveCountWhenInit = moveCount;
    public void SetReservedSpawnData(ReservedSpawnData? data) => ReservedSpawnData = data;

    public void IncreaseReservedRemoteMatchHit() => ReservedRemoteMatchHit++;

    public void DecreaseReservedRemoteMatchHit()
    {
        if (--ReservedRemoteMatchHit < 0) Log.Error("Board", $"Invalid ReservedRemoteMatchHit : {ReservedRemoteMatchHit}");
    }

    // ---- busy states

    public bool IsFallingOrLanding() => IsFalling || IsLanding;
    public bool IsPlaying() => IsFalling || IsLanding || IsMoving || AwaitsRemoteHits();
    public bool IsPlayingOrLocked() => LockedForPowerUp || IsPlaying();
    public bool IsPlayingOrLockedExceptFalling() => IsMoving || LockedForPowerUp || AwaitsRemoteHits();

    /// <summary>True while the board must wait for pieces that fly to this element:
    /// if these pieces will finish its stage, and always if animations are off.</summary>
    bool AwaitsRemoteHits() => ReservedRemoteMatchHit > 0 && (Rules.IsFastMode() || ReservedRemoteMatchHit >= GetRemainRemoteGoalCount());

    // ---- the end

    /// <summary>Returns the element to its pool. The caller must have removed it from the board.</summary>
    public new void Destroy()
    {
        if (IsDestroyed) return;
        _shake?.Stop();
        OnElementDestroy();
        (UID, LastHitMoveUID, LastFallUID) = (0, 0, 0);
        // Reset these flags, because the board waits while one of them is true.
        IsFalling = IsLanding = IsMoving = LockedForPowerUp = false;
        ClearEffect();
        StopTweens();
        DestroyView();
        DieAction?.Stop();
        Manager.ElementObjManager.DestroyElement(this);
        IsDestroyed = true;
    }

    protected virtual void OnElementDestroy() { }

    public virtual string GetPrintText() => $"Name:{ElementName}, UID:{UID}. ID:{ID}, Coord:{Coord}, IsFalling:{IsFalling}";
    public override string ToString() => GetPrintText();

    /// <summary>Goals, colours and abilities that an element and its products can bring onto the board.</summary>
    public sealed class OffspringData
    {
        public int[] guaranteedGoals = [];
        public int[] possibleGoals = [];
        public PieceColorType[] definiteColorTypes = [];
        public bool hasSinker, hasSpread;
    }
}
