namespace Fernwick;

/// What a lost level takes with it.
public sealed class UIInGameLostInfo : Component
{
    Node _life = null!, _winningStreakRoot = null!;
    Text _winningStreakText = null!;

    /// Some screens tell of the life in another way.
    readonly bool _showsLife = true;

    /// Whether a streak ends.
    public bool SetInfo(InGameStartInfo info)
    {
        var streak = MainAssetCommon.GetCurrWinStreakData(Global.ServerUserInfo, info.levelCategoryID)?.streak ?? 0;
        _life.Active = _showsLife && info.isConsumed;
        _winningStreakRoot.Active = info.useWinningStreak && streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", streak);
        return _winningStreakRoot.Active;
    }
}
