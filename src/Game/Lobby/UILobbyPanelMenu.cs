namespace Fernwick;

/// The ways to the panels beside the fair, with what is new there.
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UINumberBadge _mapBadge = null!, _inboxBadge = null!;

    /// Who is at the fair sees its signs.
    Node _fairAlert = null!;

    public void SetInfo() => _mapBadge.SetNumber(Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0);

    /// Room for what lies there comes and goes with time.
    protected override void OnUpdate() => _inboxBadge.SetNumber(Global.Player is { } player ? UILobbyInboxPanel.CountCalls(player) : 0);

    protected override void SetFocusedPanelMenuIcon(int panelIndex)
    {
        base.SetFocusedPanelMenuIcon(panelIndex);
        _fairAlert.Active = Controller.Units[panelIndex].PanelID != PanelID.LobbyMain;
    }
}
