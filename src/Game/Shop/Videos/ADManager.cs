namespace Fernwick;

/// <summary>Shows videos that bring the player a reward. Each kind of occasion has a place of its own.
/// Players who have ever paid for something get no videos.</summary>
public sealed class ADManager : SingletonComponent<ADManager>
{
    public enum AdResult { Cancel = 0, ShowFailed = 1, Success = 2 }

    /// <summary>Places for videos. `SuffixG1`: the first continue of a level. `SuffixG2`: other offers.
    /// `SuffixLobbyAdReward`: the shop's gift.</summary>
    public const string SuffixG1 = "g1", SuffixG2 = "g2", SuffixLobbyAdReward = "lobbyadreward";

    /// <summary>Seconds before the first video is loaded, and between one and the next.</summary>
    const float InitialDelay = 5;

    readonly Dictionary<string, VideoSlot> _rewardedAdDict = [];
    IAdvertiser? _advertiser;

    public bool IsInitialized { get; private set; }

    /// <summary>Without an advertiser there are no videos.</summary>
    public void Initialize(IAdvertiser? advertiser)
    {
        if (_advertiser is not null) return;
        _advertiser = advertiser;
        advertiser?.Initialize(() =>
        {
            IsInitialized = true;
            StartRoutine(LoadAll());
        });
    }

    IEnumerator<Wait> LoadAll()
    {
        yield return Wait.RealSeconds(InitialDelay);
        foreach (var place in (string[])[SuffixG1, SuffixG2, SuffixLobbyAdReward])
        {
            var (slot, isTried) = (new VideoSlot(place, _advertiser!), false);
            _rewardedAdDict[place] = slot;
            slot.LoadAd(() => isTried = true);
            while (!isTried) yield return Wait.NextFrame;
            yield return Wait.RealSeconds(InitialDelay);
            Log.Info("Ad", $"[Ad]Ad_{place} Stop Waiting");
        }
    }

    /// <summary>Tells the advertiser what the law of the player's country demands. `onEnd` is called in any case.</summary>
    public void InitTargeting(int age, Action onEnd)
    {
        var country = Global.Notes?.countryCode ?? "";
        var setting = DataManager.I.GetCountrySettingData(country);
        if (setting is null) Log.Info("Ad", $"Age Target Info is null. CountryCode:{country}, Age:{age}");
        if (_advertiser is null || setting is null or { privacyRegulationType: PrivacyRegulationType.None })
        {
            onEnd();
            return;
        }
        var isChild = age <= setting.childAge;
        Log.Info("Ad", $"Age Target Info : {setting.privacyRegulationType}, {(isChild ? "ChildAge" : "Not ChildAge")}, "
            + $"CountryCode:{country}, Age:{age}");
        _advertiser.SetAudience(isChild);
        if (setting.privacyRegulationType == PrivacyRegulationType.GDPR && !isChild) _advertiser.AskForConsent(onEnd);
        else onEnd();
    }

    bool HasVideos => IsInitialized && _advertiser!.IsInReach && Global.Player?.HasPaid() is not true;

    public bool CanShow(string place)
    {
        var canShow = HasVideos && _rewardedAdDict.GetValueOrDefault(place) is { IsLoaded: true };
        if (canShow) Log.Debug("Ad", $"[Ad]CanShowRewardAds({place}):true");
        return canShow;
    }

    /// <summary>Returns the minutes until a place without a video may have one again; 0 if that is not known.</summary>
    public int MinutesLeft(string place) =>
        HasVideos && _rewardedAdDict.GetValueOrDefault(place) is { } slot ? (int)Math.Ceiling(slot.SecondsLeft / 60) : 0;

    public void Show(string place, Action<AdResult> onEnd)
    {
        if (!CanShow(place))
        {
            onEnd(AdResult.ShowFailed);
            return;
        }
        Log.Info("Ad", $"[Ad]Show Reward Ad({place})");
        var slot = _rewardedAdDict[place];
        var hold = TopDimmer.I.Hold(slot.DimmerID);
        slot.ShowAd(result =>
        {
            hold.Dispose();
            onEnd(result);
        });
    }

    protected override void OnDestroy()
    {
        foreach (var slot in _rewardedAdDict.Values) slot.Destroy();
        base.OnDestroy();
    }
}
