namespace Fernwick;

public abstract partial class AElement
{
    /// Takes a stage off it.
    public void Hit(PieceColorType pieceColorType = PieceColorType.None)
    {
        LastHitPieceColorType = pieceColorType;
        var uid = UID;
        if (!OnHit()) return;

        // It may have died of the hit, and the object may be another element by now.
        if (UID != 0 && UID != uid) return;
        LastHitMoveUID = Rules.MoveUID;
        if (IsValidSpread()) Rules.AddHitSpreadElementID(ID);
    }

    protected virtual bool OnHit()
    {
        Board.DieElement(this, LastHitter);
        return true;
    }

    public virtual bool PowerUpHit(Actor hitter, PowerUpType powerUpType)
    {
        if (IsDead || IsDestroyed || IsImmuneTo(hitter)) return false;
        LastHitter = hitter;
        Board.DieElement(this, hitter);
        return true;
    }

    public virtual bool SideMatchHit(Actor hitter, PieceColorType pieceColorType)
    {
        if (!IsDead && !IsDestroyed && !IsImmuneTo(hitter)) LastHitter = hitter;
        return false;
    }

    public virtual bool RemoteMatchHit(PieceColorType pieceColorType)
    {
        LastHitter = default;
        return false;
    }

    public virtual bool BoosterHit()
    {
        if (IsDead || !IsValidBoosterHit()) return false;
        LastHitter = LastHitter with { ID = 0 };
        Hit();
        return true;
    }

    /// A crushing action passes over it. Applied tells whether that did anything; the answer, whether it began to die.
    public abstract bool Crush(Actor hitter, PowerUpType powerUpType, out bool applied);

    /// An element is safe from the one whose action created it.
    protected bool IsImmuneTo(Actor hitter) => ParentsEnemyUID != 0 && ParentsEnemyUID == hitter.UID;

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
