namespace Fernwick;

/// <summary>For developers: the difficulty at the start of the level, and the present one.</summary>
public sealed class UIInGameTryDifficultyInfo : Component
{
    (int Start, int Current) _shown = (-1, -1);

    protected override void OnLateUpdate()
    {
        if (InGameManager.I?.Logic.Difficulty is not { } difficulty
            || _shown == (difficulty.StartDifficultyID, difficulty.GetCurrTryDifficultyID())) return;
        _shown = (difficulty.StartDifficultyID, difficulty.GetCurrTryDifficultyID());
        Get<Text>()!.Value = $"{_shown.Start} > {_shown.Current}";
    }
}
