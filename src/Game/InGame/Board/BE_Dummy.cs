namespace Fernwick;

/// Keeps the cell of a power-up that has gone into a combination. Nothing is seen of it.
public sealed class BE_Dummy : ABaseElement
{
    int _powerUpID;

    public void SetPowerUpID(int powerUpID) => _powerUpID = powerUpID;
    public override void SetView(int viewID) { }
    public override bool IsValidPowerUpHit(PowerUpType powerUpType) => true;
    public override bool IsValidFalling() => false;
    public override float GetRemainValue() => 0;

    protected override ASS_Element GetSnapshotInstance()
    {
        Log.Error("Board", $"Invalid snapshot instance. ID : {ID}, PowerUpID : {_powerUpID}");
        return new SS_BE_Dummy();
    }
}

public sealed class SS_BE_Dummy : ASS_BaseElement;

/// Takes the place of a piece where an automatic player wants none to match.
public sealed class BE_DummyPieceForAuto : ABaseElement
{
    public override void SetView(int viewID) { }
    public override float GetRemainValue() => 1;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Piece();
}

/// Stands for something that is collected but never lies on the board.
public sealed class BE_Goal : ABaseElement
{
    public override bool IsReal() => false;
    public override float GetRemainValue() => throw new NotSupportedException($"{ElementName} is never on the board.");
    protected override ASS_Element GetSnapshotInstance() => throw new NotSupportedException($"{ElementName} is never on the board.");
}
