namespace Fernwick;

/// Interstitial ones stand between two screens and bring nothing: whoever leaves has seen enough. No screen of the game shows any.
public enum FilmKind { Reward, Interstitial }

/// A place for one film. It keeps one ready, and fetches the next by itself: after each show, and after each failure a little later than before.
public sealed class FilmSlot(string unitID, IAdvertiser advertiser, FilmKind kind = FilmKind.Reward)
{
    /// Seconds until the next try, doubled by each failure, but once only.
    const float RETRY_DELAY_DEFAULT = 30, RETRY_DELAY_INTERNAL_ERROR = 600, RETRY_DELAY_NETWORK_ERROR = 600, RETRY_DELAY_NO_FILL_ERROR = 1800;
    const int RETRYDELAY_MAXRATE = 2;

    const float ReachInterval = 5;

    readonly HashSet<AdLoadError> _failures = [];
    IRewardedAd? _ad;
    bool _isRequested, _isDestroyed;

    /// Of the real clock, when the next try comes.
    double _nextTry;

    /// Up while it is shown.
    internal string DimmerID => kind == FilmKind.Reward ? "Dimmer.RewardAd" : "Dimmer.Interstitial";

    /// As the log calls what happens to it.
    string Ad => kind == FilmKind.Reward ? "RewardedAd" : "InterstitialAd";

    void Tell(string what) => Log.Info("Ad", $"[Ad]{unitID} - {what}");

    public bool IsLoaded => _ad is not null && !_isRequested;

    /// 0 if there is nothing to wait for.
    public double SecondsLeft => _isRequested ? Math.Max(0, _nextTry - MainThreadHelper.I.World.Clock.RealNow) : 0;

    /// Tells, too, when the first try is over.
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
            Tell($"Handle{Ad}Loaded event received.");
            _ad = ad;
            _failures.Clear();
            onTried?.Invoke();
        }, error =>
        {
            Log.Warning("Ad", $"[Ad]{unitID} - Handle{Ad}FailedToLoad event received with message: {error}. ErrorCode:{(int)error}.");
            LoadLater("AdFailedToLoad", error);
            onTried?.Invoke();
        });
    }

    /// In seconds. Only films that bring something wait longer each time.
    float DelayAfter(AdLoadError error)
    {
        var delay = error switch
        {
            AdLoadError.Internal => RETRY_DELAY_INTERNAL_ERROR,
            AdLoadError.Network => RETRY_DELAY_NETWORK_ERROR,
            AdLoadError.NoFill => RETRY_DELAY_NO_FILL_ERROR,
            _ => RETRY_DELAY_DEFAULT,
        };
        return kind == FilmKind.Interstitial || _failures.Add(error) ? delay : delay * RETRYDELAY_MAXRATE;
    }

    /// Who has left it early may begin it again at once.
    public void ShowAd(Action<ADManager.AdResult> onEnd)
    {
        if (_ad is not { } ad)
        {
            Tell($"{kind} ad cannot be shown.");
            onEnd(ADManager.AdResult.ShowFailed);
            return;
        }
        Tell($"Handle{Ad}Opening event received.");
        ad.Show(result =>
        {
            if (kind == FilmKind.Interstitial && result == ADManager.AdResult.Cancel) result = ADManager.AdResult.Success;
            var hasFailed = result == ADManager.AdResult.ShowFailed;
            Tell($"Handle{Ad}{(hasFailed ? "FailedToShow" : "Closed")} event received");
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
        if (kind == FilmKind.Reward) Tell($"Retry with delay. _retryDelay_{(error == AdLoadError.Other ? "Default" : $"{error}Error")}: {seconds}");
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
