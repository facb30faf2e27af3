namespace Fernwick;

public sealed class UILobbyGold : AUILobbyItem
{
    protected override void Refresh(ServerUserInfo player) => SetValue(player.GetCoin() - InFlight);
}
