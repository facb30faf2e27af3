namespace Fernwick;

/// <summary>The fair's own videos. After one has been seen, its place gets none for some time:
/// things that coins buy would be worth little beside a gift that is always there.</summary>
public sealed class SampleAdvertiser : IAdvertiser
{
    /// <summary>Places whose last video was seen: their next request is refused.</summary>
    readonly HashSet<string> _seen = [];

    public bool IsInReach => true;
    public void Initialize(Action onReady) => onReady();
    public void SetAudience(bool isChild) { }
    public void AskForConsent(Action onEnd) => onEnd();

    public void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed)
    {
        if (_seen.Remove(unitID)) onFailed(AdLoadError.NoFill);
        else onLoaded(new Video(() => _seen.Add(unitID)));
    }

    sealed class Video(Action onSeen) : IRewardedAd
    {
        public void Show(Action<ADManager.AdResult> onEnd) => UISampleAd.Show(result =>
        {
            if (result == ADManager.AdResult.Success) onSeen();
            onEnd(result);
        });

        public void Destroy() { }
    }
}
