namespace Fernwick;

/// The cameras of a level: its scenery, its board, what covers the board, and what flies above the screens.
public sealed class InGameCameraManager : Component
{
    public Camera Camera_Board { get; private set; } = null!;
    public Camera Camera_OverUI { get; private set; } = null!;

    readonly TweenAnimation? _boardEnterTweener = null;
    Tween _shake;

    /// The whole board trembles.
    public void ShakeBoard(Vector2 amount, float time)
    {
        // From its own place, not from where another shake has it.
        _shake.Kill(true);
        _shake = Camera_Board.Node.Shake(amount, time);
    }

    public bool IsPlaying() => _boardEnterTweener is { IsPlaying: true };

    /// The board comes in.
    public void PlayEnterTween() => _boardEnterTweener?.Restart();

    /// The board goes as it came.
    public void PlayLeaveTween() => _boardEnterTweener?.PlayBackwards();

    /// The board is there at once.
    public void ShowBoard() => _boardEnterTweener?.GoTo(_boardEnterTweener.Duration);
}
