namespace Fernwick;

/// Plays the tween on its node again and again, with a pause between.
public sealed class TweenLoop : Component
{
    /// Seconds from the end of a round to the next.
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

    /// After the round in play.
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
