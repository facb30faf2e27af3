namespace Fernwick;

/// <summary>Questions that the rules ask an element. The answers here are for a plain element: one stage, no reaction to touches and matches, killed
/// by every power-up, and one goal when it dies. Each kind of element overrides the answers that differ.</summary>
public abstract partial class AElement
{
    public abstract ElementType ElementType { get; }

    /// <summary>True if elements of this kind can lie on a board; false if they are only collected as goals.</summary>
    public virtual bool IsReal() => true;
    public virtual bool IsDisabled() => IsDead;
    public virtual bool IsPiece() => false;
    public virtual bool IsPowerUp() => false;
    public virtual bool IsBlocker() => true;
    public virtual PieceColorType GetPieceColorType() => PieceColorType.None;
    public virtual int GetGroupID() => 0;

    // ---- stages

    public virtual int GetStage() => 1;
    public virtual int GetStageDataCount() => 1;
    public virtual void InitStage(int stage) { }
    public virtual void SetStage(int stage) { }

    /// <summary>Hits that the element still takes until it dies or counts as a goal.</summary>
    public virtual int CountHitsLeft() => GetStage();

    // ---- touch

    public virtual bool Touch() => false;
    public virtual bool IsValidTouch() => false;
    public virtual bool IsValidMatch(PieceColorType pieceColorType) => false;

    // ---- matches

    public virtual MatchHitType GetMatchHitType() => MatchHitType.None;
    public virtual bool IsValidMatchHitType(MatchHitType matchHitType) => false;
    public virtual bool IsValidMultiMatchHit() => false;
    public virtual bool IsValidSideMatchHit(PieceColorType pieceColorType) => false;
    public virtual bool IsValidRemoteMatchHit(PieceColorType pieceColorType) => false;
    public virtual int GetRemainRemoteGoalCount() => 0;
    public virtual int GetCurrRemoteGoalOrder() => -1;

    /// <summary>Returns the colours of the pieces that the player needs to clear the element by matches.</summary>
    public virtual IEnumerable<PieceColorType> GetNeededColors() => [];

    // ---- power-ups and boosters

    public virtual bool IsValidPowerUpHit(PowerUpType powerUpType) => CanPowerUpHitFrame;
    public virtual bool IsValidMultiPowerUpHit() => false;
    public virtual bool IsValidAnyPowerUpHitForBooster() => true;
    public virtual bool IsValidAnyMatchHitForBooster() => false;
    public virtual bool IsValidBoosterHit() => IsValidAnyMatchHitForBooster() || IsValidAnyPowerUpHitForBooster();

    // ---- movement

    public virtual bool IsValidFalling() => true;
    public virtual bool IsValidSink() => false;
    public virtual bool ContainsSink() => false;
    public virtual bool IsValidSpread() => false;
    public virtual int GetSpreadStage() => 0;
    public virtual bool ContainsSpread() => false;
    public virtual bool HasJumpUpStage() => false;

    // ---- death and goals

    public virtual DieType DieType => DieType.Normal;
    public virtual GroupDieType GroupDieType => GroupDieType.None;
    public virtual bool IsNeverDie() => false;
    public virtual bool IsReadyToDie() => false;
    public virtual int GetMaxGoalCount() => 1;
    public virtual int GetRemainGoalCount() => 1;

    /// <summary>Called when the level has reached a goal, or when the board has as many of its elements as it still needs. An element that has waited
    /// for this dies or stops making products. Returns true then.</summary>
    public virtual bool CheckAfterCompleteGoal(int goalID) => false;
    public virtual bool CheckAfterCompleteGenerate(int goalID) => false;

    /// <summary>Returns true if the element turns into another one when it dies.</summary>
    public virtual bool GetChangeElementID(out int elementID, out int elementStage, out ElementRandomGenerateType type)
    {
        (elementID, elementStage, type) = (0, 0, ElementRandomGenerateType.None);
        return false;
    }

    // ---- difficulty scores

    /// <summary>Returns the part of the element that is still to be cleared, from 1 (untouched) to 0 (gone).
    /// Always 0 for elements that stay for good.</summary>
    public abstract float GetRemainValue();

    /// <summary>Returns the difficulty score of a new element. `sinkerHeight`: number of pieces and power-ups below the element, which counts if the
    /// element must sink. `nonFallingHeight`: number of cells below the element, which counts if the element doesn't fall.</summary>
    public virtual int GetMaxBlockerScore(int stage, int sinkerHeight, int nonFallingHeight) => BaseBlockerScore;

    /// <summary>Returns the difficulty score of the element in its present state.</summary>
    public virtual int GetRemainBlockerScore() => BaseBlockerScore;
    public virtual int GetStageMaxGeneratorBlockerScore(int stage) => 0;
    public virtual int GetRemainGeneratorBlockerScore() => 0;

    // ---- after a move

    public virtual bool OnMovePostProcess_Last(uint moveUID, int moveCount) => false;

    // ---- parameters from the level data

    /// <summary>Returns the parameters that a level may set for this kind, or null for none.</summary>
    public virtual List<ElementParamID>? GetElementParamIDList() => IsValidMatchHitType(MatchHitType.Remote) ? [ElementParamID.RemoteGoal] : null;

    /// <summary>Returns an error text, or null if the parameter is valid.</summary>
    protected virtual string? SetParam(AElementParam param) => null;

    /// <summary>Sets the parameters from the level data, and skips unreadable ones. Returns the error texts, or null.</summary>
    public string? SetParamList(List<string>? texts)
    {
        if (texts is null) return null;
        var errors = new List<string>();
        foreach (var text in texts)
            if (AElementParam.Read(text) is { } param && SetParam(param) is { Length: > 0 } error) errors.Add(error);
        if (errors.Count == 0) return null;
        var all = string.Join('\n', errors);
        Log.Error("Board",
            $"{all}\nFileLevelGroup : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}, ElementID : {ID}");
        return all;
    }
}
