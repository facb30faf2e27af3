namespace Fernwick;

/// A place for one film. It keeps one ready, and fetches the next by itself: after each show, and after each failure a little later than before.
public sealed class FilmSlot(string unitID, IAdvertiser advertiser)
{
    /// Seconds until the next try, doubled by each failure, but once only.
    const float RETRY_DELAY_DEFAULT = 30, RETRY_DELAY_INTERNAL_ERROR = 600, RETRY_DELAY_NETWORK_ERROR = 600, RETRY_DELAY_NO_FILL_ERROR = 1800;
    const int RETRYDELAY_MAXRATE = 2;

    const float ReachInterval = 5;

    readonly HashSet<AdLoadError> _failures = [];
    IRewardedAd? _rewardedAd;
    bool _isRequested, _isDestroyed;

    /// Of the real clock, when the next try comes.
    double _nextTry;

    public bool IsLoaded => _rewardedAd is not null && !_isRequested;

    /// 0 if there is nothing to wait for.
    public double SecondsLeft => _isRequested ? Math.Max(0, _nextTry - MainThreadHelper.I.World.Clock.RealNow) : 0;

    /// Tells, too, when the first try is over.
    public void LoadAd(Action? onTried = null) => advertiser.Load(unitID, ad =>
    {
        if (_isDestroyed)
        {
            ad.Destroy();
            return;
        }
        Log.Info("Ad", $"[Ad]{unitID} - loaded.");
        _rewardedAd = ad;
        _failures.Clear();
        onTried?.Invoke();
    }, error =>
    {
        Log.Warning("Ad", $"[Ad]{unitID} - failed to load: {error}");
        LoadLater(DelayAfter(error));
        onTried?.Invoke();
    });

    /// In seconds.
    float DelayAfter(AdLoadError error)
    {
        var delay = error switch
        {
            AdLoadError.Internal => RETRY_DELAY_INTERNAL_ERROR,
            AdLoadError.Network => RETRY_DELAY_NETWORK_ERROR,
            AdLoadError.NoFill => RETRY_DELAY_NO_FILL_ERROR,
            _ => RETRY_DELAY_DEFAULT,
        };
        return _failures.Add(error) ? delay : delay * RETRYDELAY_MAXRATE;
    }

    /// Who has left it early may begin it again at once.
    public void ShowAd(Action<ADManager.AdResult> onEnd)
    {
        if (_rewardedAd is not { } ad)
        {
            onEnd(ADManager.AdResult.ShowFailed);
            return;
        }
        ad.Show(result =>
        {
            if (result == ADManager.AdResult.Cancel)
            {
                Drop();
                LoadAd();
            }
            else LoadLater(DelayAfter(AdLoadError.Other));
            onEnd(result);
        });
    }

    void LoadLater(float seconds)
    {
        if (_isRequested || _isDestroyed) return;
        (_isRequested, _nextTry) = (true, MainThreadHelper.I.World.Clock.RealNow + seconds);
        Drop();
        MainThreadHelper.I.RunRoutine(Load());

        IEnumerator<Wait> Load()
        {
            yield return Wait.RealSeconds(seconds);
            while (!advertiser.IsInReach && !_isDestroyed) yield return Wait.RealSeconds(ReachInterval);
            if (_isDestroyed) yield break;
            _isRequested = false;
            LoadAd();
        }
    }

    void Drop()
    {
        _rewardedAd?.Destroy();
        _rewardedAd = null;
    }

    public void Destroy()
    {
        _isDestroyed = true;
        Drop();
    }
}
