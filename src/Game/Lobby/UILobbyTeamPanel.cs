namespace Fernwick;

/// Where teams will meet. It comes beside the fair with the first of them: as one of the units of UI/Screens/Page/NewLobby, and a place in its menu.
public sealed class UILobbyTeamPanel : APanelUnit
{
    public override PanelID PanelID => PanelID.LobbyTeam;
}
