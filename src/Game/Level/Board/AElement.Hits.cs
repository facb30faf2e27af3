namespace Fernwick;

public abstract partial class AElement
{
    /// <summary>Hits the element: it loses a stage, or dies.</summary>
    public void Hit(PieceColorType pieceColorType = PieceColorType.None)
    {
        LastHitPieceColorType = pieceColorType;
        var uid = UID;
        if (!OnHit()) return;

        // The element may have died, and its pooled object may be another element by now.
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

    /// <summary>Called when something that crushes all stages at once reaches the element, such as a cannon ball. Returns true if the element was
    /// crushed. `applied`: true if the element was crushed, or hit in the normal way.</summary>
    public abstract bool Crush(Actor hitter, PowerUpType powerUpType, out bool applied);

    /// <summary>True if this hitter has caused the creation of the element: the same hit must not kill the new element, too.</summary>
    protected bool IsImmuneTo(Actor hitter) => ParentsEnemyUID != 0 && ParentsEnemyUID == hitter.UID;

    /// <summary>Makes a new element immune to power-ups until the end of this frame.</summary>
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
