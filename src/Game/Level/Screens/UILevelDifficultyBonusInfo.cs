namespace Fernwick;

/// <summary>Shows the bonus of a hard level as a factor, such as ×2. A tap explains what is multiplied.</summary>
public sealed class UILevelDifficultyBonusInfo : Component
{
    Text _bonusRateText = null!;
    int _rewardRate, _levelCategoryID;

    public void SetInfo(int levelCategoryID, int fileLevelGroupID, int fileLevel)
    {
        _levelCategoryID = levelCategoryID;
        _rewardRate = DataManager.I.GetLevelDifficultyBonusRate(levelCategoryID, fileLevelGroupID, fileLevel);
        Node.Active = _rewardRate > 1;
        _bonusRateText.Value = $"×{_rewardRate}";
    }

    void OnBtnBonusInfo() =>
        UIPrePlayBonusInfo.Show(
            new(StringDataManager.I.GetString("pre_play.tooltip.main.0.0.desc.1", _rewardRate), _levelCategoryID, HasEnergy: true),
            Node, DirectionFlag.Bottom, "UILevelDifficultyBonusInfo.OnBtnBonusInfo");
}
