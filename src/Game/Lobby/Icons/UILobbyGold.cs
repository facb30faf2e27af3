namespace Fernwick;

public sealed class UILobbyGold : AUILobbyItem
{
    protected override void Refresh(ServerUserInfo player) => SetValue(player.GetCoin() - InFlight);

    void OnBtnAdd()
    {
        if (!PopupManager.I.Contains(PopupID.Shop)) PopupManager.I.Push(PopupID.Shop);
    }
}
