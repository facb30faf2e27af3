namespace Fernwick;

/// <summary>An element that lies over a cell, such as a net, honey or ice, and decides what may happen to the base element below. By default, touches
/// and hits reach the base element, but the base element can't fall. When the base element dies, the cover is not hit.</summary>
public abstract class ACoverElement : AElement
{
    public override ElementType ElementType => ElementType.Cover;
    public override bool IsValidTouch() => false;

    /// <summary>True if the cover keeps elements from falling into the cell or out of it.</summary>
    public virtual bool IsValidHold() => true;

    // ---- what may be done to the base element

    public virtual bool IsValidBETouch() => true;
    public virtual bool IsValidBEMatch() => true;
    public virtual bool IsValidBEMatchHit() => true;
    public virtual bool IsValidPowerUpCombination() => true;
    public virtual bool IsValidBEHitByPowerUp(PowerUpType powerUpType) => true;
    public virtual bool IsValidBEBoosterHit() => IsValidAnyBEHitByPowerUpForBooster() || IsValidAnyBEMatchHitForBooster();
    public virtual bool IsValidAnyBEHitByPowerUpForBooster() => true;
    public virtual bool IsValidAnyBEMatchHitForBooster() => IsValidBEMatchHit();
    public virtual CoverBaseElementViewType GetCoverBaseElementViewType() => CoverBaseElementViewType.None;

    // ---- hits that a dying base element passes on to its cover

    public virtual bool IsValidHitByBEHit_Piece(PieceColorType pieceColorType) => true;
    public virtual bool IsValidHitByBEHit_PowerUp() => true;
    public virtual bool IsValidHitByBEHit_Others() => true;
    public virtual bool HitByBE_Piece(PieceColorType pieceColorType, Actor hitter) => false;
    public virtual bool HitByBE_PowerUp(Actor hitter) => false;
    public virtual bool HitByBE_Others(PieceColorType pieceColorType, Actor hitter) => false;

    public virtual void OnBEFallingUnderCE() => View?.OnBEFallingUnderCE();

    // ---- the second layer of covers, which some covers leave behind

    public virtual (int elementID, int stage)? GetCover2Element(Coord coord) => null;
    public virtual void SetGenerateCover2Element(Dictionary<Coord, InGameLevelSubData_Board.CellData> cover2Dict) { }

    // ---- hits and death

    public override bool Crush(Actor hitter, PowerUpType powerUpType, out bool applied)
    {
        applied = CrushHitType != CrushHitType.None;
        if (CrushHitType == CrushHitType.PowerUpHit) PowerUpHit(hitter, PowerUpType.Line);
        if (CrushHitType != CrushHitType.Die) return false;
        LastHitter = hitter;
        return Board.DieCoverElementIfPossible(this);
    }

    protected override AElement? ChangeElement(Actor hitter) => null;

    protected override void OnDie()
    {
        base.OnDie();
        if (!Rules.IsFastMode()) Board.InvalidatePieceForm(Coord);
    }
}
