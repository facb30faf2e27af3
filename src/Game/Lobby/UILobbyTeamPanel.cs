namespace Fernwick;

/// Where teams will meet.
public sealed class UILobbyTeamPanel : APanelUnit
{
    public override PanelID PanelID => PanelID.LobbyTeam;
}
