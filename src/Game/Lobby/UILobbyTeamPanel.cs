namespace Fernwick;

/// <summary>Place for teams, which don't exist yet. To show it, add it to the units of `UI/Screens/Page/NewLobby` and to the menu there.</summary>
public sealed class UILobbyTeamPanel : APanelUnit
{
    public override PanelID PanelID => PanelID.LobbyTeam;
}
