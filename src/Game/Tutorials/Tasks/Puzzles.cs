namespace Fernwick;

/// Steps about the jigsaw of the player's island. Its cells are counted from the upper left one, 0 0.
public abstract class APuzzleTask : ATreeTask
{
    static int EpisodeID => Global.Player?.MergeData?.currentEpisodeID ?? 0;

    /// Which piece lies in each cell.
    protected static List<int> Pieces => Global.Player?.GetEpisodePuzzleData(EpisodeID)?.PuzzlePieceIndexListInCell ?? [];

    static int Width => DataManager.I.GetEpisodeData(EpisodeID)?.puzzleWidth ?? 1;
    protected static Coord ToCoord(int cell) => new(cell % Width, cell / Width);
    protected static int ToCell(Coord coord) => coord.x < 0 || coord.x >= Width ? Numbers.INVALID_INDEX : coord.x + coord.y * Width;

    /// In its own place a piece lies for good.
    protected static bool HasLoosePiece(int cell) => Pieces.ElementAtOrDefault(cell) is >= 0 and var piece && cell >= 0 && piece != cell;

    protected static int FindLoosePiece() => Enumerable.Range(0, Pieces.Count).FirstOrDefault(HasLoosePiece, Numbers.INVALID_INDEX);
}

/// Where a loose piece lies: the one in this cell, or else the first. Without any the lesson waits for another time.
public sealed class ValidateEpisodePuzzlePieceAndFixCoord : APuzzleTask
{
    SharedCoord _coord = null!;

    protected override void OnStart()
    {
        if (HasLoosePiece(ToCell(_coord.Get(Tree)))) return;
        if (FindLoosePiece() is >= 0 and var cell) _coord.Set(Tree, ToCoord(cell));
        else Status = TreeStatus.Failure;
    }
}

/// Where the first loose piece belongs.
public sealed class ValidateEpisodePuzzleFinishedPieceAndFixCoord : APuzzleTask
{
    SharedCoord _coord = null!;

    protected override void OnStart()
    {
        if (FindLoosePiece() is >= 0 and var cell) _coord.Set(Tree, ToCoord(Pieces[cell]));
        else Status = TreeStatus.Failure;
    }
}

/// Whether the first piece of an island's puzzle lies on the board, and none is in the puzzle yet.
public sealed class IsSingleEpisodePuzzlePiece : APuzzleTask
{
    const int NEED_PIECE_COUNT = 1;

    /// 0: whichever island the player is on.
    SharedValue<int> _checkEpisodeID = 0;

    protected override void OnStart()
    {
        var (board, island, pieceID) = (Global.Player?.MergeData, _checkEpisodeID.Get(Tree), Global.MergePlay.Constants.mergePuzzleElementID);
        if (board is null || island != 0 && island != board.currentEpisodeID || Pieces.Exists(static piece => piece >= 0)
            || board.mergeBaseElementDataList.Count(element => element.ID == pieceID) != NEED_PIECE_COUNT)
            Status = TreeStatus.Failure;
    }
}

/// Merges leave no pieces of the puzzle while the lesson shows something else.
public sealed class LockEpisodePuzzlePieceGenerate : ATreeTask
{
    protected override void OnStart()
    {
        var host = Global.MergeHost;
        host.LockPieceGenerate = true;
        Tree.Note(nameof(LockEpisodePuzzlePieceGenerate), () => host.LockPieceGenerate = false);
    }
}

public sealed class UnLockEpisodePuzzlePieceGenerate : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(LockEpisodePuzzlePieceGenerate));
}

// ---- in its popup

/// Waits for what the player does in a cell of its board; -1 -1 allows all.
public abstract class AWaitAtPuzzleBoard : APuzzleTask
{
    SharedTaggedTransform _puzzleBoard = null!;
    SharedCoord _touchCoord = null!;
    UIEpisodePuzzleBoard? _board;

    protected sealed override void OnStart()
    {
        _board = _puzzleBoard.Require(Tree)?.Get<UIEpisodePuzzleBoard>();
        Status = _board is null ? TreeStatus.Failure : TreeStatus.Running;
        if (_board is not null) Begin(_board, ToCell(_touchCoord.Get(Tree)));
    }

    protected sealed override void OnEnd()
    {
        if (_board is not null) End(_board);
    }

    protected abstract void Begin(UIEpisodePuzzleBoard board, int cell);
    protected abstract void End(UIEpisodePuzzleBoard board);
}

/// The player takes the piece that lies in this cell, by a touch or a drag. No other one answers until it lies somewhere.
public sealed class WaitTouchEpisodePuzzlePiece : AWaitAtPuzzleBoard
{
    protected override void Begin(UIEpisodePuzzleBoard board, int cell)
    {
        board.OnlyPieceIn = cell;
        Tree.Note(nameof(WaitTouchEpisodePuzzlePiece), () => board.OnlyPieceIn = Numbers.INVALID_INDEX);
        board.Taken += OnTaken;
    }

    void OnTaken() => Status = TreeStatus.Success;

    protected override void End(UIEpisodePuzzleBoard board) => board.Taken -= OnTaken;
}

/// The player lays a piece into this cell. It can go nowhere else.
public sealed class WaitAnswerEpisodePuzzlePiece : AWaitAtPuzzleBoard
{
    protected override void Begin(UIEpisodePuzzleBoard board, int cell)
    {
        board.OnlyCell = cell;
        board.Moved += OnMoved;
    }

    void OnMoved(APuzzleProtocol.ResponseParam response) => Status = TreeStatus.Success;

    protected override void End(UIEpisodePuzzleBoard board)
    {
        board.OnlyCell = Numbers.INVALID_INDEX;
        board.Moved -= OnMoved;
        Tree.GiveBack(nameof(WaitTouchEpisodePuzzlePiece));
    }
}

/// At this cell. While the player has a piece in hand, where that one belongs.
public sealed class ShowFingerAtEpisodePuzzlePiece : AShowFinger
{
    SharedTaggedTransform _cellParent = null!;
    SharedCoord _coord = null!;

    protected override void OnStart()
    {
        if (_cellParent.Require(Tree)?.Get<UIEpisodePuzzleBoard>() is { } board)
            Point(() => At(board.HomeOfSelected ?? board.GetWorldPos(_coord.Get(Tree))));
        else Status = TreeStatus.Failure;
    }
}
