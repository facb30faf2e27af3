namespace Fernwick;

/// <summary>Repeats the tween on this node, with a pause after each round.</summary>
public sealed class TweenLoop : Component
{
    /// <summary>Length of the pause in seconds.</summary>
    readonly float _loopInterval = 1;
    readonly bool _playOnEnable = true;
    Routine? _process;
    bool _isPlaying, _isPausing;

    protected override void OnEnable()
    {
        if (_playOnEnable) Play();
    }

    protected override void OnDisable() => _isPlaying = _isPausing = false;

    public void Play(bool preInterval = false)
    {
        if (_isPlaying) return;
        _isPlaying = true;
        Node.Active = true;
        if (_process is not { IsRunning: true }) _process = StartRoutine(Process(preInterval));
    }

    /// <summary>Hides the node at once, or after one more round if it is called during a pause.</summary>
    public void Stop()
    {
        _isPlaying = false;
        if (!_isPausing) StopInstantly();
    }

    public void StopInstantly() => Node.Active = false;

    IEnumerator<Wait> Process(bool preInterval)
    {
        var tween = Node.Require<TweenAnimation>();
        for (_isPausing = preInterval; ; _isPausing = true)
        {
            if (_isPausing) yield return Wait.Seconds(_loopInterval);
            _isPausing = false;
            tween.Restart();
            while (tween.IsPlaying) yield return Wait.NextFrame;
            if (!_isPlaying) StopInstantly();
        }
    }
}
