namespace Fernwick;

/// <summary>Plays all animations of the merge board. Callbacks for the end are always called,
/// even if an element is missing or the board is closed.</summary>
public sealed partial class MergeAnimationManager : Component
{
    int _playingCount;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeBoard Board => MergeManager.I.Board;

    public bool IsPlayingMergeAnimation() => _playingCount > 0 || IsChangingEpisode || MergePlay.IsPlayingConsumeSequence();

    /// <summary>Calls `next` when the animation has ended, or at once if the player leaves the board.</summary>
    void After(Wait move, Action next)
    {
        if (Node.IsActive) StartRoutine(Play());
        else next();

        IEnumerator<Wait> Play()
        {
            _playingCount++;
            try
            {
                yield return move;
            }
            finally
            {
                _playingCount--;
                next();
            }
        }
    }

    void After(Wait move) => After(move, static () => { });
}
