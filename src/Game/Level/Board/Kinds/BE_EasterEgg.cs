namespace Fernwick;

/// <summary>An egg that takes the colour of the match that has hit it.</summary>
public sealed class BE_EasterEgg : BE_Common
{
    PieceColorType _lastSideMatchHitColorType;

    protected override void OnInit()
    {
        base.OnInit();
        _lastSideMatchHitColorType = PieceColorType.None;
    }

    public override bool SideMatchHit(Actor hitter, PieceColorType color)
    {
        if (!CanBeHit(hitter)) return false;
        _lastSideMatchHitColorType = color;
        return base.SideMatchHit(hitter, color);
    }

    protected override bool OnHit()
    {
        if (!base.OnHit()) return false;
        var color = _lastSideMatchHitColorType != PieceColorType.None ? _lastSideMatchHitColorType : GetRandomColorType();
        _lastSideMatchHitColorType = PieceColorType.None;
        GetStageData().matchHitColorType = color;
        if (!_isCrush) ShowColor();
        return true;
    }

    PieceColorType GetRandomColorType() =>
        Rules.GetAvailableColorCount() is > 0 and var count ? Rules.GetAvailableColorAt(World.Random.Range(0, count)) : PieceColorType.None;

    void ShowColor() => (View as ElementView_EasterEgg)?.SetColor(GetPieceColorType());

    public override void UpdateView()
    {
        base.UpdateView();
        ShowColor();
    }

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_EasterEgg();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        var own = (SS_BE_EasterEgg)snapshot;
        (own.lastSideMatchHitColorType, own.currentColorType) = (_lastSideMatchHitColorType, GetPieceColorType());
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        var own = (SS_BE_EasterEgg)snapshot;
        _lastSideMatchHitColorType = own.lastSideMatchHitColorType;
        GetStageData().matchHitColorType = own.currentColorType;
    }
}

public sealed class SS_BE_EasterEgg : SS_BE_Common
{
    public PieceColorType lastSideMatchHitColorType;
    public PieceColorType currentColorType;
}
