namespace Fernwick;

/// <summary>The cameras of a level: `Camera_Board` draws the board, and `Camera_OverUI` things that fly above the screens.</summary>
public sealed class InGameCameraManager : Component
{
    public Camera Camera_Board { get; private set; } = null!;
    public Camera Camera_OverUI { get; private set; } = null!;

    readonly TweenAnimation? _boardEnterTweener = null;
    Tween _shake;

    /// <summary>Shakes the board. Does nothing while the board moves in or out:
    /// at its end, a shake puts the board back to where the shake began.</summary>
    public void ShakeBoard(Vector2 amount, float time)
    {
        if (IsPlaying()) return;
        // End a running shake first, so that the new one starts from the camera's own position.
        _shake.Kill(true);
        _shake = Camera_Board.Node.Shake(amount, time);
    }

    public bool IsPlaying() => _boardEnterTweener is { IsPlaying: true };

    public void PlayEnterTween() => _boardEnterTweener?.Restart();

    /// <summary>Plays the enter animation backwards.</summary>
    public void PlayLeaveTween()
    {
        _shake.Kill(true);
        _boardEnterTweener?.PlayBackwards();
    }

    /// <summary>Skips the enter animation.</summary>
    public void ShowBoard() => _boardEnterTweener?.GoTo(_boardEnterTweener.Duration);
}
