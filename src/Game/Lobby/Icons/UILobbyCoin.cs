namespace Fernwick;

public sealed class UILobbyCoin : AUILobbyItem
{
    protected override void Refresh(PlayerView player) => SetValue(player.GetCoin() - InFlight);

    void OnBtnAdd()
    {
        if (!PopupManager.I.Contains(PopupID.Shop)) PopupManager.I.Push(PopupID.Shop);
    }
}
