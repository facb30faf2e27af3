namespace Fernwick;

/// Repeats the tween on this node, with a pause after each round.
public sealed class TweenLoop : Component
{
    /// Length of the pause in seconds.
    readonly float _loopInterval = 1;
    readonly bool _playOnEnable = true;
    Routine? _process;
    bool _isPlaying;

    protected override void OnEnable()
    {
        if (_playOnEnable) Play();
    }

    protected override void OnDisable() => _isPlaying = false;

    public void Play(bool preInterval = false)
    {
        if (_isPlaying) return;
        _isPlaying = true;
        if (_process is not { IsRunning: true }) _process = StartRoutine(Process(preInterval));
    }

    /// Stops after the current round.
    public void Stop() => _isPlaying = false;

    IEnumerator<Wait> Process(bool preInterval)
    {
        var tween = Node.Require<TweenAnimation>();
        if (preInterval) yield return Wait.Seconds(_loopInterval);
        while (_isPlaying)
        {
            tween.Restart();
            while (tween.IsPlaying) yield return Wait.NextFrame;
            yield return Wait.Seconds(_loopInterval);
        }
    }
}
