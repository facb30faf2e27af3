namespace Fernwick;

/// One episode is cleared away, and the next one begins.
public sealed partial class MergeAnimationManager
{
    public void PlayClearEpisode(MergeData mergeInfo, Action? onEnd) => onEnd?.Invoke();
    public void PlayStartNextEpisode(MergeData mergeInfo, Action? onEnd) => onEnd?.Invoke();
}
