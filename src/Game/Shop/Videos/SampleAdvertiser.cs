namespace Fernwick;

/// A film of the fair's own, always at hand.
public sealed class SampleAdvertiser : IAdvertiser
{
    public bool IsInReach => true;
    public void Initialize(Action onReady) => onReady();
    public void SetAudience(bool isChild) { }
    public void AskForConsent(Action onEnd) => onEnd();
    public void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed) => onLoaded(new Film());

    sealed class Film : IRewardedAd
    {
        public void Show(Action<ADManager.AdResult> onEnd) => UISampleAd.Show(onEnd);
        public void Destroy() { }
    }
}
