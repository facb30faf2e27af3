namespace Fernwick;

/// <summary>The general blocker, such as a crate, a pot, a generator or a sinker. Loses stages when it is hit.
/// The data of the current stage decide everything else.</summary>
public partial class BE_Common : ABaseElement
{
    // ---- fields set by templates

    public Coord Size = new(1, 1);
    protected Coord[] _additionalCoordOffsets = [];
    public bool MultiMatchHit;
    public bool MultiPowerUpHit;
    protected StageRecoverType _stageRecoverType;
    protected int _stageRecoverMax;
    protected DieType _dieType = DieType.Normal;
    protected GroupDieType _groupDieType;
    protected float _connectedDieDelay;
    protected int _groupID;
    public CrushGenerateType CrushGenerateType = CrushGenerateType.Generate;
    protected bool _showHitWhenDie;
    protected BaseElementStageData[] _stageDatas = [];

    // ---- state

    BaseElementStageData[] _authoredStageDatas = [];
    protected bool _isReadyToDie, _disabled, _isCrush;
    protected PowerUpType _crushPowerUpType;

    public Coord StartCoord { get; private set; } = Coord.none;
    public int StartStage { get; protected set; }

    /// <summary>The stage that the element has now; 0 or less if none is left.</summary>
    public int CurrStage { get; protected set; }

    protected override void OnAwake() => _authoredStageDatas = _stageDatas;

    protected override void OnInit()
    {
        base.OnInit();
        // Reset the stage data, because this pooled object may have changed them when it was another element.
        _stageDatas = Array.ConvertAll(_authoredStageDatas, static stage => stage.Clone());
        _isReadyToDie = _disabled = _isCrush = false;
        _lastOnMovePostProcessMoveUID = 0;
        _crushPowerUpType = PowerUpType.None;
        _processDisableAfterCompleteGoal = null;
        InitRandomChangeDataListWhenDie();
    }

    protected override void OnInitCoord(Coord coord) => StartCoord = coord;

    public override void InitStage(int stage)
    {
        StartStage = CurrStage = stage;
        UpdateView();
    }

    public override void SetStage(int stage) => CurrStage = stage;

    // ---- stages

    /// <summary>Returns the data of a stage. Stages below the first one use the first entry, stages above the last one the last entry.</summary>
    public BaseElementStageData GetStageData(int stage)
    {
        if (_stageDatas.Length > 0) return _stageDatas[Math.Clamp(stage - 1, 0, _stageDatas.Length - 1)];
        Log.Error("Board", $"Invalid stage index : {stage - 1}, StageData Length : 0, Stage : {stage}");
        _stageDatas = [new()];
        return _stageDatas[0];
    }

    public BaseElementStageData GetStageData() => GetStageData(CurrStage);
    public BaseElementStageData? GetStageDataAt(int index) => (uint)index < (uint)_stageDatas.Length ? _stageDatas[index] : null;
    protected bool HasStage(Predicate<BaseElementStageData> test) => Array.Exists(_stageDatas, test);

    // ---- answers to the rules

    public override bool IsDisabled() => _disabled || base.IsDisabled();
    public override int GetStage() => CurrStage;
    public override int GetStageDataCount() => _stageDatas.Length;
    public override MatchHitType GetMatchHitType() => GetStageData().matchHitType;
    public override PieceColorType GetPieceColorType() => GetStageData().matchHitColorType;
    public override bool IsValidMultiMatchHit() => MultiMatchHit;
    public override bool IsValidMultiPowerUpHit() => MultiPowerUpHit;
    public override bool IsValidMatchHitType(MatchHitType matchHitType) => matchHitType == GetStageData().matchHitType;
    public override bool IsValidRemoteMatchHit(PieceColorType pieceColorType) =>
        !IsDisabled() && IsValidMatchHitType(MatchHitType.Remote) && pieceColorType == GetPieceColorType();
    public override int GetRemainRemoteGoalCount() => GetStageData().RemainRemoteGoalCount;
    public override int GetCurrRemoteGoalOrder() => GetStageData().RemoteGoalOrder;
    public override IEnumerable<PieceColorType> GetNeededColors() =>
        from stage in _stageDatas where stage.matchHitType is MatchHitType.Color or MatchHitType.Remote select stage.matchHitColorType;

    public override bool IsValidSideMatchHit(PieceColorType pieceColorType) => !_disabled && GetMatchHitType() switch
    {
        MatchHitType.None => false,
        MatchHitType.Color => pieceColorType == GetPieceColorType(),
        _ => true,
    };

