/*
 * Lets elements call the rules of a level through a full set of methods, nearly all of which
 * answer with a fixed neutral value or do nothing. Only IsFastMode reads state, from the start
 * info of _igm, so it needs Init to have run. The other calls leave board, goals and locks as they
 * are, and their arguments go unread. Callers therefore take their path for nothing found, nothing
 * hit or nothing locked.
 */
namespace Fernwick;

/// Operations that elements call and whose features are not written yet: each moves to the file of its feature.
public abstract partial class AInGameLogic
{
    // ---- state
    public bool IsFastMode() => _igm.StartInfo.autoPlayMode || _igm.StartInfo.agentMode;
    public void SetAllIsPlaying(bool isPlaying) { }
    public void Lock(InGameLogicLockType lockType) { }
    public void Unlock(InGameLogicLockType unlockType) { }
    /// <summary>
    /// Does not depend on Lock and Unlock, which keep no record: code that asks before acting goes
    /// straight on.
    /// </summary>
    public bool ContainsLock(InGameLogicLockType lockType) => false;
    public void LockSpawn(SpawnLockID id) { }
    public void UnlockSpawn(SpawnLockID id) { }
    /// <summary>
    /// Spawning counts as enabled whatever LockSpawn was given.
    /// </summary>
    public bool IsEnabledSpawn() => true;

    // ---- death
    public void DieElement(AElement element, uint hitFromElementUID, int hitFromElementID) { }
    public void DieBaseElement(ABaseElement element, uint hitFromElementUID, int hitFromElementID, bool showEffect) { }
    /// <summary>
    /// False tells the caller that the element did not die; it is still on the board afterwards.
    /// </summary>
    public bool DieBaseElementIfPossible(ABaseElement element, uint hitFromElementUID, int hitFromElementID) => false;
    public void DieCoverElement(ACoverElement element, bool showEffect) { }
    public bool DieCoverElementIfPossible(ACoverElement element) => false;
    public void DestroyBaseElement(ABaseElement element) { }
    /// <summary>
    /// With false here and in the connected variant, a caller that asks first does not go on to the
    /// death of a group.
    /// </summary>
    public bool IsBEReadyToDie_AllGroup(int groupID) => false;
    public bool IsBEReadyToDie_ConnectedGroup(int groupID, Coord coord) => false;
    public void DieBEGroup_All(int groupID) { }
    public void DieBEGroup_Connected(int groupID, Coord coord, float connectedDieDelay) { }
    public void DieCEGroup_All(int groupID) { }
    public void DieCEGroup_Connected(int groupID, Coord coord, Coord size) { }

    // ---- falling
    public Coord GetFallingTargetCoord_Near(ABaseElement element, Coord coord) => Common.INVALID_COORD;
    /// <summary>
    /// INVALID_COORD is the answer for no target, as in GetFallingTargetCoord_Near. Callers have to
    /// compare with it before they use the result as a cell.
    /// </summary>
    public Coord GetFallingTargetCoord_Far(ABaseElement element, Coord coord) => Common.INVALID_COORD;
    /// <summary>
    /// Null means that nothing is about to fall in from above.
    /// </summary>
    public ABaseElement? GetUpperFallingBaseElement(Coord coord) => null;

    // ---- piece forms
    public void InvalidatePieceForm(Coord coord) { }
    public void InvalidatePieceFormNear(Coord coord) { }
    public void InvalidateUpdatePieceFormSide(Coord coord) { }

