namespace Fernwick;

/// The menu of the panels beside the fair, with badges for what is new there.
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UIPuzzleBadge _mapBadge = null!;
    UINumberBadge _inboxBadge = null!;

    /// Portrait of the last sender, until the player has read the letter.
    Image _writer = null!;

    /// Tells players at another panel that something waits at the fair.
    Node _fairAlert = null!;

    internal Node Inbox => _inboxBadge.Node.Parent!;

    /// Updates the map's badge for new puzzle pieces, which is shown until the player opens the map, and the portrait at the inbox.
    public void SetInfo()
    {
        _mapBadge.Node.Active = Global.Notes is { hasSeenPiecesOnMap: false };
        _mapBadge.SetInfo();
        var isAway = Controller.GetFocusedPanelID() != PanelID.LobbyInbox;
        var letter = isAway && Global.Player is { } player ? UILobbyInboxPanel.FindUnread(player) : null;
        _writer.Node.Active = letter is not null;
        if (letter is not null) _writer.Picture = Portraits.Of(letter.source);
    }

    /// Shows how many letters there is room for. That may change at any time, as lives are lost or come back.
    protected override void OnUpdate() => _inboxBadge.SetNumber(Global.Player is { } player ? player.Record.FareInLetters.CountUsable(player) : 0);

    protected override void SetFocusedPanelMenuIcon(int panelIndex)
    {
        base.SetFocusedPanelMenuIcon(panelIndex);
        var panel = Controller.Units[panelIndex].PanelID;
        _fairAlert.Active = panel != PanelID.LobbyMain;
        if (panel == PanelID.LobbyInbox) _writer.Node.Active = false;
        if (panel != PanelID.LobbyMap || Global.Notes is not { hasSeenPiecesOnMap: false }) return;
        Global.ChangeNotes(static notes => notes.hasSeenPiecesOnMap = true);
        SetInfo();
    }
}
