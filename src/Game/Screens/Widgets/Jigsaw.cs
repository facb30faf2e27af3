namespace Fernwick;

/// A picture cut into pieces. They start at home, where they show it as a whole.
public sealed class Jigsaw : Component
{
    readonly List<JigsawPiece> _pieces = [];

    public IReadOnlyList<JigsawPiece> Pieces => _pieces;

    public void SetPicture(Picture picture)
    {
        foreach (var piece in _pieces) piece.SetPicture(picture);
    }

    public void ResetPosition()
    {
        foreach (var piece in _pieces) piece.ResetPosition();
    }
}

/// A window onto the whole picture: it keeps its part of it wherever it is moved.
public sealed class JigsawPiece : Component
{
    Image _picture = null!;
    Vector2 _home;

    protected override void OnCreate() => _home = Node.Rect!.AnchoredPosition;

    public void SetPicture(Picture picture) => _picture.Picture = picture;
    public void ResetPosition() => Node.Rect!.AnchoredPosition = _home;
}
