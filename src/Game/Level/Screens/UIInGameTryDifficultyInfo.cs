namespace Fernwick;

/// For developers: the difficulty with which the level began, and the one in force.
public sealed class UIInGameTryDifficultyInfo : Component
{
    (int Start, int Current) _shown;

    protected override void OnLateUpdate()
    {
        if (InGameManager.I?.Logic is not { } logic || _shown == (logic.StartDifficultyID, logic.GetCurrTryDifficultyID())) return;
        _shown = (logic.StartDifficultyID, logic.GetCurrTryDifficultyID());
        Get<Text>()!.Value = $"{_shown.Start} > {_shown.Current}";
    }
}
