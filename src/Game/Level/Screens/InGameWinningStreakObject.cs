namespace Fernwick;

/// The lantern of a winning streak. Once it has opened, its power-ups fly out of it in a bow.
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

    /// It flies on when the lantern has gone.
    public IEnumerator<Wait> Fly(PrePlayBoosterType type, Node parent, Vector2 target)
    {
        while (!_isOpen && this.Exists()) yield return Wait.NextFrame;
        if (this.Exists()) yield return Wait.For(BoosterFlight.Fly(AnchorOf(type), parent, target));
    }
}
