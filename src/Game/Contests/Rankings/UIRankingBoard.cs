namespace Fernwick;

/// A whole contest: the first three above, the others below them.
public sealed class UIRankingBoard : Component
{
    const float TellSeconds = 0.8f;

    readonly List<UIWinner> _winners = [];
    UIScrollRankingList _list = null!;

    // Where points are counted.
    UINextPlace? _next = null;

    public int MyRank { get; private set; }

    /// The player's row is on its way to another place.
    public bool IsRankChanging => _list.IsRankChanging;

    /// Own: the player's row, where it tells more than the others.
    public void SetInfo(List<RankingRow> standings, RankingRow? own = null)
    {
        for (var i = 0; i < _winners.Count; i++) _winners[i].SetInfo(standings.ElementAtOrDefault(i));
        var me = own ?? standings.Find(static row => row.IsMe);
        MyRank = me?.Rank ?? 0;
        _list.SetInfo([.. standings.Skip(_winners.Count)], me);
        _next?.SetInfo(standings);
    }

    /// The way from the rank that the player has seen last; less than 1 for none. The first loss of a place is passed over in silence.
    public void Show(int seenRank, ref bool hasMoved)
    {
        if (seenRank < 1 || seenRank == MyRank) return;
        if (hasMoved || MyRank < seenRank) ShowWay(seenRank);
        hasMoved = true;
    }

    public Routine ShowWay(int seenRank) => StartRoutine(Process(seenRank));

    /// To those who are new to the contest, once its table has come to rest.
    public void TellFirstPrize() => StartRoutine(ProcessTellPrize());

    IEnumerator<Wait> ProcessTellPrize()
    {
        yield return Wait.Seconds(TellSeconds);
        while (IsRankChanging) yield return Wait.NextFrame;
        _winners[0].TellReward();
    }

    IEnumerator<Wait> Process(int seenRank)
    {
        var place = MyRank < seenRank ? _winners.ElementAtOrDefault(MyRank - 1) : null;
        place?.Clear();
        yield return _list.ShowClimb(seenRank);
        place?.Appear();
    }
}
