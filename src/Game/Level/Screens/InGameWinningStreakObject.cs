namespace Fernwick;

/// The lantern of a winning streak. Once it has opened, its power-ups fly out of it in a bow.
public sealed class InGameWinningStreakObject : Component
{
    readonly Node _line = null!, _area = null!, _color = null!;
    readonly Ease _movingEaseCurve = Ease.InOutQuad;

    /// In sizes of a power-up.
    readonly float _movingHeight = 2;
    readonly float _movingDuration = 0.5f;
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
        if (!this.Exists()) yield break;
        var booster = AnchorOf(type).Copy(parent);
        var start = AnchorOf(type).WorldPosition;
        var middle = (start + target) / 2 + new Vector2(0, _movingHeight * booster.Rect!.Size.Y);
        booster.WorldPosition = start;
        booster.Active = true;
        World.Sounds.Play("sfx_common_move");
        yield return booster.MoveAlong([start, middle, target], _movingDuration, isWorld: true).Ease(_movingEaseCurve);
        booster.Destroy();
    }
}
