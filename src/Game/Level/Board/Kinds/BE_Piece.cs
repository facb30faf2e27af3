namespace Fernwick;

/// <summary>A coloured piece, which the player taps. Its view shows the power-up that its group would make.</summary>
public sealed class BE_Piece : ABaseElement
{
    /// <summary>View stage of a piece without a power-up sign.</summary>
    const int PlainStage = 1;

    public PieceColorType PieceColorType;

    /// <summary>Size of the group that the piece belonged to at the last count.</summary>
    public int ConnectedCount { get; private set; }

    public override bool IsPiece() => true;
    public override bool IsBlocker() => false;
    public override PieceColorType GetPieceColorType() => PieceColorType;
    public override float GetRemainValue() => 1;
    public override bool IsValidTouch() => true;
    public override bool IsValidMatch(PieceColorType pieceColorType) => pieceColorType == PieceColorType;
    public override bool Touch() => Rules.Match(Coord, PieceColorType);

    public void SetConnectedCount(int connectedCount) => ConnectedCount = connectedCount;

    /// <summary>Sets the look of the piece: pieces have no real stages.</summary>
    public override void SetStage(int stage) => View?.SetStage(stage, false);

    protected override void OnInit()
    {
        base.OnInit();
        ConnectedCount = 0;
        SetStage(PlainStage);
    }

    /// <summary>The power-up sign is updated after the landing.</summary>
    protected override void OnStartFall()
    {
        SetStage(PlainStage);
        ConnectedCount = 1;
    }

    protected override void OnDie()
    {
        Board.InvalidatePieceFormNear(Coord);
        Rules.NoteClearedPiece();
        base.OnDie();
    }

    /// <summary>Moves the piece to its new place when the board is shuffled.</summary>
    public void ShuffleMove(Vector2 position)
    {
        if (MoveWith(ElementTweeners?.ShuffleMoveTween, position)) View?.RaiseAboveOthers();
    }

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Piece();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        ((SS_BE_Piece)snapshot).connectedCount = ConnectedCount;
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        ConnectedCount = ((SS_BE_Piece)snapshot).connectedCount;
    }
}

public sealed class SS_BE_Piece : ASS_Element
{
    public int connectedCount;
}
