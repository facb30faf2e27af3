namespace Fernwick;

public abstract partial class AElement
{
    /// <summary>Returns an empty snapshot of the right class.</summary>
    protected abstract ASS_Element GetSnapshotInstance();

    public ASS_Element GetSnapshot()
    {
        var snapshot = GetSnapshotInstance();
        FillSnapshot(snapshot);
        return snapshot;
    }

    protected virtual void FillSnapshot(ASS_Element snapshot)
    {
        snapshot.UID = UID;
        snapshot.ID = ID;
        snapshot.stage = GetStage();
        snapshot.coord = Coord;
        snapshot.lastHitMoveUID = LastHitMoveUID;
        snapshot.lastFallUID = LastFallUID;
        snapshot.moveCountWhenInit = MoveCountWhenInit;
        snapshot.reservedSpawnData = ReservedSpawnData;
    }

    /// <summary>Restores the state from a snapshot. The element must be newly created.</summary>
    public void SetInfo(ASS_Element snapshot)
    {
        OnSetInfo(snapshot);
        UpdateView();
    }

    protected virtual void OnSetInfo(ASS_Element snapshot)
    {
        SetStage(snapshot.stage);
        LastHitMoveUID = snapshot.lastHitMoveUID;
        LastFallUID = snapshot.lastFallUID;
        MoveCountWhenInit = snapshot.moveCountWhenInit;
        ReservedSpawnData = snapshot.reservedSpawnData;
    }
}
