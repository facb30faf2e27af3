namespace Fernwick;

/// A whole contest: the first three above, the others below them.
public sealed class UIRankingBoard : Component
{
    readonly List<UIWinner> _winners = [];
    UIScrollRankingList _list = null!;

    public int MyRank { get; private set; }

    public void SetInfo(List<RankingRow> standings)
    {
        for (var i = 0; i < _winners.Count; i++) _winners[i].SetInfo(standings.ElementAtOrDefault(i));
        var me = standings.Find(static row => row.IsMe);
        MyRank = me?.Rank ?? 0;
        _list.SetInfo([.. standings.Skip(_winners.Count)], me);
    }

    /// The way from the rank that the player has seen last; less than 1 for none. The first loss of a place is passed over in silence.
    public void Show(int seenRank, ref bool hasMoved)
    {
        if (seenRank < 1 || seenRank == MyRank) return;
        if (hasMoved || MyRank < seenRank) StartRoutine(Process(seenRank));
        hasMoved = true;
    }

    public void TellFirstPrize() => _winners[0].OnBtnReward();

    IEnumerator<Wait> Process(int seenRank)
    {
        var place = MyRank < seenRank ? _winners.ElementAtOrDefault(MyRank - 1) : null;
        place?.Clear();
        yield return _list.ShowClimb(seenRank);
        place?.Appear();
    }
}
