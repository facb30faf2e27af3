namespace Fernwick;

/// Everything that moves on the merge board. Whoever starts something hears of its end on every path.
public sealed partial class MergeAnimationManager : Component
{
    int _playingCount;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeBoard Board => MergeManager.I.Board;

    public bool IsPlayingMergeAnimation() => _playingCount > 0 || IsChangingEpisode || MergePlay.IsPlayingConsumeSequence();

    /// What comes after a move. When the board is left meanwhile, it comes at once.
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
