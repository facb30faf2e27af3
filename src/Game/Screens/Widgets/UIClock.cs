namespace Fernwick;

/// <summary>A picture of a clock. It moves while time runs, and stands still after that.</summary>
public sealed class UIClock : Component
{
    readonly List<TweenAnimation> _tweeners = [];
    bool _isRunning = true;

    public void Run()
    {
        if (_isRunning) return;
        _isRunning = true;
        foreach (var tweener in _tweeners) tweener.Play();
    }

    public void Stop()
    {
        if (!_isRunning) return;
        _isRunning = false;
        foreach (var tweener in _tweeners)
        {
            tweener.Pause();
            tweener.Rewind();
        }
    }
}
