namespace Fernwick;

/// The puzzle of an episode. Pieces in place lie there as one picture; the others are dragged, or touched and then their new cell, until they fit.
public sealed class UIEpisodePuzzleBoard : Component, IPointerDown, IPointerClick, IDrag
{
    const string Place = "sfx_memoryPuzzle_piece_commonPlace", WrongPlace = "sfx_memoryPuzzle_piece_incorrectPlace",
        Move = "sfx_memoryPuzzle_piece_move";

    /// Between two new pieces that come one after the other.
    const float ArrivalStep = 0.16f;

    /// So long the last piece waits for the player's hand. Then it is pressed in by itself.
    const float SecondsForHand = 20;

    Cutout _holes = null!, _pieceInPlace = null!, _target = null!;

    /// Glows where the selected piece belongs.
    Cutout _home = null!;

    /// The whole of it, which shines through the holes.
    Image _framePicture = null!;

    /// Falls in the picture of an island that was built once more.
    Node _night = null!;
    Node _pieceParent = null!;
    string _piecePath = "";

    /// By the cell in which they lie; pieces in place have none.
    readonly List<UIEpisodePuzzlePiece> _pieces = [];
    List<int> _cells = [];
    JigsawCut _cut;

    /// In the hand, or touched and waiting for the touch that says where it goes.
    UIEpisodePuzzlePiece? Selected
    {
        get;
        set
        {
            field = value;
            _home.Node.Active = value is not null;
            if (value is not null) _home.Outline = _cut.GetOutline([value.Index]);
        }
    }

    UIEpisodePuzzlePiece? _held;
    bool _isJustSelected;
    Vector2 _grip;

    public int BoardID { get; private set; }

    /// Pieces are on their way.
    public bool IsSettling => _pieces.Exists(static piece => piece.IsSettling);

    /// The last piece, whose place alone was free. It is recorded there, and lies in it loosely until the player presses it in.
    UIEpisodePuzzlePiece? LastPiece => _pieces.Find(static piece => piece.Cell == piece.Index && !piece.IsFitting);
    public bool HasLastPiece => LastPiece is not null;

    /// A piece is in the hand, or waits for the touch that says where it goes.
    public event Action? Taken;

    /// Told at once what a move has brought.
    public event Action<APuzzleProtocol.ResponseParam>? Moved;

    /// A piece has become a part of the picture.
    public event Action? Fitted;

    /// A lesson may allow only the piece in one cell, and only one cell to lay it into.
    public int OnlyPieceIn { get; set; } = Numbers.INVALID_INDEX;
    public int OnlyCell { get; set; } = Numbers.INVALID_INDEX;

    /// Shows it as it is recorded, without the pieces that are still to come.
    public void SetInfo(int episodeID, List<int> newPieces)
    {
        Clear();
        if (Global.Player?.GetEpisodePuzzleData(episodeID) is not { } puzzle || DataManager.I.GetEpisodeData(episodeID) is not { } row)
            return;
        BoardID = episodeID;
        _cells = puzzle.PuzzlePieceIndexListInCell;
        _cut = new(row.puzzleWidth, row.puzzleHeight, Node.Rect!.Size / new Vector2(row.puzzleWidth, row.puzzleHeight));
        var picture = Picture.Get($"merge/scenes/puzzle_{row.scene}");
        (_framePicture.Picture, _pieceInPlace.Picture) = (picture, picture);
        _pieceInPlace.Whole = Node.Rect.Box;
        var isComplete = newPieces.Count == 0 && Global.Player.IsPuzzleCompleteWithFinalReward(episodeID);
        _holes.Node.Active = _pieceInPlace.Node.Active = !isComplete;
        _night.Active = isComplete && Global.Player.Record.CountIslandStars(episodeID) > 0;
        if (isComplete) return;
        for (var cell = 0; cell < _cells.Count; cell++)
            if (_cells[cell] != Numbers.INVALID_INDEX && _cells[cell] != cell && !newPieces.Contains(_cells[cell]))
                AddPiece(_cells[cell], cell, _cut.GetPlace(cell));
        ShowPiecesInPlace(newPieces);
    }

