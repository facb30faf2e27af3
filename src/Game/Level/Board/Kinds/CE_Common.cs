namespace Fernwick;

/// <summary>The general cover, such as a net, honey, ice or a roof. The data of its stage decide what may happen to the element below.</summary>
public class CE_Common : ACoverElement
{
    // ---- fields set by templates

    Coord _size = new(1, 1);
    Coord[] _additionalCoordOffsets = [];
    public Cover2Type Cover2Type;
    public bool MultiMatchHit;
    public bool MultiPowerUpHit;
    GroupDieType _groupDieType = GroupDieType.None;
    int _groupID = 0;
    CoverElementStageData[] _stageDatas = [new()];

    // ---- state

    CoverElementStageData[] _authoredStageDatas = [];

    public int StageBeforeDie { get; private set; }
    public int CurrStage { get; private set; }
    public int StartStage { get; private set; }

    /// <summary>Covers that appear when this one is gone. The key is the cell.</summary>
    public Dictionary<Coord, (int elementID, int stage)> GenerateCover2InfoDict { get; } = [];

    protected override void OnAwake() => _authoredStageDatas = _stageDatas;

    protected override void OnInit()
    {
        base.OnInit();
        // Reset the stage data, because this pooled object may have changed them when it was another cover.
        _stageDatas = Array.ConvertAll(_authoredStageDatas, static stage => stage.Clone());
        GenerateCover2InfoDict.Clear();
    }

    public override void InitStage(int stage)
    {
        StartStage = CurrStage = StageBeforeDie = stage;
        UpdateViewStage();
    }

    public override void SetStage(int stage) => CurrStage = stage;

    public CoverElementStageData GetStageData(int stage) => _stageDatas[Math.Clamp(stage - 1, 0, _stageDatas.Length - 1)];
    public CoverElementStageData GetStageData() => GetStageData(CurrStage);

    // ---- answers about the cover itself

    public override int GetStage() => CurrStage;
    public override int GetStageDataCount() => _stageDatas.Length;
    public override MatchHitType GetMatchHitType() => GetStageData().matchHitType;
    public override PieceColorType GetPieceColorType() => GetStageData().hitColorType;
    public override bool IsValidMultiMatchHit() => MultiMatchHit;
    public override bool IsValidMultiPowerUpHit() => MultiPowerUpHit;
    public override bool IsValidMatchHitType(MatchHitType matchHitType) => matchHitType == GetStageData().matchHitType;
    public override bool IsValidRemoteMatchHit(PieceColorType pieceColorType) =>
        IsValidMatchHitType(MatchHitType.Remote) && pieceColorType == GetPieceColorType();
    public override int GetRemainRemoteGoalCount() => GetStageData().RemainRemoteGoalCount;
    public override int GetCurrRemoteGoalOrder() => GetStageData().RemoteGoalOrder;
    public override IEnumerable<PieceColorType> GetNeededColors() => from stage in _stageDatas select stage.hitColorType;

    public override bool IsValidSideMatchHit(PieceColorType pieceColorType) => GetStageData() switch
    {
        { matchHitType: MatchHitType.Normal } => true,
        { matchHitType: MatchHitType.Color } stage => pieceColorType == stage.hitColorType,
        _ => false,
    };

    public override bool IsValidPowerUpHit(PowerUpType powerUpType) =>
        base.IsValidPowerUpHit(powerUpType) && CoverElementStageData.IsPowerUpHit_Cover(GetStageData().GetPowerUpHitType(powerUpType));
    public override bool IsValidAnyPowerUpHitForBooster() => GetStageData().IsAnyPowerUpHit();
    public override bool IsValidAnyMatchHitForBooster() => GetStageData().matchHitType is MatchHitType.Normal or MatchHitType.Color;
    public override bool IsValidMatch(PieceColorType pieceColorType) => GetStageData().beMatchCan;
    public override bool IsValidSpread() => GetStageData().spreadStage > 0;
    public override int GetSpreadStage() => GetStageData().spreadStage;
    public override int GetGroupID() => _groupID != 0 ? _groupID : ID;
    public override float GetRemainValue() => (float)CurrStage / StartStage;

