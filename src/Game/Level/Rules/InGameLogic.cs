namespace Fernwick;

/// The rules of one level in play, one partial file for each feature. In each frame it spawns, lets fall, and finds out whether the board rests.
public sealed partial class InGameLogic : Component
{
    public const int EARLY_SPAWN_MOVE_COUNT = 3;
    public const int PIECE_MIN_FOR_SPAWN_ALPHABET = 20;

    InGameManager _igm = null!;
    Board _board = null!;

    InGameGoalManager Goals => _igm.GoalManager;

    /// Number of the current move: 1 at the start, one more each time a move has settled.
    public uint MoveUID { get; private set; } = 1;
    uint _currFrameUID = 1;

    /// A test moves without waiting for animations.
    public bool TestFastMove { get; set; }

    /// Nobody watches: no animations, and falls and moves end at once.
    public bool IsFastMode() => TestFastMove || _igm.StartInfo.autoPlayMode || _igm.StartInfo.agentMode;

    /// A wait for those who watch.
    public Wait Pause(float seconds) => Wait.Seconds(IsFastMode() ? 0 : seconds);

    public void Init(InGameManager igm, Board board)
    {
        (_igm, _board) = (igm, board);
        InitPowerUpDataList();
    }

    /// Higher rows draw over lower ones, and right over left.
    public static int GetBoardCellSortingOrder(Coord coord) =>
        coord.x * Board.CELL_SORTINGORDER_WIDTHUNIT + coord.y * Board.CELL_SORTINGORDER_HEIGHTUNIT;

    protected override void OnLateUpdate()
    {
        if (_igm.State < InGameState.Play) return;
        var hasSpawned = SpawnBaseElements();
        CheckFall();
        if (IsStrictPlaying && !_igm.StartInfo.autoPlayMode && !_igm.StartInfo.agentMode) UpdatePieceForm2();
        UpdateStaleShapes();
        if (!_shuffling) UpdateIsPlaying(hasSpawned);
        else if (!HasPlayingElement()) EndShuffle();
        _currFrameUID++;
    }
}
