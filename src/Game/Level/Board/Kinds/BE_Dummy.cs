namespace Fernwick;

/// <summary>Invisible placeholder that occupies the cell of a power-up while the power-up goes off, or after it has joined a combination.</summary>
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

public sealed class SS_BE_Dummy : ASS_Element;
