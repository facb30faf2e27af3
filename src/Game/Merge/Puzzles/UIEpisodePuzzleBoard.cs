namespace Fernwick;

/// The puzzle of an episode. Pieces in place lie there as one picture, the others in a tray beside it: touched, they fly to where they belong,
/// and a hand can lay them there, too.
public sealed class UIEpisodePuzzleBoard : Component, IPointerClick, IDrag
{
    const string Place = "sfx_memoryPuzzle_piece_commonPlace", WrongPlace = "sfx_memoryPuzzle_piece_incorrectPlace",
        Move = "sfx_memoryPuzzle_piece_move";

    /// Between two new pieces that come one after the other.
    const float ArrivalStep = 0.16f;

    /// So long the last piece waits for the player's hand. Then it finds home by itself.
    const float SecondsForHand = 20;

    /// Of a piece in the tray, beside its size in the picture. Many are smaller, so that each has a place of its own.
    const float LargestScale = 0.7f;
    const int MostRows = 4;

    /// In cells: how wide a piece is with its knobs, and how near to its place it clicks in.
    const float Width = 1.56f, Reach = 0.75f;

    Cutout _holes = null!, _pieceInPlace = null!, _target = null!;

    /// The whole of it, which shines through the holes.
    Image _framePicture = null!;

    /// Falls in the picture of an island that was built once more.
    Node _night = null!;

    /// Without any room, loose pieces aren't shown.
    Node _tray = null!;
    Node _pieceParent = null!;
    string _piecePath = "";

    /// Those that are no part of the picture yet, and what is seen of them.
    readonly List<int> _loose = [];
    readonly List<UIEpisodePuzzlePiece> _pieces = [];
    List<int> _cells = [];
    JigsawCut _cut;

    /// What each piece in the tray has for itself.
    Vector2 _room;

    UIEpisodePuzzlePiece? _held;
    Vector2 _grip;

    public int BoardID { get; private set; }
    public bool HasLoosePieces => _loose.Count > 0;

    /// Pieces are on their way.
    public bool IsSettling => _pieces.Exists(static piece => piece.IsSettling);

    /// The last piece, whose place alone was free. It is recorded there, and waits in the tray until the player lays it down.
    UIEpisodePuzzlePiece? LastPiece => _pieces.Find(piece => !piece.IsSettling && IsRecordedInPlace(piece));
    public bool HasLastPiece => LastPiece is not null;

    /// The player has taken a piece.
    public event Action? Taken;

    /// It goes where it belongs.
    public event Action? Laid;

    /// Told at once what a move has brought.
    public event Action<APuzzleProtocol.ResponseParam>? Moved;

    /// A piece has become a part of the picture.
    public event Action? Fitted;