    public void Clear()
    {
        foreach (var piece in _pieces) piece.Node.Destroy();
        _pieces.Clear();
        (BoardID, Selected, _held) = (0, null, null);
        _target.Node.Active = false;
    }

    UIEpisodePuzzlePiece AddPiece(int index, int cell, Vector2 place)
    {
        var piece = Template.Get(_piecePath).Instantiate(World, _pieceParent).Require<UIEpisodePuzzlePiece>();
        piece.Init(index, _framePicture.Picture!, _cut);
        piece.Cell = cell;
        piece.Hold(place);
        _pieces.Add(piece);
        return piece;
    }

    void ShowPiecesInPlace(List<int> except)
    {
        var cellsByState = Enumerable.Range(0, _cells.Count)
            .ToLookup(cell => _cells[cell] == cell && !except.Contains(cell) && !_pieces.Exists(piece => piece.Index == cell));
        (_pieceInPlace.Outline, _holes.Outline) = (_cut.GetOutline(cellsByState[true]), _cut.GetOutline(cellsByState[false]));
    }

    /// The middle of a cell, counted from the upper left one.
    public Vector2 GetWorldPos(Coord coord) => Node.ToWorld(_cut.GetPlace(coord.x + coord.y * _cut.Width));

    public Vector2? HomeOfSelected => Selected is { } piece ? Node.ToWorld(_cut.GetPlace(piece.Index)) : null;

    // ---- pieces that were found since the last visit

    /// They come from there, one after the other.
    public IEnumerator<Wait> ProcessGetPieces(List<int> newPieces, Vector2 worldFrom)
    {
        var routines = new List<Routine>();
        var isWhole = _cells.Index().All(static cell => cell.Item == cell.Index);
        foreach (var index in newPieces)
        {
            var piece = AddPiece(index, _cells.IndexOf(index), _pieceParent.ToLocal(worldFrom));
            piece.Lift();
            World.Sounds.Play(Move);
            routines.Add(StartSettling(piece, isLoose: isWhole && index == newPieces[^1]));
            yield return Wait.Seconds(ArrivalStep);
        }
        foreach (var routine in routines) yield return routine;
    }

    public IEnumerator<Wait> ProcessWaitForHand()
    {
        var end = World.Clock.Now + SecondsForHand;
        while (HasLastPiece && (World.Clock.Now < end || Selected is not null)) yield return Wait.NextFrame;
        FitLastPiece();
    }

    public void FitLastPiece()
    {
        if (LastPiece is not { } piece) return;
        (Selected, _held) = (null, null);
        piece.Lift();
        StartSettling(piece);
    }

    // ---- by hand

    UIEpisodePuzzlePiece? FindPiece(int cell) => _pieces.Find(piece => piece.Cell == cell && !piece.IsFitting);

    /// Wherever in its cell it was touched.
    UIEpisodePuzzlePiece? FindPiece(PointerPress press) =>
        _cut.GetCell(Node.ToLocal(press.Start)) is var cell && Allows(OnlyPieceIn, cell) ? FindPiece(cell) : null;

    static bool Allows(int onlyCell, int cell) => onlyCell == Numbers.INVALID_INDEX || onlyCell == cell;

    void SelectPiece(UIEpisodePuzzlePiece piece)
    {
        (Selected, _isJustSelected) = (piece, true);
        piece.Lift();
        World.Sounds.Play(Move);
        Taken?.Invoke();
    }

    public void OnPointerDown(PointerPress press)
    {
        _isJustSelected = false;
        if (Selected is null && FindPiece(press) is { } piece) SelectPiece(piece);
    }

    public void OnPointerUp(PointerPress press) { }

