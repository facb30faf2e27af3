namespace Fernwick;

public sealed class UILobbyLife : AUILobbyFare
{
    protected override LevelFare Fare => LevelFare.Life;
    protected override string FullTextID => "common.life_full";
    protected override int Held(PlayerView player) => Math.Min(base.Held(player), Fare.GetMax(player.Record));

    protected override void OpenRefill()
    {
        if (!PopupManager.I.Contains(PopupID.LivesMore)) PopupManager.I.Push(PopupID.LivesMore);
    }

    protected override void OpenInbox()
    {
        if (PopupManager.I.Contains(PopupID.LivesMore) || PopupManager.I.Contains(PopupID.LivesInBox)) return;
        // If a popup is open, open the inbox as a popup, too: the inbox beside the fair would lie below.
        if (PopupManager.I.GetCurrPopupData() is null && PageManager.I.GetCurrPageData()?.Page is UINewLobby lobby)
            lobby.MovePanelWithFocus(PanelID.LobbyInbox);
        else PopupManager.I.Push(PopupID.LivesInBox);
    }
}
