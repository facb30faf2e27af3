namespace Fernwick;

/// <summary>Placeholder piece that never matches. Used by automatic players while they try moves.</summary>
public sealed class BE_DummyPieceForAuto : ABaseElement
{
    public override void SetView(int viewID) { }
    public override float GetRemainValue() => 1;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Piece();
}
