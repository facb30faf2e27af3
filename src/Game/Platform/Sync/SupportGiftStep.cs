namespace Fernwick;

/// <summary>Hands over what the customer support has put into the player's record in the cloud.</summary>
public sealed class SupportGiftStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (player.CsRewardData.HasReward()) yield return new(AnnouncementKind.Service, Take);
    }

    static IEnumerator<Wait> Take()
    {
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetCSReward.ResponseParam>(ProtocolID.GetCSReward, new Protocol_GetCSReward.RequestParam(),
            response => shown = UIReward.Show(StringDataManager.I.GetString("common.reward_title"), response.gameRewardData!));
        yield return shown;
    }
}
