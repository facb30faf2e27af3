namespace Fernwick;

/// Lends the films that bring a player something. ConstData.advertiser chooses it. Everything is told on the thread of the game.
public interface IAdvertiser
{
    bool IsInReach { get; }
    void Initialize(Action onReady);

    /// Whom the films are for, before the first one is loaded.
    void SetAudience(bool isChild);

    /// Asks the player where the law wants it, and tells when that is over.
    void AskForConsent(Action onEnd);

    void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed);
}

/// One film, to be shown once. It tells once how that went: whoever leaves before its end has cancelled it.
public interface IRewardedAd
{
    void Show(Action<ADManager.AdResult> onEnd);
    void Destroy();
}

public enum AdLoadError { Internal = 0, Network = 2, NoFill = 3, Other = 4 }
