namespace Fernwick;

/// <summary>A letter from the fair with presents for a new version.</summary>
public sealed class UICustomReward : APopup
{
    UIRewardRow _reward = null!;
    Text _levelText = null!;

    public override PopupID PopupID => PopupID.CustomReward;

    protected override void OnUISetInfo()
    {
        _levelText.Value = StringDataManager.I.GetString("custom_reward.desc", Global.Player!.Level);
        _reward.SetInfo(CustomRewardRules.GetWaitingCustomReward(Global.Player!.Record));
    }

    protected override Action? ClaimResult => OnBtnClaim;

    void OnBtnClaim() => ProtocolManager.I.Ask<Protocol_GetCustomReward.ResponseParam>(ProtocolID.GetCustomReward,
        new Protocol_GetCustomReward.RequestParam(), response =>
    {
        Pop();
        UIReward.Show(StringDataManager.I.GetString("custom_reward.title"), response.currentGameRewardData,
            new() { Box = RewardBoxType.CustomReward, IsClaimed = true });
    }, _ => Pop());
}
