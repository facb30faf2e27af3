namespace Fernwick;

/// How many times more a hard level counts.
public sealed class UILevelDifficultyBonusInfo : Component
{
    Text _bonusRateText = null!;
    int _rewardRate;

    public void SetInfo(int levelCategoryID, DisplayDifficultyType difficulty)
    {
        _rewardRate = DataManager.I.GetLevelDifficultyBonusRate(levelCategoryID, difficulty);
        Node.Active = _rewardRate > 1;
        _bonusRateText.Value = $"×{_rewardRate}";
    }

    void OnBtnBonusInfo() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("pre_play.tooltip.main.0.0.desc.1", _rewardRate), Node, DirectionFlag.Bottom,
            "UILevelDifficultyBonusInfo.OnBtnBonusInfo");
}
