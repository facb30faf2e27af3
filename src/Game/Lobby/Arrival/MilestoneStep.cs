namespace Fernwick;

/// Some levels bring something extra.
public sealed class MilestoneStep : ALobbyStep
{
    float _delayAfterMilestone = 0.3f;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || !LevelStarts.HasMilestoneReward(player)) yield break;
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward,
            new Protocol_GetLevelMilestoneReward.RequestParam(), response =>
            shown = UIReward.Show(StringDataManager.I.GetString("milestone_reward.desc", Global.Player!.Level - 1),
                DataManager.I.GetRewardData(response.rewardID)!, RewardBoxType.MilestoneReward));
        yield return shown;
        yield return Wait.Seconds(_delayAfterMilestone);
    }
}
