namespace Fernwick;

/// What the customer support has put into the player's record in the cloud.
public sealed class SupportGiftStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player?.CsRewardData.HasReward() is not true) yield break;
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetCSReward.ResponseParam>(ProtocolID.GetCSReward, new Protocol_GetCSReward.RequestParam(),
            response => shown = UIReward.Show(StringDataManager.I.GetString("common.reward_title"), response.gameRewardData!));
        yield return shown;
    }
}
