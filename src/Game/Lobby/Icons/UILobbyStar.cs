namespace Fernwick;

/// Counter of stars, only on screens that ask for it.
public sealed partial class UILobbyStar : AUILobbyItem
{
    protected override void Refresh(PlayerView player) => SetValue(player.Star - InFlight);

    void OnBtnAdd() => Add(Global.Player!.Star);

    /// Nothing sells stars: only developers get more here.
    static partial void Add(int held);
}
