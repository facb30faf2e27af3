namespace Fernwick;

/// <summary>A square picture cut into pieces. They begin in their places, where they show the whole picture, and can be moved by hand.
/// Once no piece is missing, the seams are visible only while a piece is away.</summary>
public sealed class Jigsaw : Component, IDrag
{
    const int PiecesInRow = 3;

    /// <summary>Distance from its place within which a dropped piece snaps in.</summary>
    const float HomeIsNear = 60;

    /// <summary>Template of a piece.</summary>
    Template _piece = null!;
    Node _pieceParent = null!;

    /// <summary>Above the pieces: the picture without seams, and the light that runs over it when the last seam closes.</summary>
    Image _closed = null!;
    Node _light = null!;

    /// <summary>The picture until `SetPicture` is called.</summary>
    Picture? _picture = null;
    readonly List<Cutout> _pieces = [];
    JigsawCut _cut;
    Cutout? _held;
    Vector2 _grip;

    public IReadOnlyList<Cutout> Pieces => _pieces;

    /// <summary>True if the player has all pieces.</summary>
    public bool IsWhole
    {
        get;
        set
        {
            field = value;
            ShowSeams();
        }
    }

    protected override void OnCreate()
    {
        _cut = new(PiecesInRow, PiecesInRow, Node.Rect!.Size / PiecesInRow);
        for (var i = 0; i < PiecesInRow * PiecesInRow; i++)
        {
            var piece = _piece.Instantiate(World, _pieceParent).Require<Cutout>();
            (piece.Outline, piece.Whole, piece.Picture) = (_cut.GetOutline(i), _cut.GetWhole(i), _picture);
            _pieces.Add(piece);
        }
        _closed.Picture = _picture;
        _light.Find<TweenAnimation>()!.Completed += () => _light.Active = false;
        ResetPosition();
    }

    public void SetPicture(Picture picture)
    {
        foreach (var piece in _pieces) piece.Picture = picture;
        _closed.Picture = picture;
    }

    public void ResetPosition()
    {
        for (var i = 0; i < _pieces.Count; i++) _pieces[i].Node.Position = _cut.GetPlace(i);
        ShowSeams();
    }

    void ShowSeams() =>
        _closed.Node.Active = IsWhole && _held is null && _pieces.Index().All(piece => piece.Item.Node.Position == _cut.GetPlace(piece.Index));

    /// <summary>Called when the last seams have closed.</summary>
    public void Shine() => _light.Active = true;

    public void OnBeginDrag(PointerPress press)
    {
        var touched = Node.ToLocal(press.Start);
        _held = _pieces.MinBy(piece => Vector2.DistanceSquared(piece.Node.Position, touched))!;
        _held.Node.Index = _pieces.Count - 1;
        ShowSeams();
        _grip = _held.Node.Position - touched;
        World.Sounds.Play("sfx_memoryPuzzle_piece_move");
    }

    /// <summary>Keeps the middle of a piece within the picture, so that it can always be taken again.</summary>
    public void OnDrag(PointerPress press)
    {
        var most = Node.Rect!.Size / 2;
        _held?.Node.Position = Vector2.Clamp(Node.ToLocal(press.Position) + _grip, -most, most);
    }

    public void OnEndDrag(PointerPress press)
    {
        if (_held is null) return;
        var home = _cut.GetPlace(_pieces.IndexOf(_held));
        if (Vector2.Distance(_held.Node.Position, home) < HomeIsNear) _held.Node.Position = home;
        _held = null;
        ShowSeams();
        if (_closed.Node.Active) Shine();
    }
}
