namespace Fernwick;

/// <summary>A box with several colours at one of its stages. Each match beside the box removes one colour,
/// and the last colour removes the stage.</summary>
public class BE_SubStages : ABE_SubStages
{
    /// <summary>Stage at which matches remove colours.</summary>
    protected int _stageForColors = 1;
    protected bool _multiMatchHitForColors, _multiPowerUpHitForColors;

    protected PieceColorType[] _colorTypes = [];
    protected ColorData[] _colorDatas = [];

    protected readonly List<PieceColorType> _remainColorTypeList = [];
    PieceColorType _lastHitColorType;

    public BE_SubStages() => _subStageGoal = true;

    protected override int SubStageMax => _colorTypes.Length;
    protected override int RemainSubStages => _remainColorTypeList.Count;

    ElementView_SubStages? SubStageView => View as ElementView_SubStages;
    bool IsColorStage => CurrStage == _stageForColors;

    protected override void OnInit()
    {
        base.OnInit();
        _lastHitColorType = PieceColorType.None;
        _remainColorTypeList.Clear();
        _remainColorTypeList.AddRange(_colorTypes);
    }

    // ---- answers to the rules

    public override bool IsValidMultiMatchHit() => IsColorStage ? _multiMatchHitForColors : base.IsValidMultiMatchHit();
    public override bool IsValidMultiPowerUpHit() => IsColorStage ? _multiPowerUpHitForColors : base.IsValidMultiPowerUpHit();
    public override bool IsValidPowerUpHit(PowerUpType powerUpType) =>
        base.IsValidPowerUpHit(powerUpType) && (!IsColorStage || _remainColorTypeList.Count > 0);

    public override bool IsValidRemoteMatchHit(PieceColorType color) =>
        IsColorStage
            ? !IsDisabled() && IsValidMatchHitType(MatchHitType.Remote) && _remainColorTypeList.Contains(color) : base.IsValidRemoteMatchHit(color);

    public override bool IsValidSideMatchHit(PieceColorType color)
    {
        if (!IsColorStage) return base.IsValidSideMatchHit(color);
        return !IsDisabled() && _remainColorTypeList.Count > 0 && GetMatchHitType() switch
        {
            MatchHitType.None => false,
            MatchHitType.Normal => true,
            _ => _remainColorTypeList.Contains(color),
        };
    }

    public override float GetRemainValue() => base.GetRemainValue() - 1f / StartStage + (float)RemainSubStages / SubStageMax / StartStage;
    public override IEnumerable<PieceColorType> GetNeededColors() => [.. base.GetNeededColors(), .. _colorTypes];
    public ColorData? GetColorData(PieceColorType color) => Array.Find(_colorDatas, data => data.pieceColorType == color);
    public override Picture? GetFlyingGoalIcon() => GetColorData(_lastHitColorType)?.flyingGoalIcon ?? base.GetFlyingGoalIcon();

    // ---- hits

    public override bool SideMatchHit(Actor hitter, PieceColorType color)
    {
        if (!IsColorStage) return base.SideMatchHit(hitter, color);
        if (!CanBeHit(hitter) || GetMatchHitType() == MatchHitType.Remote || !IsValidSideMatchHit(color)) return false;
        LastHitter = hitter with { UID = 0 };
        if (GetMatchHitType() == MatchHitType.Color) HitColor(color, true);
        else Hit(color);
        return true;
    }

    protected override bool OnHit()
    {
        if (_disabled || !IsColorStage) return base.OnHit();
        if (_remainColorTypeList.Count == 0) return false;
        HitColor(_remainColorTypeList[World.Random.Range(0, _remainColorTypeList.Count)], true);
        return true;
    }

    public void HitColor(PieceColorType color, bool checkDecreaseStage)
    {
        if (_disabled) return;
        SetLastHitPieceColorType(color);
        _lastHitColorType = color;
        var index = _remainColorTypeList.FindIndex(other => other == color || other == PieceColorType.None);
        if (index < 0) return;
        var slot = _remainColorTypeList[index];
        _remainColorTypeList.RemoveAt(index);
        if (!_isCrush && SubStageView is { } view)
        {
            if (view.GetRemainColorInfoAt(index)?.hitAudioName is { Length: > 0 } sound) World.Sounds.Play(sound);
            view.RemoveColor(slot);
        }
        OnRemovedAt(index);
        if (_subStageGoal) ObtainGoal();
        if (checkDecreaseStage && _remainColorTypeList.Count == 0) HitStage(true, CrushGenerateType.Generate);
    }

    protected virtual void OnRemovedAt(int index) { }

    protected override void CrushStage()
    {
        while (!_disabled && IsColorStage && _remainColorTypeList.Count > 0) HitColor(_remainColorTypeList[0], false);
        base.CrushStage();
    }

    public override void UpdateView()
    {
        base.UpdateView();
        SubStageView?.SetRemainColors(_remainColorTypeList);
    }

    // ---- snapshots

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_SubStages();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        ((SS_BE_SubStages)snapshot).remainColorTypeList = [.. _remainColorTypeList];
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        _remainColorTypeList.Clear();
        _remainColorTypeList.AddRange(((SS_BE_SubStages)snapshot).remainColorTypeList);
    }

    public sealed class ColorData
    {
        public PieceColorType pieceColorType;
        public Picture? flyingGoalIcon;
    }
}

public class SS_BE_SubStages : SS_BE_Common
{
    public List<PieceColorType> remainColorTypeList = [];
}
