namespace Fernwick;

public abstract partial class AElement
{
    /// Takes stages off it.
    public void Hit(int stage, PieceColorType pieceColorType)
    {
        LastHitPieceColorType = pieceColorType;
        var uid = UID;
        if (!OnHit(stage)) return;

        // It may have died of the hit, and the object may be another element by now.
        if (UID != 0 && UID != uid) return;
        LastHitMoveUID = Logic.MoveUID;
        if (IsValidSpread()) Logic.AddHittedSpreadElementID(ID);
    }

    protected virtual bool OnHit(int stage)
    {
        Logic.DieElement(this, LastHitFromElementUID, LastHitFromElementID);
        return true;
    }

    public virtual bool PowerUpHit(uint hitFromElementUID, int hitFromElementID, PowerUpType powerUpType)
    {
        if (IsDead || IsDestroyed || IsImmuneTo(hitFromElementUID)) return false;
        SetHitter(hitFromElementUID, hitFromElementID);
        Logic.DieElement(this, hitFromElementUID, hitFromElementID);
        return true;
    }

    public virtual bool SideMatchHit(uint hitFromElementUID, int hitFromElementID, PieceColorType pieceColorType)
    {
        if (!IsDead && !IsDestroyed && !IsImmuneTo(hitFromElementUID)) SetHitter(hitFromElementUID, hitFromElementID);
        return false;
    }

    public virtual bool RemoteMatchHit(PieceColorType pieceColorType)
    {
        SetHitter(0, 0);
        return false;
    }

    public virtual bool BoosterHit()
    {
        if (IsDead || !IsValidBoosterHit()) return false;
        LastHitFromElementID = 0;
        Hit(1, PieceColorType.None);
        return true;
    }

    /// A crushing action passes over it. Applied tells whether that did anything; the answer, whether it began to die.
    public abstract bool Crush(uint hitFromElementUID, int hitFromElementID, PowerUpType powerUpType, out bool applied);

    /// An element is safe from the one whose action created it.
    protected bool IsImmuneTo(uint hitFromElementUID) => ParentsEnemyUID != 0 && ParentsEnemyUID == hitFromElementUID;

    protected void SetHitter(uint uid, int id) => (LastHitFromElementUID, LastHitFromElementID) = (uid, id);

    /// One power-up hit is enough for this frame.
    public void SetCannotPowerUpHitFrame()
    {
        CanPowerUpHitFrame = false;
        StartRoutine(AllowPowerUpHits());
    }

    IEnumerator<Wait> AllowPowerUpHits()
    {
        yield return Wait.EndOfFrame;
        CanPowerUpHitFrame = true;
    }
}
