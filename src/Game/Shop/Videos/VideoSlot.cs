namespace Fernwick;

/// <summary>Interstitial videos come between two screens and bring no reward, so leaving early counts as seen.
/// No screen of the game shows any.</summary>
public enum VideoKind { Reward, Interstitial }

/// <summary>Keeps one video ready for its place. After each show and each failure it loads the next one by itself, some time later.</summary>
public sealed class VideoSlot(string unitID, IAdvertiser advertiser, VideoKind kind = VideoKind.Reward)
{
    /// <summary>Seconds until the next try, for each kind of error. `RetryDelayMaxRate`:
    /// factor for these seconds if the same error has happened before.</summary>
    const float RetryDelayDefault = 30, RetryDelayInternalError = 600, RetryDelayNetworkError = 600, RetryDelayNoFillError = 1800;
    const int RetryDelayMaxRate = 2;

    const float ReachInterval = 5;

    readonly HashSet<AdLoadError> _failures = [];
    IRewardedAd? _ad;
    bool _isRequested, _isDestroyed;

    /// <summary>Time of the next try, on the real clock.</summary>
    double _nextTry;

    /// <summary>ID of the dimmer that is held while the video is shown.</summary>
    internal string DimmerID => kind == VideoKind.Reward ? "Dimmer.RewardAd" : "Dimmer.Interstitial";

    /// <summary>Name of the video in the log.</summary>
    string LogName => kind == VideoKind.Reward ? "RewardedAd" : "InterstitialAd";

    void Tell(string what) => Log.Info("Ad", $"[Ad]{unitID} - {what}");

    public bool IsLoaded => _ad is not null && !_isRequested;

    /// <summary>Seconds until the next try; 0 if none is planned.</summary>
    public double SecondsLeft => _isRequested ? Math.Max(0, _nextTry - MainThreadHelper.I.World.Clock.RealNow) : 0;

    /// <summary>Loads a video. `onTried` is called after the first try, whether it has succeeded or not.</summary>
    public void LoadAd(Action? onTried = null)
    {
        Tell($"PreRequest{kind}AdID:{unitID}");
        advertiser.Load(unitID, ad =>
        {
            if (_isDestroyed)
            {
                ad.Destroy();
                return;
            }
            Tell($"Handle{LogName}Loaded event received.");
            _ad = ad;
            _failures.Clear();
            onTried?.Invoke();
        }, error =>
        {
            Log.Info("Ad", $"[Ad]{unitID} - Handle{LogName}FailedToLoad event received with message: {error}. ErrorCode:{(int)error}.");
            LoadLater("AdFailedToLoad", error);
            onTried?.Invoke();
        });
    }

    /// <summary>Returns the seconds until the next try. Only videos with a reward wait longer when an error comes again.</summary>
    float DelayAfter(AdLoadError error)
    {
        var delay = error switch
        {
            AdLoadError.Internal => RetryDelayInternalError,
            AdLoadError.Network => RetryDelayNetworkError,
            AdLoadError.NoFill => RetryDelayNoFillError,
            _ => RetryDelayDefault,
        };
        return kind == VideoKind.Interstitial || _failures.Add(error) ? delay : delay * RetryDelayMaxRate;
    }

    /// <summary>Shows the video. If the player leaves early, another one is loaded at once, so that they can begin again.</summary>
    public void ShowAd(Action<ADManager.AdResult> onEnd)
    {
        if (_ad is not { } ad)
        {
            Tell($"{kind} ad cannot be shown.");
            onEnd(ADManager.AdResult.ShowFailed);
            return;
        }
        Tell($"Handle{LogName}Opening event received.");
        ad.Show(result =>
        {
            if (kind == VideoKind.Interstitial && result == ADManager.AdResult.Cancel) result = ADManager.AdResult.Success;
            var hasFailed = result == ADManager.AdResult.ShowFailed;
            Tell($"Handle{LogName}{(hasFailed ? "FailedToShow" : "Closed")} event received");
            if (result == ADManager.AdResult.Cancel)
            {
                Drop();
                LoadAd();
            }
            else LoadLater(hasFailed ? "AdFailedToShow" : "AdClosed", AdLoadError.Other);
            onEnd(result);
        });
    }

    void LoadLater(string cause, AdLoadError error)
    {
        var seconds = DelayAfter(error);
        if (_isRequested || _isDestroyed) return;
        if (kind == VideoKind.Reward) Tell($"Retry with delay. _retryDelay_{(error == AdLoadError.Other ? "Default" : $"{error}Error")}: {seconds}");
        (_isRequested, _nextTry) = (true, MainThreadHelper.I.World.Clock.RealNow + seconds);
        Drop();
        Tell($"RestartRequest{kind}({cause})(Delay)");
        MainThreadHelper.I.RunRoutine(Load());

        IEnumerator<Wait> Load()
        {
            yield return Wait.RealSeconds(seconds);
            while (!advertiser.IsInReach && !_isDestroyed) yield return Wait.RealSeconds(ReachInterval);
            if (_isDestroyed) yield break;
            _isRequested = false;
            Tell($"RestartRequest{kind}({cause})(Run)");
            LoadAd();
        }
    }

    void Drop()
    {
        _ad?.Destroy();
        _ad = null;
    }

    public void Destroy()
    {
        _isDestroyed = true;
        Drop();
    }
}
