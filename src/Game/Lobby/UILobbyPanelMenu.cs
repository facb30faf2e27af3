namespace Fernwick;

/// The ways to the panels beside the fair, with what is new there.
public sealed class UILobbyPanelMenu : UIPanelMenu
{
    UIPuzzleBadge _mapBadge = null!;
    UINumberBadge _inboxBadge = null!;

    /// Who has written last, until the player has read it.
    Image _writer = null!;

    /// Who is at the fair sees its signs.
    Node _fairAlert = null!;

    internal Node Inbox => _inboxBadge.Node.Parent!;

    /// The map calls for new pieces of a puzzle until the player has looked at it. There the album has their number.
    public void SetInfo()
    {
        _mapBadge.Node.Active = Global.Notes is { hasSeenPiecesOnMap: false };
        _mapBadge.SetInfo();
        var isAway = Controller.GetFocusedPanelID() != PanelID.LobbyInbox;
        var letter = isAway && Global.Player is { } player ? UILobbyInboxPanel.FindUnread(player) : null;
        _writer.Node.Active = letter is not null;
        if (letter is not null) _writer.Picture = Portraits.Of(letter.source);
    }

    /// Room for what lies there comes and goes with time.
    protected override void OnUpdate() => _inboxBadge.SetNumber(Global.Player is { } player ? UILobbyInboxPanel.CountCalls(player) : 0);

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
