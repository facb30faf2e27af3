namespace Fernwick;

/// Everything that moves on the merge board. Whoever starts something hears of its end on every path.
public sealed partial class MergeAnimationManager : Component
{
    public bool IsPlayingMergeAnimation() => Global.MergeSystemLocalLogic.IsPlayingConsumeSequence();
    public bool IsPlayingClearEpisode() => false;
    public bool IsShowingRewardPrefabIcon() => false;
    public void OnBeforeDisable() { }
}
