namespace Fernwick;

/// <summary>Shows the next rival to pass in a contest, the points that this needs, and a better prize, if there is one.</summary>
public sealed class UINextPlace : Component
{
    /// <summary>True to show the rival's name instead of the place, where there is room.</summary>
    readonly bool _showsName = false;

    Node _chase = null!, _lead = null!;
    Image _portrait = null!, _scoreIcon = null!, _prize = null!;
    Text _txtPlace = null!, _txtMissing = null!, _txtLead = null!;

    public void SetInfo(List<RankingRow> standings)
    {
        var next = RankingRow.GetNextPlace(standings);
        (_chase.Active, _lead.Active) = (next is not null, next is null);
        if (next is not var (missing, rank))
        {
            _txtLead.Value = RankingRow.DescribeLead(standings);
            return;
        }
        var (ahead, me) = (standings[rank - 1], standings.Find(static row => row.IsMe)!);
        (_portrait.Picture, _scoreIcon.Picture) = (ahead.Portrait, ahead.ScoreIcon);
        _txtPlace.Value = _showsName ? ahead.NickName ?? "" : StringDataManager.I.GetString("contest.place", rank);
        _txtMissing.Value = StringDataManager.I.GetString(_showsName ? "contest.to_pass" : "common.to_go", missing);
        (_prize.Picture, _prize.Node.Active) = (ahead.Prize, ahead.Prize is not null && ahead.Prize != me.Prize);
        _chase.Require<RowLayout>().ShrinkToFit();
    }
}
