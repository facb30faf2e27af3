namespace Fernwick;

/// The ways to the panels beside the fair, with what is new there.
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UIPuzzleBadge _mapBadge = null!;
    UINumberBadge _inboxBadge = null!;

    /// Who is at the fair sees its signs.
    Node _fairAlert = null!;

    public void SetInfo() => _mapBadge.SetInfo();

    /// Room for what lies there comes and goes with time.
    protected override void OnUpdate() => _inboxBadge.SetNumber(Global.Player is { } player ? UILobbyInboxPanel.CountCalls(player) : 0);

    protected override void SetFocusedPanelMenuIcon(int panelIndex)
    {
        base.SetFocusedPanelMenuIcon(panelIndex);
        _fairAlert.Active = Controller.Units[panelIndex].PanelID != PanelID.LobbyMain;
    }
}
