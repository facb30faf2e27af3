namespace Fernwick;

/// What a lost level takes with it.
public sealed class UIInGameLostInfo : Component
{
    Node _life = null!, _winningStreakRoot = null!;
    Text _winningStreakText = null!;

    /// Whether there is anything.
    public bool SetInfo(InGameStartInfo info)
    {
        var streak = MainAssetCommon.GetCurrWinStreakData(Global.ServerUserInfo, info.levelCategoryID)?.streak ?? 0;
        _life.Active = info.isConsumed;
        _winningStreakRoot.Active = info.useWinningStreak && streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", streak);
        return _winningStreakRoot.Active;
    }
}
