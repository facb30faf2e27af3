namespace Fernwick;

/// <summary>Ends an unattended run after a number of logs.</summary>
public sealed partial class LogScheduler
{
    int _currCount, _maxCount;
    bool _enabledQuit = true;

    /// <summary>Number of logs after which the game quits by itself; 0 for never.</summary>
    public void SetMaxCount(int maxCount) => _maxCount = maxCount;
    public void SetEnabledQuit(bool enabledQuit) => _enabledQuit = enabledQuit;

    IEnumerator<Wait> WatchQuitInAutoPlay()
    {
        while (!_enabledQuit || _maxCount <= 0 || _currCount < _maxCount) yield return Wait.RealSeconds(QuitCheckInterval);
        Log.Info("LOG_SCHEDULER", "###Quit1");
        World.App.RequestQuit(isOrder: true);
    }
}
