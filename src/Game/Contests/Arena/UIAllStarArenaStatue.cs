namespace Fernwick;

/// <summary>A golden statue of the player, with the number of arenas that they have won.</summary>
public sealed class UIAllStarArenaStatue : Component
{
    Image _figure = null!;
    Text? _txtVictories = null;

    protected override void OnEnable()
    {
        if (Global.Player is not { } player) return;
        _figure.Picture = Portraits.Statue;
        // A single victory needs no number.
        _txtVictories?.Value = player.Contests.allStarData.arenaWinCount is > 1 and var victories ? $"×{victories}" : "";
    }
}
