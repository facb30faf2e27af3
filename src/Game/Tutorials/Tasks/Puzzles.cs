namespace Fernwick;

/// <summary>Base of the steps about the puzzle of the player's current island. The upper left cell has the coordinates 0 0.</summary>
public abstract class APuzzleTask : ATreeTask
{
    static int EpisodeID => Global.Player?.MergeData?.currentEpisodeID ?? 0;

    /// <summary>Index of the piece in each cell.</summary>
    protected static List<int> Pieces => Global.Player?.GetEpisodePuzzleData(EpisodeID)?.PuzzlePieceIndexListInCell ?? [];

    static int Width => DataManager.I.GetEpisodeData(EpisodeID)?.puzzleWidth ?? 1;
    protected static Coord ToCoord(int cell) => new(cell % Width, cell / Width);
    protected static int ToCell(Coord coord) => coord.x < 0 || coord.x >= Width ? Numbers.InvalidIndex : coord.x + coord.y * Width;

    /// <summary>True if the piece in this cell belongs elsewhere. A piece in its own cell can't be moved any more.</summary>
    protected static bool HasLoosePiece(int cell) => Pieces.ElementAtOrDefault(cell) is >= 0 and var piece && cell >= 0 && piece != cell;

    protected static int FindLoosePiece() => Enumerable.Range(0, Pieces.Count).FirstOrDefault(HasLoosePiece, Numbers.InvalidIndex);
}

/// <summary>Stores the cell of a piece that isn't in its own cell. Keeps the given cell if such a piece lies there, else takes the first one. Fails
/// if there is no such piece, so that the lesson comes again.</summary>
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

/// <summary>Stores the own cell of the first piece that lies in another cell.</summary>
public sealed class ValidateEpisodePuzzleFinishedPieceAndFixCoord : APuzzleTask
{
    SharedCoord _coord = null!;

    protected override void OnStart()
    {
        if (FindLoosePiece() is >= 0 and var cell) _coord.Set(Tree, ToCoord(Pieces[cell]));
        else Status = TreeStatus.Failure;
    }
}

/// <summary>Succeeds if exactly one puzzle piece lies on the merge board, and the puzzle is still empty.</summary>
public sealed class IsSingleEpisodePuzzlePiece : APuzzleTask
{
    const int NeedPieceCount = 1;

    /// <summary>ID of the island, or 0 for any island.</summary>
    SharedValue<int> _checkEpisodeID = 0;

    protected override void OnStart()
    {
        var (board, island) = (Global.Player?.MergeData, _checkEpisodeID.Get(Tree));
        if (board is null || island != 0 && island != board.currentEpisodeID || Pieces.Exists(static piece => piece >= 0)
            || board.GetMergeBaseElementCount(MergeRules.PuzzleElementID) != NeedPieceCount)
            Status = TreeStatus.Failure;
    }
}

/// <summary>Keeps merges from leaving puzzle pieces while the lesson shows something else.</summary>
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

// ---- steps in the puzzle's popup

/// <summary>Base of the steps that wait for the player to do something in a cell of the puzzle. The coordinates -1 -1 stand for all cells.</summary>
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

/// <summary>Waits until the player takes the piece in this cell, by a touch or a drag.
/// Until this piece is put down, no other piece can be taken.</summary>
public sealed class WaitTouchEpisodePuzzlePiece : AWaitAtPuzzleBoard
{
    protected override void Begin(UIEpisodePuzzleBoard board, int cell)
    {
        board.OnlyPieceIn = cell;
        Tree.Note(nameof(WaitTouchEpisodePuzzlePiece), () => board.OnlyPieceIn = Numbers.InvalidIndex);
        board.Taken += OnTaken;
    }

    void OnTaken() => Status = TreeStatus.Success;

    protected override void End(UIEpisodePuzzleBoard board) => board.Taken -= OnTaken;
}

/// <summary>Waits until the player puts a piece into this cell. Other cells accept no piece meanwhile.</summary>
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
        board.OnlyCell = Numbers.InvalidIndex;
        board.Moved -= OnMoved;
        Tree.GiveBack(nameof(WaitTouchEpisodePuzzlePiece));
    }
}

/// <summary>Points at this cell. While a piece is taken up, points at the cell where that piece belongs.</summary>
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
