namespace Fernwick;

/// The ways to the panels beside the fair, with what is new there.
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UINumberBadge _mapBadge = null!, _inboxBadge = null!;

    /// Who is at the fair sees its signs.
    Node _fairAlert = null!;

    public void SetInfo(PlayerView player)
    {
        _mapBadge.SetNumber(Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0);
        _inboxBadge.SetNumber(player.SurplusLifeDataList.Count);
    }

    protected override void SetFocusedPanelMenuIcon(int panelIndex)
    {
        base.SetFocusedPanelMenuIcon(panelIndex);
        _fairAlert.Active = Controller.Units[panelIndex].PanelID != PanelID.LobbyMain;
    }
}
