namespace Fernwick;

/// A row of a ranking. The player's own is shown by the list, which moves it.
public sealed class UIScrollRankingListUnit : AUIScrollListUnit<RankingRow>
{
    /// What is seen of it.
    Node _body = null!;
    Node _normalBackground = null!, _myBackground = null!, _rankBadge = null!;
    Image _medal = null!, _portrait = null!, _scoreIcon = null!;
    Text _txtRanking = null!, _txtNickName = null!, _txtScore = null!;

    // Not every ranking has them.
    Image? _prize = null;
    Node? _extra = null;
    Text? _txtExtra = null;
    Text? _next = null, _climbedPlaces = null;
    Node? _climbed = null, _fallen = null;

    GameRewardData? _reward;
    int _rank;

    protected override void OnSetInfo(RankingRow data)
    {
        _body.Active = !data.IsMe;
        if (!data.IsMe) Show(data);
    }

    public void Show(RankingRow data)
    {
        (_normalBackground.Active, _myBackground.Active) = (!data.IsMe, data.IsMe);
        _portrait.Picture = data.Portrait;
        _txtNickName.Value = data.NickName ?? "";
        (_scoreIcon.Picture, _scoreIcon.Node.Active) = (data.ScoreIcon, data.ScoreIcon is not null);
        if (data.Goal > 0) _txtScore.Value = $"{data.Score} / {data.Goal}";
        else _txtScore.SetNumber(data.Score, "#,0");
        if (_extra is not null) _extra.Active = data.Extra > 0;
        _txtExtra?.SetNumber(data.Extra);
        _next?.Value = data.Next;
        _climbed?.Active = data.Climbed > 0;
        _fallen?.Active = data.Climbed < 0;
        _climbedPlaces?.Node.Active = data.Climbed != 0;
        _climbedPlaces?.SetNumber(Math.Abs(data.Climbed));
        _reward = data.Reward;
        if (_prize is not null) (_prize.Picture, _prize.Node.Active) = (data.Prize, data.Prize is not null);
        ShowRank(data.Rank);
    }

    /// The first three have medals. Where only the best are known, all others stand behind them.
    public void ShowRank(int rank)
    {
        if (rank == _rank) return;
        _rank = rank;
        (_medal.Node.Active, _rankBadge.Active) = (rank <= 3, rank > 3);
        var known = ConstDataManager.I.Data.worldRankingParticipationMax;
        if (rank <= 3) _medal.Picture = Picture.Get($"rewards/medal_{rank}");
        else if (rank > known) _txtRanking.Value = $"{known}+";
        else _txtRanking.SetNumber(rank);
    }

    void OnBtnReward()
    {
        if (_reward is not null) UIRewardTooltip.Show(_reward, _prize!.Node);
    }
}
