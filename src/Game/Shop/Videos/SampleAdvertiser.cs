namespace Fernwick;

/// Films of the fair's own. After one has been seen, that place gets none for half an hour: what coins buy would be worth little beside a gift
/// that is always at hand.
public sealed class SampleAdvertiser : IAdvertiser
{
    /// Where the next request comes too early.
    readonly HashSet<string> _seen = [];

    public bool IsInReach => true;
    public void Initialize(Action onReady) => onReady();
    public void SetAudience(bool isChild) { }
    public void AskForConsent(Action onEnd) => onEnd();

    public void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed)
    {
        if (_seen.Remove(unitID)) onFailed(AdLoadError.NoFill);
        else onLoaded(new Film(() => _seen.Add(unitID)));
    }

    sealed class Film(Action onSeen) : IRewardedAd
    {
        public void Show(Action<ADManager.AdResult> onEnd) => UISampleAd.Show(result =>
        {
            if (result == ADManager.AdResult.Success) onSeen();
            onEnd(result);
        });

        public void Destroy() { }
    }
}