    protected override List<Coord> MakeCoordOffsetList2() => MakeFootprint(_size, _additionalCoordOffsets);
    public override List<Coord> MakeCoordOffsetList(int stage) => MakeCoordOffsetList2();
    protected override string? SetParam(AElementParam param) =>
        param is EP_RemoteGoal goal ? AElementStageData.SetParam_RemoteGoal(goal, _stageDatas) : null;

    public override int GetMaxBlockerScore(int stage, int sinkerHeight, int nonFallingHeight) => BaseBlockerScore + ScoreOf(stage, false);
    public override int GetRemainBlockerScore() => BaseBlockerScore + ScoreOf(CurrStage, true);

    int ScoreOf(int stage, bool remaining)
    {
        var score = 0;
        for (var s = 1; s <= stage; s++)
        {
            var data = GetStageData(s);
            score += data.blockerScore + data.parameterBlockerScore * (remaining ? data.RemainRemoteGoalCount : data.RemoteGoalCountMax);
        }
        return score;
    }

    // ---- answers about the element below the cover

    public override bool IsValidHold() => GetStageData().beHold;
    public override bool IsValidBETouch() => GetStageData().beTouch;
    public override bool IsValidBEMatch() => GetStageData().beMatchCan;
    public override bool IsValidBEMatchHit() => GetStageData().beMatchHitCan;
    public override bool IsValidPowerUpCombination() => GetStageData().beCombiCan;
    public override bool IsValidAnyBEHitByPowerUpForBooster() => GetStageData().IsBEAnyPowerUpHit();
    public override bool IsValidBEHitByPowerUp(PowerUpType powerUpType) =>
        CoverElementStageData.IsPowerUpHit_Base(GetStageData().GetPowerUpHitType(powerUpType));
    public override bool IsValidHitByBEHit_Piece(PieceColorType pieceColorType) =>
        GetStageData() is { hitByBEHit_Piece: true } stage && (stage.hitColorType == PieceColorType.None || stage.hitColorType == pieceColorType);
    public override bool IsValidHitByBEHit_PowerUp() => GetStageData().hitByBEHit_PowerUp;
    public override bool IsValidHitByBEHit_Others() => GetStageData().hitByBEHit_Others;
    public override CoverBaseElementViewType GetCoverBaseElementViewType() => GetStageData().coverBaseElementViewType;

    // ---- hits

    bool TakeHit(Actor hitter, bool isValid, PieceColorType pieceColorType = PieceColorType.None)
    {
        if (IsDead || IsDestroyed || IsImmuneTo(hitter) || !isValid) return false;
        LastHitter = hitter;
        Hit(pieceColorType);
        return true;
    }

    public override bool SideMatchHit(Actor hitter, PieceColorType color) => TakeHit(hitter, IsValidSideMatchHit(color), color);
    public override bool PowerUpHit(Actor hitter, PowerUpType powerUpType) => TakeHit(hitter, IsValidPowerUpHit(powerUpType));
    public override bool HitByBE_Piece(PieceColorType color, Actor hitter) => TakeHit(hitter, IsValidHitByBEHit_Piece(color), color);
    public override bool HitByBE_PowerUp(Actor hitter) => TakeHit(hitter, IsValidHitByBEHit_PowerUp());
    public override bool HitByBE_Others(PieceColorType color, Actor hitter) => TakeHit(hitter, IsValidHitByBEHit_Others(), color);

    public override bool RemoteMatchHit(PieceColorType pieceColorType)
    {
        if (!TakeHit(default, IsValidRemoteMatchHit(pieceColorType))) return false;
        DecreaseReservedRemoteMatchHit();
        View?.OnHitByRemoteGoal(GetStageData().RemainRemoteGoalCount);
        return true;
    }

