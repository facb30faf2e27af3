namespace Fernwick;

/// <summary>The lantern of a winning streak. Once it has opened, its power-ups fly to their cells.</summary>
public sealed class InGameWinningStreakObject : Component
{
    readonly Node _line = null!, _area = null!, _color = null!;
    bool _isOpen;

    void OnParameterizedEvent(string param) => _isOpen |= param == "booster_start";

    Node AnchorOf(PrePlayBoosterType type) => type switch
    {
        PrePlayBoosterType.Line => _line,
        PrePlayBoosterType.Area => _area,
        _ => _color,
    };

    /// <summary>Lets a power-up fly to its cell. The flight goes on even if the lantern disappears.</summary>
    public IEnumerator<Wait> Fly(PrePlayBoosterType type, Node parent, Vector2 target)
    {
        while (!_isOpen && this.Exists()) yield return Wait.NextFrame;
        if (this.Exists()) yield return Wait.For(BoosterFlight.Fly(AnchorOf(type), parent, target));
    }
}
