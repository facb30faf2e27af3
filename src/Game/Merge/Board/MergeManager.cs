namespace Fernwick;

/// The root of the merge board in the fair.
public sealed class MergeManager : SingletonMonoBehaviour<MergeManager>
{
    MergeBoard _mergeBoard = null!;

    public MergeBoard Board => _mergeBoard;
    public MergeAnimationManager MergeAnimationManager { get; private set; } = null!;
    public bool IsEpisodeClear { get; private set; }

    public void Init() => MergeAnimationManager = Node.Find<MergeAnimationManager>()!;
    public void EnableMergeInputController(bool isEnabled) { }
    public void SetIsEpisodeClear(bool isClear) => IsEpisodeClear = isClear;
    public void SetBackgroundView(int episodeID) { }
    public void OnBeforeDisable() => MergeAnimationManager.OnBeforeDisable();
}