    protected override bool OnHit()
    {
        var data = GetStageData();
        if (data.matchHitType == MatchHitType.Remote)
        {
            data.SetRemainRemoteGoalCount(data.RemainRemoteGoalCount - 1);
            UpdateViewRemoteGoal();
            if (data.RemainRemoteGoalCount > 0) return true;
        }
        StageBeforeDie = CurrStage;
        CurrStage--;
        if (View is { } view)
        {
            if (view.GetStageHitAudioName(CurrStage) is { Length: > 0 } sound) World.Sounds.Play(sound);
            view.OnHit(CurrStage, view.GetStageHitEffectInfo(CurrStage), Node.WorldPosition);
        }
        if (CurrStage < 1) DieWithGroup();
        else
        {
            UpdateForCoverBaseElementView();
            if (CurrStage != StageBeforeDie) MoveViewStage();
        }
        return true;
    }

    void DieWithGroup()
    {
        if (_groupDieType == GroupDieType.Connected) Board.DieCEGroup_Connected(GetGroupID(), Coord, _size);
        else if (_groupDieType == GroupDieType.All) Board.DieCEGroup_All(GetGroupID());
        else Board.DieCoverElement(this);
    }

    /// <summary>Tells the elements below that they are free again, if the cover has kept them from matching.</summary>
    protected override void OnDie()
    {
        base.OnDie();
        if (GetStageData(StageBeforeDie).beMatchCan) return;
        foreach (var offset in GetCoordOffsetList()) Board.GetBaseElement(Coord + offset)?.ReleasedFromCoverElement();
    }

    protected override void OnElementDestroy()
    {
        foreach (var offset in GetCoordOffsetList()) Board.GetBaseElement(Coord + offset)?.Show();
    }

    // ---- views

    public override void UpdateView() => UpdateViewStage();

    public void UpdateViewStage()
    {
        View?.SetStage(CurrStage, false);
        UpdateViewRemoteGoal();
    }

    public void MoveViewStage()
    {
        View?.MoveStage(CurrStage, false);
        UpdateViewRemoteGoal();
    }

    void UpdateViewRemoteGoal()
    {
        var stage = GetStageData();
        if (stage.matchHitType == MatchHitType.Remote) View?.SetRemoteGoal(stage.RemoteGoalCountMax, stage.RemainRemoteGoalCount);
    }

    void UpdateForCoverBaseElementView()
    {
        foreach (var offset in GetCoordOffsetList()) Board.GetBaseElement(Coord + offset)?.UpdateForCoverBaseElementView();
    }

    // ---- second layer of covers

    public override (int elementID, int stage)? GetCover2Element(Coord coord) =>
        GenerateCover2InfoDict.TryGetValue(coord, out var info) ? info : null;

    public override void SetGenerateCover2Element(Dictionary<Coord, InGameLevelSubData_Board.CellData> cover2Dict)
    {
        if (Cover2Type != Cover2Type.CanUse) return;
        foreach (var offset in GetCoordOffsetList())
            if (cover2Dict.TryGetValue(Coord + offset, out var cell))
                GenerateCover2InfoDict[Coord + offset] = (cell.coverElementID, cell.coverElementStage);
    }

    // ---- snapshots

    protected override ASS_Element GetSnapshotInstance() => new SS_CE_Common();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        var own = (SS_CE_Common)snapshot;
        (own.startStage, own.currStage) = (StartStage, CurrStage);
        own.stageList = AElementStageData.GetSnapshot(_stageDatas);
        foreach (var (coord, cover) in GenerateCover2InfoDict)
            own.cover2List.Add(new() { coord = coord, elementID = cover.elementID, stage = cover.stage });
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        var own = (SS_CE_Common)snapshot;
        (StartStage, CurrStage, StageBeforeDie) = (own.startStage, own.currStage, own.currStage);
        AElementStageData.SetInfo(_stageDatas, own.stageList);
        GenerateCover2InfoDict.Clear();
        foreach (var cover in own.cover2List) GenerateCover2InfoDict[cover.coord] = (cover.elementID, cover.stage);
        UpdateForCoverBaseElementView();
    }
}

public sealed class SS_CE_Common : ASS_Element
{
    public int startStage;
    public int currStage;
    public List<AElementStageData.SS_Stage> stageList = [];
    public List<Cover2> cover2List = [];

    /// <summary>A cover that appears when this one is gone.</summary>
    public struct Cover2
    {
        public Coord coord;
        public int elementID, stage;
    }
}
