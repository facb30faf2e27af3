namespace Fernwick;

/// <summary>The popup before a level of the carnival. Some levels bring a present.</summary>
public sealed class UIGrandCarnivalPrePlay : UIPrePlay
{
    Node _rewardObj = null!;
    Image _rewardIconImage = null!;
    UISkillBox _skill = null!;

    GrandCarnivalPrePlayParam Own => (GrandCarnivalPrePlayParam)GetParam()!;

    public override PopupID PopupID => PopupID.GrandCarnivalPrePlay;
    protected override string Title => StringDataManager.I.GetString("carnival.title_level", Own.levelCategoryStage, Own.levelCategoryLevel);

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _rewardObj.Active = Own.rewardID != 0;
        _rewardIconImage.Picture = UIGrandCarnivalLevel.PictureOfBox(Own.rewardBoxLevel);
        _skill.SetInfo(Own.skillID);
    }

    /// <summary>Shows what is in the present.</summary>
    void OnBtnReward()
    {
        if (DataManager.I.GetRewardData(Own.rewardID) is { } reward) UIRewardTooltip.Show(reward, _rewardObj, DirectionFlag.Bottom);
    }

    protected override void CallStartInGame(InGameStartInfo startInfo, Action<ProtocolErrorCode> onFail)
    {
        (startInfo.categoryStage, startInfo.categoryLevel, startInfo.levelCategoryUID) =
            (Own.levelCategoryStage, Own.levelCategoryLevel, Own.levelCategoryUID);
        base.CallStartInGame(startInfo, onFail);
    }
}
