namespace Fernwick;

/// <summary>Provides the videos that bring players a reward. `ConstData.advertiser` chooses it. All callbacks come on the game's thread.</summary>
public interface IAdvertiser
{
    bool IsInReach { get; }
    void Initialize(Action onReady);

    /// <summary>Called before the first video is loaded.</summary>
    void SetAudience(bool isChild);

    /// <summary>Asks for the player's consent where the law demands it, and then calls `onEnd`.</summary>
    void AskForConsent(Action onEnd);

    void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed);
}

/// <summary>One video, shown once. `onEnd` gets the result: `Cancel` if the player has left before its end.</summary>
public interface IRewardedAd
{
    void Show(Action<ADManager.AdResult> onEnd);
    void Destroy();
}

public enum AdLoadError { Internal = 0, Network = 2, NoFill = 3, Other = 4 }
