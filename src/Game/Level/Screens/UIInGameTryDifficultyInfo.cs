namespace Fernwick;

/// For developers: the difficulty with which the level began, and the one in force.
public sealed class UIInGameTryDifficultyInfo : Component
{
    (int Start, int Current) _shown;

    protected override void OnLateUpdate()
    {
        if (InGameManager.I?.Logic is not { } logic || (logic.StartDifficultyID, logic.GetCurrTryDifficultyID()) is var info && info == _shown) return;
        _shown = info;
        Get<Text>()!.Value = $"{_shown.Start} > {_shown.Current}";
    }
}