    public override bool IsValidPowerUpHit(PowerUpType powerUpType) =>
        !_disabled && base.IsValidPowerUpHit(powerUpType) && GetStageData().IsHitBy(powerUpType);
    public override bool IsValidAnyPowerUpHitForBooster() => !_disabled && GetStageData().IsAnyPowerUpHit();
    public override bool IsValidAnyMatchHitForBooster() => !_disabled && GetStageData().matchHitType is MatchHitType.Normal or MatchHitType.Color;
    public override bool IsValidSink() => GetStageData().sink;
    public override bool IsValidFalling() => GetStageData().falling;

    /// <summary>Returns true if the element can spread. An element doesn't spread in the move in which it has appeared.</summary>
    public override bool IsValidSpread() => MoveCountWhenInit != Rules.MoveCount && GetStageData().spreadStage > 0;
    public override int GetSpreadStage() => GetStageData().spreadStage;
    public override bool ContainsSpread() => HasStage(static stage => stage.spreadStage != 0);
    public override bool ContainsSink() => HasStage(static stage => stage.sink);
    public override DieType DieType => _dieType;
    public override bool IsNeverDie() => _dieType == DieType.NeverDie;
    public override int GetGroupID() => _groupID != 0 ? _groupID : ID;
    public override bool IsReadyToDie() => _isReadyToDie || GetStageData().readyToDie;

    protected override List<Coord> MakeCoordOffsetList2() => MakeFootprint(Size, _additionalCoordOffsets);
    public override List<Coord> MakeCoordOffsetList(int stage) => MakeCoordOffsetList2();

    protected override string? SetParam(AElementParam param) =>
        param is EP_RemoteGoal goal ? AElementStageData.SetParam_RemoteGoal(goal, _stageDatas) : null;
    public override string GetPrintText() => $"Name:{ElementName}, UID:{UID}. ID:{ID}, Stage:{CurrStage}, Coord:{Coord}, IsFalling:{IsFalling}";

    // ---- view

    /// <summary>True if the element takes several hits. Its view then shows the number of hits left.</summary>
    public virtual bool IsHitOften => StartStage > 1;

    public override void UpdateView() => UpdateViewStage();

    public void UpdateViewStage()
    {
        View?.SetStage(CurrStage, _disabled);
        UpdateViewRemoteGoal();
    }

    public void MoveViewStage()
    {
        View?.MoveStage(CurrStage, _disabled);
        UpdateViewRemoteGoal();
    }

    public void RecoverViewStage()
    {
        if (View is not { } view) return;
        view.RecoverStage(CurrStage);
        if (view.GetStageRecoverAudioName(CurrStage) is { Length: > 0 } sound) World.Sounds.Play(sound);
        view.OnRecover(CurrStage, view.GetStageRecoverEffectInfo(CurrStage), Node.WorldPosition);
        UpdateViewRemoteGoal();
    }

    public void UpdateViewRemoteGoal()
    {
        var stage = GetStageData();
        if (stage.matchHitType == MatchHitType.Remote) View?.SetRemoteGoal(stage.RemoteGoalCountMax, stage.RemainRemoteGoalCount);
    }

    // ---- snapshots

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Common();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        var own = (SS_BE_Common)snapshot;
        (own.startCoord, own.startStage, own.currStage) = (StartCoord, StartStage, CurrStage);
        (own.isReadyToDie, own.disabled, own.lastOnMovePostProcessMoveUID) = (_isReadyToDie, _disabled, _lastOnMovePostProcessMoveUID);
        own.stageList = AElementStageData.GetSnapshot(_stageDatas);
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        var own = (SS_BE_Common)snapshot;
        (StartCoord, StartStage, CurrStage) = (own.startCoord, own.startStage, own.currStage);
        (_isReadyToDie, _disabled, _lastOnMovePostProcessMoveUID) = (own.isReadyToDie, own.disabled, own.lastOnMovePostProcessMoveUID);
        AElementStageData.SetInfo(_stageDatas, own.stageList);
    }
}

public class SS_BE_Common : ASS_Element
{
    public Coord startCoord;
    public int startStage;
    public int currStage;
    public bool isReadyToDie;
    public bool disabled;
    public uint lastOnMovePostProcessMoveUID;
    public List<AElementStageData.SS_Stage> stageList = [];
}
