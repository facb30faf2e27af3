namespace Fernwick;

/// Stars, which no screen for players counts. Developers give themselves more of them.
public sealed class UILobbyStar : AUILobbyItem
{
    const int More = 1000;

    protected override void Refresh(PlayerView player) => SetValue(player.Star - InFlight);

    void OnBtnAdd()
    {
        if (!GameBuild.IsRelease())
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat,
                new Protocol_Cheat.RequestParam { cheat = $"SetStar {Global.Player!.Star + More}" });
    }
}
