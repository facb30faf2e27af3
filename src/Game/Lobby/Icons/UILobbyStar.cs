namespace Fernwick;

/// <summary>Counter of stars, only on screens that ask for it.</summary>
public sealed partial class UILobbyStar : AUILobbyItem
{
    protected override void Refresh(PlayerView player) => SetValue(player.Star - InFlight);

    void OnBtnAdd() => Add(Global.Player!.Star);

    /// <summary>Nothing sells stars: only developers get more here.</summary>
    static partial void Add(int held);
}
