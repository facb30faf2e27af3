namespace Fernwick;

/// Placeholder that automatic players use for a piece that must not match.
public sealed class BE_DummyPieceForAuto : ABaseElement
{
    public override void SetView(int viewID) { }
    public override float GetRemainValue() => 1;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Piece();
}
