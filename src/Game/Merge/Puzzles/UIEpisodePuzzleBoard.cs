namespace Fernwick;

/// <summary>The puzzle of an episode. Pieces in place form one picture.
/// The player drags each other piece to a new cell, or touches first the piece and then the cell.</summary>
public sealed class UIEpisodePuzzleBoard : Component, IPointerDown, IPointerClick, IDrag
{
    const string PlaceSound = "sfx_memoryPuzzle_piece_commonPlace", WrongPlaceSound = "sfx_memoryPuzzle_piece_incorrectPlace",
        MoveSound = "sfx_memoryPuzzle_piece_move";

    /// <summary>Seconds between two new pieces.</summary>
    const float ArrivalStep = 0.16f;

    /// <summary>Seconds until the last piece goes into place by itself if the player doesn't press it in.</summary>
    const float SecondsForHand = 20;

    Cutout _holes = null!, _pieceInPlace = null!, _target = null!;

    /// <summary>Glows in the cell where the selected piece belongs.</summary>
    Cutout _home = null!;

    /// <summary>The whole picture, which shines through the holes.</summary>
    Image _framePicture = null!;

    /// <summary>Darkens the picture of an island that was built again.</summary>
    Node _night = null!;
    Node _pieceParent = null!;
    string _piecePath = "";

    /// <summary>Pieces that aren't part of the picture yet.</summary>
    readonly List<UIEpisodePuzzlePiece> _pieces = [];
    List<int> _cells = [];
    JigsawCut _cut;

    /// <summary>The piece that was taken up by a drag or by a touch. After a touch, the next touch chooses the piece's new cell.</summary>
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

    /// <summary>True while pieces are moving.</summary>
    public bool IsSettling => _pieces.Exists(static piece => piece.IsSettling);

    /// <summary>The last piece of the puzzle, or null. Only its own cell was free, so it is recorded there,
    /// but lies loose until the player presses it in.</summary>
    UIEpisodePuzzlePiece? LastPiece => _pieces.Find(static piece => piece.Cell == piece.Index && !piece.IsFitting);
    public bool HasLastPiece => LastPiece is not null;

    /// <summary>Raised when a piece is taken up.</summary>
    public event Action? Taken;

    /// <summary>Raised when a move is recorded, before its animation has ended.</summary>
    public event Action<APuzzleProtocol.ResponseParam>? Moved;

    /// <summary>Raised when a piece has become part of the picture.</summary>
    public event Action? Fitted;

    /// <summary>Limits during a lesson. `OnlyPieceIn`: the only cell from which a piece can be taken.
    /// `OnlyCell`: the only cell into which a piece can be put.</summary>
    public int OnlyPieceIn { get; set; } = Numbers.InvalidIndex;
    public int OnlyCell { get; set; } = Numbers.InvalidIndex;

    /// <summary>Shows the recorded puzzle without `newPieces`: `ProcessGetPieces` adds these with an animation.</summary>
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
            if (_cells[cell] != Numbers.InvalidIndex && _cells[cell] != cell && !newPieces.Contains(_cells[cell]))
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

    /// <summary>Returns the middle of a cell. Cell (0, 0) is the upper left one.</summary>
    public Vector2 GetWorldPos(Coord coord) => Node.ToWorld(_cut.GetPlace(coord.x + coord.y * _cut.Width));

    public Vector2? HomeOfSelected => Selected is { } piece ? Node.ToWorld(_cut.GetPlace(piece.Index)) : null;

    // ---- new pieces since the last visit

    /// <summary>Moves new pieces from `worldFrom` to their cells, one after the other.</summary>
    public IEnumerator<Wait> ProcessGetPieces(List<int> newPieces, Vector2 worldFrom)
    {
        var routines = new List<Routine>();
        var isWhole = _cells.Index().All(static cell => cell.Item == cell.Index);
        foreach (var index in newPieces)
        {
            var piece = AddPiece(index, _cells.IndexOf(index), _pieceParent.ToLocal(worldFrom));
            piece.Lift();
            World.Sounds.Play(MoveSound);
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

    // ---- touches

    UIEpisodePuzzlePiece? FindPiece(int cell) => _pieces.Find(piece => piece.Cell == cell && !piece.IsFitting);

    /// <summary>Returns the piece in the touched cell, even if the touch is beside the picture of the piece.</summary>
    UIEpisodePuzzlePiece? FindPiece(PointerPress press) =>
        _cut.GetCell(Node.ToLocal(press.Start)) is var cell && Allows(OnlyPieceIn, cell) ? FindPiece(cell) : null;

    static bool Allows(int onlyCell, int cell) => onlyCell == Numbers.InvalidIndex || onlyCell == cell;

    void SelectPiece(UIEpisodePuzzlePiece piece)
    {
        (Selected, _isJustSelected) = (piece, true);
        piece.Lift();
        World.Sounds.Play(MoveSound);
        Taken?.Invoke();
    }

    public void OnPointerDown(PointerPress press)
    {
        _isJustSelected = false;
        if (Selected is null && FindPiece(press) is { } piece) SelectPiece(piece);
    }

    public void OnPointerUp(PointerPress press) { }

    /// <summary>The first touch takes a piece up, the second one says where it goes.</summary>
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
        // Hold the piece below its middle, so that the finger doesn't cover it.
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
            // The piece stays selected, so that a touch of the lesson's cell still puts it there.
            piece.MoveTo(_cut.GetPlace(piece.Cell));
            return;
        }
        Selected = null;
        if (piece == LastPiece && cell == piece.Index) FitLastPiece();
        else if (cell == Numbers.InvalidIndex || cell == piece.Cell || _cells[cell] == cell) PieceTurnBack(piece);
        else MovePiece(piece, cell);
    }

    /// <summary>Returns a piece to its old cell, because it can't go where it was dropped.</summary>
    void PieceTurnBack(UIEpisodePuzzlePiece piece)
    {
        World.Sounds.Play(WrongPlaceSound);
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

    /// <summary>Moves a piece to its cell. In its own cell it becomes part of the picture, unless `isLoose` is true.</summary>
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
            World.Sounds.Play(PlaceSound);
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
