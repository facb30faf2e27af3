namespace Fernwick;

/// <summary>The part of the level's rules that the board and its elements need.</summary>
public interface IBoardRules
{
    /// <summary>True for automatic play without animations: falls and moves end at once.</summary>
    bool IsFastMode();
    Wait Pause(float seconds);
    Routine StartRoutine(IEnumerator<Wait> steps);

    // ---- moves

    uint MoveUID { get; }
    int MoveCount { get; }
    bool IsStrictPlayingOrWaiting();
    void SetAllIsPlaying(bool isPlaying);
    bool Match(Coord coord, PieceColorType pieceColorType);
    bool LaunchPowerUp(ABE_PowerUp powerUp, bool checkCombination);
    void AddHitSpreadElementID(int elementID);
    void NoteClearedPiece();

    // ---- goals

    bool IsGoal(int elementID, int groupGoalID);

    /// <summary>Counts the goal, and shows the new count on the screen.
    /// `ObtainGoal_ExceptUI` only counts the goal, `ObtainGoal_OnlyUI` only shows the new count.</summary>
    void ObtainGoal(ObtainedGoal goal);
    bool ObtainGoal_ExceptUI(ObtainedGoal goal);
    void ObtainGoal_OnlyUI(ObtainedGoal goal);
    void CheckAfterCompleteGenerate(int elementID, int groupGoalID);
    void AddReservedElementID(int elementID);
    void UpdateGoals();

    // ---- the colours of the level

    int GetRandomInitPieceID();
    bool IsAvailableColorType(PieceColorType colorType);
    int GetAvailableColorCount();
    PieceColorType GetAvailableColorAt(int index);
}
