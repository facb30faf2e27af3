namespace Fernwick;

/// <summary>The menu of the panels beside the fair, with badges for what is new there.</summary>
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UIPuzzleBadge _mapBadge = null!;
    UINumberBadge _inboxBadge = null!;

    /// <summary>Portrait of the last sender, until the player has read the letter.</summary>
    Image _writer = null!;

    /// <summary>Tells players at another panel that something waits at the fair.</summary>
    Node _fairAlert = null!;

    internal Node Inbox => _inboxBadge.Node.Parent!;

    /// <summary>Updates the map's badge for new puzzle pieces, which is shown until the player opens the map,
    /// and the portrait at the inbox.</summary>
    public void SetInfo()
    {
        _mapBadge.Node.Active = Global.Notes is { hasSeenPiecesOnMap: false };
        _mapBadge.SetInfo();
        var isAway = Controller.GetFocusedPanelID() != PanelID.LobbyInbox;
        var letter = isAway && Global.Player is { } player ? UILobbyInboxPanel.FindUnread(player) : null;
        _writer.Node.Active = letter is not null;
        if (letter is not null) _writer.Picture = Portraits.Of(letter.source);
    }

    /// <summary>Shows how many letters there is room for. That may change at any time, as lives are lost or come back.</summary>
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