    /// The first touch takes a piece up, the second one says where it goes.
    public void OnPointerClick(PointerPress press)
    {
        if (!_isJustSelected && Selected is { } piece) Drop(piece, _cut.GetCell(Node.ToLocal(press.Position)));
    }

    public void OnBeginDrag(PointerPress press)
    {
        _held = FindPiece(press);
        if (_held is null) return;
        if (Selected != _held)
        {
            if (Selected is not null) PieceTurnBack(Selected);
            SelectPiece(_held);
        }
        // The finger holds it below the middle, so that it is seen.
        _grip = _held.Node.Position - Node.ToLocal(press.Start);
        _grip.Y = Math.Max(_grip.Y, _cut.CellSize.Y / 4);
    }

    public void OnDrag(PointerPress press)
    {
        if (_held is null) return;
        _held.Hold(Node.ToLocal(press.Position) + _grip);
        var cell = _cut.GetCell(_held.Node.Position);
        _target.Node.Active = cell >= 0 && (_cells[cell] != cell || cell == _held.Index);
        if (_target.Node.Active) _target.Outline = _cut.GetOutline([cell]);
    }

    public void OnEndDrag(PointerPress press)
    {
        if (_held is { } piece) Drop(piece, _cut.GetCell(piece.Node.Position));
        _held = null;
    }

    // ---- moves

    void Drop(UIEpisodePuzzlePiece piece, int cell)
    {
        _target.Node.Active = false;
        if (!Allows(OnlyCell, cell))
        {
            // It stays lifted, so that a touch where the lesson points still lays it there.
            piece.MoveTo(_cut.GetPlace(piece.Cell));
            return;
        }
        Selected = null;
        if (piece == LastPiece && cell == piece.Index) FitLastPiece();
        else if (cell == Numbers.INVALID_INDEX || cell == piece.Cell || _cells[cell] == cell) PieceTurnBack(piece);
        else MovePiece(piece, cell);
    }

    /// Back to its cell: there it can't stay.
    void PieceTurnBack(UIEpisodePuzzlePiece piece)
    {
        World.Sounds.Play(WrongPlace);
        piece.MoveTo(_cut.GetPlace(piece.Cell));
        piece.LayDown();
    }

    void MovePiece(UIEpisodePuzzlePiece piece, int cell)
    {
        var request = new APuzzleProtocol.RequestParam { episodePuzzleID = BoardID, cellAIndex = piece.Cell, cellBIndex = cell };
        ProtocolManager.I.Ask<APuzzleProtocol.ResponseParam>(ProtocolID.EpisodePuzzleMovePiece, request, response =>
        {
            var other = FindPiece(cell);
            _cells = response.puzzlePieceIndexListInCell;
            if (other is not null)
            {
                other.Cell = piece.Cell;
                other.Lift();
                StartSettling(other);
            }
            piece.Cell = cell;
            StartSettling(piece);
            Moved?.Invoke(response);
        }, _ => PieceTurnBack(piece));
    }

    /// In its own cell it becomes a part of the picture, unless it is to lie there loosely.
    Routine StartSettling(UIEpisodePuzzlePiece piece, bool isLoose = false)
    {
        piece.IsFitting = piece.Cell == piece.Index && !isLoose;
        return piece.StartRoutine(ProcessSettle(piece));
    }

    IEnumerator<Wait> ProcessSettle(UIEpisodePuzzlePiece piece)
    {
        piece.IsSettling = true;
        yield return piece.MoveTo(_cut.GetPlace(piece.Cell));
        if (piece != Selected)
        {
            World.Sounds.Play(Place);
            if (piece.IsFitting) yield return Wait.For(piece.ProcessInPlace());
            else piece.LayDown();
        }
        piece.IsSettling = false;
        if (!piece.IsFitting) yield break;
        _pieces.Remove(piece);
        ShowPiecesInPlace([]);
        piece.Node.Destroy();
        Fitted?.Invoke();
    }
}
