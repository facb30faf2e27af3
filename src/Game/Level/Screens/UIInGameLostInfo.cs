namespace Fernwick;

/// What a lost level takes with it.
public sealed class UIInGameLostInfo : Component
{
    Node _life = null!, _winningStreakRoot = null!, _trophyRoot = null!;
    Text _winningStreakText = null!, _trophyText = null!;

    /// Some screens tell of the life in another way.
    readonly bool _showsLife = true;

    /// Whether a streak ends, or the round is worth less from then on.
    public bool SetInfo(InGameStartInfo info)
    {
        var streak = MainAssetCommon.GetCurrWinStreakData(Global.ServerUserInfo, info.levelCategoryID)?.streak ?? 0;
        _life.Active = _showsLife && info.isConsumed;
        _winningStreakRoot.Active = info.useWinningStreak && streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", streak);
        var lostTrophies = info.levelCategoryID != Common.LEVELCATEGORYID_ALLSTARARENA ? 0
            : NetworkLogic.GetAllStarArenaTrophyCount(info.tryCount) - NetworkLogic.GetAllStarArenaTrophyCount(info.tryCount + 1);
        _trophyRoot.Active = lostTrophies > 0;
        _trophyText.Value = $"–{lostTrophies}";
        return _winningStreakRoot.Active || _trophyRoot.Active;
    }
}
