namespace Fernwick;

/// <summary>The standings of a contest: a podium for the first three, and a list of all others.</summary>
public sealed class UIRankingBoard : Component
{
    const float TellSeconds = 0.8f;

    readonly List<UIWinner> _winners = [];
    UIScrollRankingList _list = null!;

    // Null in contests without points.
    UINextPlace? _next = null;

    public int MyRank { get; private set; }

    /// <summary>True while the player's row moves to another place.</summary>
    public bool IsRankChanging => _list.IsRankChanging;

    /// <summary>`own`: the player's row, if it shows more than the one in `standings`.</summary>
    public void SetInfo(List<RankingRow> standings, RankingRow? own = null)
    {
        for (var i = 0; i < _winners.Count; i++) _winners[i].SetInfo(standings.ElementAtOrDefault(i));
        var me = own ?? standings.Find(static row => row.IsMe);
        MyRank = me?.Rank ?? 0;
        _list.SetInfo([.. standings.Skip(_winners.Count)], me);
        _next?.SetInfo(standings);
    }

    /// <summary>Moves the player's row from `seenRank`, the place that the player has seen last; less than 1 for none. If the first change in a
    /// contest is a loss, it isn't shown.</summary>
    public void Show(int seenRank, ref bool hasMoved)
    {
        if (seenRank < 1 || seenRank == MyRank) return;
        if (hasMoved || MyRank < seenRank) ShowWay(seenRank);
        hasMoved = true;
    }

    public Routine ShowWay(int seenRank) => StartRoutine(Process(seenRank));

    /// <summary>Shows the first prize for a moment, once the table is at rest. Called for players who are new to the contest.</summary>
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
