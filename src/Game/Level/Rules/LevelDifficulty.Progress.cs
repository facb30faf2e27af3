namespace Fernwick;

/// <summary>The course of the level, for logs and snapshots.</summary>
public sealed partial class LevelDifficulty
{
    /// <summary>One unit for the start, and one for each move.</summary>
    public List<MoveProgressStatusUnit> MoveProgressStatusUnitList { get; } = [];

    /// <summary>Returns null if the board was never at rest with this number of moves left.</summary>
    public MoveProgressStatusUnit? GetMoveProgressStatusUnit(int move) => MoveProgressStatusUnitList.Find(unit => unit.move == move);

    public void AddMoveProgressStatusUnit() => MoveProgressStatusUnitList.Add(new()
    {
        move = Goals.MoveCount - Goals.Continues.allMoves, blockerScore = Goals.RemainBlockerScore,
        blockerScorePowerUpAdjusted = Goals.RemainBlockerScorePowerUpAdjusted,
        targetBlockerScore = _normalizedDynamicDifficultyData?.GetMoveData(Goals.MoveCount)?.blockerScore ?? 0,
        tryDifficultyID = GetCurrTryDifficultyID(),
    });

    /// <summary>The state of the level when `move` moves were left.</summary>
    public sealed class MoveProgressStatusUnit
    {
        public int move, blockerScore, blockerScorePowerUpAdjusted, targetBlockerScore, tryDifficultyID;
    }

    // ---- snapshots

    public void Fill(SS_Logic snapshot)
    {
        snapshot.moveProgressStatusUnitList = [.. MoveProgressStatusUnitList];
        snapshot.tryDifficultyID = GetCurrTryDifficultyID();
        snapshot.easyDifficultyMoveCount = _easyDifficultyMoveCount;
    }

    public void SetInfo(SS_Logic snapshot)
    {
        MoveProgressStatusUnitList.Clear();
        MoveProgressStatusUnitList.AddRange(snapshot.moveProgressStatusUnitList);
        if (snapshot.tryDifficultyID != 0) ChangeTryDifficulty(snapshot.tryDifficultyID);
        _easyDifficultyMoveCount = snapshot.easyDifficultyMoveCount;
    }
}