    /// A lesson may allow only the piece that is recorded in one cell, or only the one that belongs there.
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
        _holes.Node.Active = _pieceInPlace.Node.Active = _tray.Active = !isComplete;
        _night.Active = isComplete && Global.Player.Record.CountIslandStars(episodeID) > 0;
        if (isComplete) return;
        // New ones find their place behind the others.
        _loose.AddRange(_cells.Where((piece, cell) => piece >= 0 && (piece != cell || newPieces.Contains(piece))).OrderBy(newPieces.IndexOf));
        ShowTray();
        foreach (var piece in _pieces) piece.Node.Active = !newPieces.Contains(piece.Index);
        ShowPiecesInPlace();
    }

    public void Clear()
    {
        foreach (var piece in _pieces) piece.Node.Destroy();
        _pieces.Clear();
        _loose.Clear();
        (BoardID, _held) = (0, null);
        _target.Node.Active = false;
    }

    /// In as many rows as make them largest.
    void ShowTray()
    {
        var size = _tray.Rect!.Size;
        if (size.X <= 0 || _loose.Count == 0) return;
        var rows = Enumerable.Range(1, MostRows).MaxBy(ScaleIn);
        var (columns, scale) = (ColumnsIn(rows), Math.Min(ScaleIn(rows), LargestScale));
        _room = _cut.CellSize * Width * scale;
        var middle = _pieceParent.ToLocal(_tray.WorldPosition);
        for (var i = 0; i < _loose.Count; i++)
        {
            var (row, inRow) = (i / columns, Math.Min(columns, _loose.Count - i / columns * columns));
            var piece = Template.Get(_piecePath).Instantiate(World, _pieceParent).Require<UIEpisodePuzzlePiece>();
            piece.Init(_loose[i], _framePicture.Picture!, _cut);
            piece.PutInto(middle + new Vector2(i % columns - (inRow - 1) / 2f, (rows - 1) / 2f - row) * _room, scale);
            _pieces.Add(piece);
        }

        int ColumnsIn(int rows) => (_loose.Count + rows - 1) / rows;
        float ScaleIn(int rows) => Math.Min(size.X / ColumnsIn(rows) / _cut.CellSize.X, size.Y / rows / _cut.CellSize.Y) / Width;
    }

    void ShowPiecesInPlace()
    {
        var cellsByState = Enumerable.Range(0, _cells.Count).ToLookup(cell => _cells[cell] == cell && !_loose.Contains(cell));
        (_pieceInPlace.Outline, _holes.Outline) = (_cut.GetOutline(cellsByState[true]), _cut.GetOutline(cellsByState[false]));
    }

    /// Where the piece of a cell, counted from the upper left one, lies in the tray. Or else the middle of that cell.
    public Vector2 GetWorldPos(Coord coord)
    {
        var cell = coord.x + coord.y * _cut.Width;
        return _pieces.Find(piece => piece.Index == _cells[cell])?.Node.WorldPosition ?? Node.ToWorld(_cut.GetPlace(cell));
    }

    bool IsRecordedInPlace(UIEpisodePuzzlePiece piece) => _cells[piece.Index] == piece.Index;

    // ---- pieces that were found since the last visit

    /// They come into the tray, one after the other. Some may have found their place already.
    public IEnumerator<Wait> ProcessGetPieces(List<int> newPieces)
    {
        foreach (var piece in _pieces.Where(piece => newPieces.Contains(piece.Index)))
        {
            piece.Appear();
            World.Sounds.Play(Move);
            yield return Wait.Seconds(ArrivalStep);
        }
        var isWhole = _cells.Index().All(static cell => cell.Item == cell.Index);
        SettleThoseInPlace(isWhole ? newPieces[^1] : Numbers.INVALID_INDEX);
        while (IsSettling) yield return Wait.NextFrame;
    }

    void SettleThoseInPlace(int except = Numbers.INVALID_INDEX)
    {
        foreach (var piece in _pieces) if (piece.Index != except && !piece.IsSettling && IsRecordedInPlace(piece)) Settle(piece);
    }

    public IEnumerator<Wait> ProcessWaitForHand()
    {
        for (var end = World.Clock.Now + SecondsForHand; HasLastPiece && (World.Clock.Now < end || _held is not null);) yield return Wait.NextFrame;
        FitLastPiece();
    }

    public void FitLastPiece()
    {
        if (LastPiece is { } piece) MoveHome(piece);
    }

    // ---- by hand

    UIEpisodePuzzlePiece? FindPiece(Vector2 worldPlace)
    {
        var place = _pieceParent.ToLocal(worldPlace);
        return _pieces.Find(piece => !piece.IsSettling && piece.Node.Active && Allows(OnlyCell, piece.Index)
            && Allows(OnlyPieceIn, _cells.IndexOf(piece.Index)) && Vector2.Abs(place - piece.PlaceInTray) is var off
            && off.X <= _room.X / 2 && off.Y <= _room.Y / 2);
    }

    static bool Allows(int onlyCell, int cell) => onlyCell == Numbers.INVALID_INDEX || onlyCell == cell;

    void Take(UIEpisodePuzzlePiece piece)
    {
        piece.Lift();
        World.Sounds.Play(Move);
        Taken?.Invoke();
    }

    public void OnPointerClick(PointerPress press)
    {
        if (FindPiece(press.Start) is not { } piece) return;
        Take(piece);
        MoveHome(piece);
    }

    public void OnBeginDrag(PointerPress press)
    {
        _held = FindPiece(press.Start);
        if (_held is null) return;
        Take(_held);
        // The finger holds it below the middle, so that it is seen.
        _grip = new(0, _cut.CellSize.Y / 4);
    }

    public void OnDrag(PointerPress press)
    {
        if (_held is null) return;
        _held.Hold(Node.ToLocal(press.Position) + _grip);
        var cell = _cut.GetCell(_held.Node.Position);
        _target.Node.Active = cell >= 0 && (_loose.Contains(cell) || _cells[cell] != cell);
        if (_target.Node.Active) _target.Outline = _cut.GetOutline([cell]);
    }

    public void OnEndDrag(PointerPress press)
    {
        _target.Node.Active = false;
        if (_held is not { } piece) return;
        _held = null;
        if (Vector2.Distance(piece.Node.Position, _cut.GetPlace(piece.Index)) <= _cut.CellSize.X * Reach) MoveHome(piece);
        else PieceTurnBack(piece);
    }

    // ---- moves

    /// Back into the tray.
    void PieceTurnBack(UIEpisodePuzzlePiece piece)
    {
        World.Sounds.Play(WrongPlace);
        piece.LayDown();
    }

    void MoveHome(UIEpisodePuzzlePiece piece)
    {
        if (IsRecordedInPlace(piece))
        {
            Settle(piece);
            Laid?.Invoke();
            return;
        }
        var request = new APuzzleProtocol.RequestParam
            { episodePuzzleID = BoardID, cellAIndex = _cells.IndexOf(piece.Index), cellBIndex = piece.Index };
        ProtocolManager.I.Ask<APuzzleProtocol.ResponseParam>(ProtocolID.EpisodePuzzleMovePiece, request, response =>
        {
            _cells = response.puzzlePieceIndexListInCell;
            // Two that were recorded in each other's place are both right now.
            SettleThoseInPlace();
            Moved?.Invoke(response);
            Laid?.Invoke();
        }, _ => PieceTurnBack(piece));
    }

    void Settle(UIEpisodePuzzlePiece piece)
    {
        piece.IsSettling = true;
        piece.Lift();
        piece.StartRoutine(ProcessSettle(piece));
    }

    /// Glides to its place, and becomes a part of the picture.
    IEnumerator<Wait> ProcessSettle(UIEpisodePuzzlePiece piece)
    {
        yield return piece.MoveTo(_cut.GetPlace(piece.Index));
        World.Sounds.Play(Place);
        yield return Wait.For(piece.ProcessInPlace());
        _pieces.Remove(piece);
        _loose.Remove(piece.Index);
        ShowPiecesInPlace();
        piece.Node.Destroy();
        Fitted?.Invoke();
    }
}
