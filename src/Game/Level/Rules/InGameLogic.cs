namespace Fernwick;

/// <summary>The rules of a level in play. In each frame it lets elements spawn and fall, and finds out whether the board is at rest. Its parts do
/// everything else.</summary>
/// <remarks>
/// "Playing" means that something moves, and "waiting" that something will act as soon as nothing does. Before a change of the board, ask:
/// <code>
/// for                                        this must be true               and then
/// a move of the player                       !IsPlayingOrWaiting()           pieces may still fall
/// a booster, or a hint that wants quiet      !IsStrictPlayingOrWaiting()     nothing moves
/// a skill for which the others wait          !IsStrictPlaying                nothing moves
/// the end of a won level                     !IsPlayingExceptFalling         pieces may still fall
/// a shuffle, a lost level, a break           IsAtRest                        nothing moves, and nothing will
/// a tap on one thing                         !IsBusyForTouch(element)        it lies still
/// a hit on one thing                         !element.IsPlayingOrLocked()    it lies still; ...ExceptFalling() also lets it fall
/// </code>
/// </remarks>
public sealed partial class InGameLogic : Component
{
    public InGameManager Manager { get; private set; } = null!;
    public Board Board { get; private set; } = null!;
    InGameGoalManager Goals => Manager.GoalManager;

    // ---- parts

    public BoardMaker BoardMaker { get; }
    public LevelDifficulty Difficulty { get; }
    public Spawner Spawner { get; }
    public Matches Matches { get; }
    public PowerUps PowerUps { get; }
    public PieceForms PieceForms { get; }
    public BlockerScores BlockerScores { get; }
    public Boosters Boosters { get; }
    public PrePlayBoosters PrePlayBoosters { get; }

    public InGameLogic()
    {
        (BoardMaker, Difficulty, Spawner, Matches, PowerUps) = (new(this), new(this), new(this), new(this), new(this));
        (PieceForms, BlockerScores, Boosters, PrePlayBoosters) = (new(this), new(this), new(this), new(this));
    }

    // ---- time and moves

    /// <summary>Number of the current move: 1 at the start, one more each time a move has settled.</summary>
    public uint MoveUID { get; private set; } = 1;
    uint _currFrameUID = 1;

    /// <summary>True for tests and automatic players that make moves without waiting for animations.</summary>
    public bool TestFastMove { get; set; }

    /// <summary>True while an automatic player operates the screens.</summary>
    public bool IsAutoUI { get; set; }

    /// <summary>True if nobody watches: there are no animations, and falls and moves end at once.</summary>
    public bool IsFastMode() => TestFastMove || Manager.StartInfo.autoPlayMode || Manager.StartInfo.agentMode;

    /// <summary>Waits for this time, or not at all if nobody watches.</summary>
    public Wait Pause(float seconds) => Wait.Seconds(IsFastMode() ? 0 : seconds);

    public void Init(InGameManager manager, Board board)
    {
        (Manager, Board) = (manager, board);
        PowerUps.InitPowerUpDataList();
    }

    /// <summary>Clears everything that the last level has left.</summary>
    public void Reset()
    {
        Matches.Reset();
        OnInputted = null;
        EnabledFall = IsAutoUI = false;
        ResetPlaying();
        PowerUps.FixedLineDir = LineDirType.None;
        Boosters.Reset();
        ResetSpread();
        Spawner.ResetSpawn();
        PrePlayBoosters.ResetPrePlayBooster();
        ResetSnapshots();
        MoveUID = _currFrameUID = 1;
    }

    protected override void OnLateUpdate()
    {
        if (Manager.State < InGameState.Play) return;
        var hasSpawned = Spawner.SpawnBaseElements();
        CheckFall();
        if (IsStrictPlaying && !Manager.StartInfo.autoPlayMode && !Manager.StartInfo.agentMode) PieceForms.UpdatePieceForm2();
        PieceForms.UpdateStaleShapes();
        if (!IsShuffling) UpdateIsPlaying(hasSpawned);
        else if (!Board.HasPlayingElement()) EndShuffle();
        _currFrameUID++;
    }
}
