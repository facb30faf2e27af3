namespace Fernwick;

/// Provides the videos that bring players a reward. `ConstData.advertiser` chooses it. All callbacks come on the game's thread.
public interface IAdvertiser
{
    bool IsInReach { get; }
    void Initialize(Action onReady);

    /// Called before the first video is loaded.
    void SetAudience(bool isChild);

    /// Asks for the player's consent where the law demands it, and then calls `onEnd`.
    void AskForConsent(Action onEnd);

    void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed);
}

/// One video, shown once. `onEnd` gets the result: `Cancel` if the player has left before its end.
public interface IRewardedAd
{
    void Show(Action<ADManager.AdResult> onEnd);
    void Destroy();
}

public enum AdLoadError { Internal = 0, Network = 2, NoFill = 3, Other = 4 }