    // ---- goals and products
    public void ObtainGoal(AElement element, int goalID, int groupGoalID, int goalCount, int flyingGoalGroupIndex, int flyingGoalCount, float startScale, float endScale, bool useRandomOffsetUnit) { }
    /// <summary>
    /// False says that nothing was counted: the remaining count of the goal is the same after the
    /// call.
    /// </summary>
    public bool ObtainGoal_ExceptUI(AElement element, int goalID, int groupGoalID, int goalCount, float startScale, float endScale) => false;
    public void ObtainGoal_OnlyUI(AElement element, int goalID, int groupGoalID, int goalCount, float startScale, float endScale) { }
    public void CheckAfterCompleteGenerate(int elementID, int groupGoalID) { }
    public void AddHittedSpreadElementID(int elementID) { }
    /// <summary>
    /// Gives the same piece on each call and draws no random number.
    /// </summary>
    public int GetRandomInitPieceID() => Common.BE_ID_PIECE_RED;

    // ---- matches and power-ups
    public bool Match(Coord coord, PieceColorType pieceColorType) => false;
    public bool LaunchPowerUp(ABE_PowerUp powerUp, bool checkCombination) => false;
    /// <summary>
    /// Nothing is hit, and dontHitUIDList comes back as it was handed in, so a caller cannot read
    /// from it what was reached.
    /// </summary>
    public bool PowerUpHit(Coord coord, uint hitFromElementUID, int hitFromElementID, PowerUpType powerUpType, List<uint> dontHitUIDList, bool checkBE, bool checkCE) => false;
    public void TriggerMatchHit(Coord coord, uint hitFromElementUID, int hitFromElementID, PieceColorType pieceColorType, List<uint> dontHitUIDList) { }
    /// <summary>
    /// Holds for each colour type alike, without a look at the colours of the level.
    /// </summary>
    public bool IsAvailableColorType(PieceColorType colorType) => true;
    /// <summary>
    /// Zero leads callers into their case for no colours. BE_EasterEgg.GetRandomColorType then
    /// returns None without a draw; BE_TableLamp.OnInit builds an empty array, skips its loop and
    /// sets _stageRecoverMax to 0.
    /// </summary>
    public int GetAvailableColorCount() => 0;
    /// <summary>
    /// The index is not checked. BE_EasterEgg and BE_TableLamp ask only for indexes below
    /// GetAvailableColorCount, so a count of zero keeps them from calling this.
    /// </summary>
    public PieceColorType GetAvailableColorAt(int index) => PieceColorType.None;

    // ---- products
    public void SetBaseElementsInDistance(int beID, int beStage, Coord center, int distance, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) { }
    public void SetBaseElementsOnOffsetList(int beID, int beStage, Coord pivot, List<Coord> offsetList, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) { }
    public void ThrowBaseElementToRandomCoord(AElement from, int beID, int beStage, Coord fromCoord, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType, string thrownActionName) { }
    public void SetCoverElementsInDistance(int ceID, int ceStage, Coord center, int distance, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) { }
    public void SetCoverElementsOnOffsetList(int ceID, int ceStage, Coord pivot, List<Coord> offsetList, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) { }
    public void ThrowCoverElementToRandomCoord(AElement from, int ceID, int ceStage, Coord fromCoord, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType, string thrownActionName) { }
    /// <summary>
    /// No cell qualifies, so a search that filters by this ends up without a target.
    /// </summary>
    public bool IsValidJumpTarget(BoardCell targetCell) => false;
    /// <summary>
    /// The yield break makes this an iterator that ends at its first step. A routine that runs it
    /// gets a real enumerator instead of null, and nothing is swapped.
    /// </summary>
    public IEnumerator<Wait> ProcessSwapBE(Coord coord1, Coord coord2) { yield break; }
    public void CreateCover2Element(Dictionary<Coord, (int elementID, int stage)> covers, uint fromElementUID, int fromElementID, uint parentsEnemyUID) { }
    public bool IsValidBoosterHit(Coord coord, int boosterID) => false;
    /// <summary>
    /// False, like IsValidBoosterHit: a caller can tell from either that the booster had no effect.
    /// </summary>
    public bool BoosterHit(Coord coord, int boosterID) => false;
}

public enum SpawnLockID { None = 0, FirstLock = 1, BEDA_PowerUp_Color = 2, AI = 3, Generate = 4 }
