namespace Fernwick;

/// A picture cut into pieces. They start at home, where they show it as a whole, and can be moved by hand.
public sealed class Jigsaw : Component, IDrag
{
    /// A piece that is let go this near to its home finds it.
    const float HomeIsNear = 60;

    readonly List<JigsawPiece> _pieces = [];
    JigsawPiece? _held;
    Vector2 _grip;

    public IReadOnlyList<JigsawPiece> Pieces => _pieces;

    public void SetPicture(Picture picture)
    {
        foreach (var piece in _pieces) piece.SetPicture(picture);
    }

    public void ResetPosition()
    {
        foreach (var piece in _pieces) piece.ResetPosition();
    }

    public void OnBeginDrag(PointerPress press)
    {
        var touched = Node.ToLocal(press.Start);
        _held = _pieces.MinBy(piece => Vector2.DistanceSquared(piece.Node.Position, touched))!;
        _held.Node.Index = _pieces.Count - 1;
        _grip = _held.Node.Position - touched;
        World.Sounds.Play("sfx_memoryPuzzle_piece_move");
    }

    /// Its middle stays within the picture, so that it can always be taken up again.
    public void OnDrag(PointerPress press)
    {
        var most = Node.Rect!.Size / 2;
        _held?.Node.Position = Vector2.Clamp(Node.ToLocal(press.Position) + _grip, -most, most);
    }

    public void OnEndDrag(PointerPress press)
    {
        if (_held?.DistanceFromHome < HomeIsNear) _held.ResetPosition();
        _held = null;
    }
}

/// A window onto the whole picture: it keeps its part of it wherever it is moved.
public sealed class JigsawPiece : Component
{
    Image _picture = null!;
    Vector2 _home;

    public float DistanceFromHome => Vector2.Distance(Node.Rect!.AnchoredPosition, _home);

    protected override void OnCreate() => _home = Node.Rect!.AnchoredPosition;

    public void SetPicture(Picture picture) => _picture.Picture = picture;
    public void ResetPosition() => Node.Rect!.AnchoredPosition = _home;
}
