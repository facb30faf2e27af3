namespace Fernwick;

/// <summary>Asks the player whether a server at a new address is the one that they know. Until then, they are a newcomer there.</summary>
public sealed class MovedServerStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (CloudLink.I is { Servers.FormerAddress: not "" } cloud) yield return new(AnnouncementKind.Service, () => Ask(cloud));
    }

    static IEnumerator<Wait> Ask(CloudLink cloud)
    {
        var hasMoved = false;
        yield return Wait.For(Show(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = StringDataManager.I.GetString("account.moved_title"),
            Contents = StringDataManager.I.GetString("account.moved", cloud.Servers.FormerAddress, cloud.Servers.PresentAddress),
            closeAtMarginClick = false, OnConfirmAction = isSure => hasMoved = isSure,
        }));
        // If a restart of the game has closed the question, and not the player, ask again the next time.
        if (PageManager.I.GetCurrPageData()?.PageID == PageID.NewLobby) cloud.AnswerMoved(hasMoved);
    }
}
