namespace Fernwick;

/// <summary>A vessel that takes a fixed number of hits before it loses its only stage.</summary>
public sealed class BE_TestTube : ABE_SubStages
{
    readonly int _subStageMax = 4;
    int _subStage;

    protected override int SubStageMax => _subStageMax;
    protected override int RemainSubStages => _subStage;

    ElementView_TestTube? TubeView => View as ElementView_TestTube;

    protected override void OnInit()
    {
        base.OnInit();
        _subStage = _subStageMax;
    }

    protected override bool OnHit()
    {
        if (_disabled || _subStage <= 0) return false;
        _subStage--;
        if (_subStageGoal) ObtainGoal();
        if (_subStage < 1) HitStage(true, CrushGenerateType.Generate);
        else if (!_isCrush)
        {
            TubeView?.SetSubStage(_subStage);
            ShowHit(CurrStage);
        }
        return true;
    }

    /// <summary>Hits the element until its stage is lost.</summary>
    protected override void CrushStage()
    {
        while (!_disabled && _subStage > 0) Hit();
    }

    public override float GetRemainValue() => (CurrStage - 1f) / StartStage + (float)_subStage / _subStageMax / StartStage;

    public override void UpdateView()
    {
        base.UpdateView();
        TubeView?.SetSubStage(_subStage);
    }

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_TestTube();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        ((SS_BE_TestTube)snapshot).subStage = _subStage;
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        _subStage = ((SS_BE_TestTube)snapshot).subStage;
    }
}

public sealed class SS_BE_TestTube : SS_BE_Common
{
    public int subStage;
}
