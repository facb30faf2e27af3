namespace Fernwick;

/// <summary>For developers: how much work is left in the level.</summary>
public sealed class UIInGameBlockerScoreInfo : Component
{
    Text _blockScoreText = null!;
    int _lastBlockerScore = -1;

    protected override void OnLateUpdate()
    {
        if (InGameManager.I?.GoalManager.RemainBlockerScore is not { } score || score == _lastBlockerScore) return;
        _lastBlockerScore = score;
        _blockScoreText.SetNumber(score, "#,0");
    }
}
