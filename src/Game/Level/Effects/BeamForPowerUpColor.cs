namespace Fernwick;

/// <summary>The beam that reaches from a colour power-up to one piece.</summary>
public sealed class BeamForPowerUpColor : Component
{
    const float FadeDuration = 0.12f;

    Line _line = null!;
    ArrowLine _arrow = null!;
    Node _targetParticle = null!;

    /// <summary>Cells a second.</summary>
    float _speed = 50;

    AElement? _piece;
    Tween _fade;
    Vector2 _end;

    /// <summary>True once the beam has reached its piece, or the piece is gone.</summary>
    public bool IsConnected { get; private set; }

    public void Connect(AElement piece, Action<uint> onConnected)
    {
        _piece = piece;
        IsConnected = false;
        _targetParticle.Active = false;
        _fade.Kill();
        _line.Alpha = 1;
        StartRoutine(Travel(piece, piece.UID, onConnected));
    }

    IEnumerator<Wait> Travel(AElement piece, uint pieceUID, Action<uint> onConnected)
    {
        _end = Node.WorldPosition;
        ShowEnd();
        while (piece.UID == pieceUID && _end != piece.Node.WorldPosition)
        {
            var way = piece.Node.WorldPosition - _end;
            var step = _speed * World.Clock.Delta;
            _end = way.Length() <= step ? piece.Node.WorldPosition : _end + Vector2.Normalize(way) * step;
            ShowEnd();
            yield return Wait.NextFrame;
        }
        _targetParticle.Active = true;
        while (piece.UID == pieceUID && piece.IsPlaying()) yield return Wait.NextFrame;
        _piece = null;
        IsConnected = true;
        onConnected(pieceUID);
    }

    void ShowEnd()
    {
        _arrow.SetDir(Vector2.Zero, Node.ToLocal(_end));
        _targetParticle.WorldPosition = _end;
    }

    protected override void OnLateUpdate()
    {
        if (_piece is null) return;
        if (_targetParticle.Active) _end = _piece.Node.WorldPosition;
        ShowEnd();
    }

    public void ShowDestroy() => _fade = _line.FadeTo(0, FadeDuration);
}
