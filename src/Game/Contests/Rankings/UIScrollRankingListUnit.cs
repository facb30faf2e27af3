namespace Fernwick;

/// <summary>A row of a ranking. The player's own one stays empty here, because the list has a row for the player that can move.</summary>
public sealed class UIScrollRankingListUnit : AUIScrollListUnit<RankingRow>
{
    const float PopSeconds = 0.3f;

    /// <summary>All that is visible of the row.</summary>
    Node _body = null!;
    Node _normalBackground = null!, _myBackground = null!, _rankBadge = null!;
    Image _medal = null!, _portrait = null!, _scoreIcon = null!;
    Text _txtRanking = null!, _txtNickName = null!, _txtScore = null!;

    // Null in rankings that don't show them.
    Image? _prize = null;
    Node? _extra = null;
    Text? _txtExtra = null;
    Text? _txtGain = null;
    Node? _rest = null;
    Text? _next = null, _climbedPlaces = null;
    Node? _climbed = null, _fallen = null;
    UIStreakMedal? _rosette = null;

    /// <summary>Row whose prize is shown.</summary>
    RankingRow _place = null!;
    int _rank, _mostPlaces;

    /// <summary>True until the row has got its first place. That one is set without an animation.</summary>
    bool _isNew;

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
        else _txtScore.SetNumber(data.ShownScore, "#,0");
        data.ShowGain(_txtGain);
        _rest?.Active = data.IsResting;
        if (_extra is not null) _extra.Active = data.ShowsExtra;
        _txtExtra?.SetNumber(data.Extra);
        _next?.Value = data.Next;
        _climbed?.Active = data.Climbed > 0;
        _fallen?.Active = data.Climbed < 0;
        _climbedPlaces?.Node.Active = data.Climbed != 0;
        _climbedPlaces?.SetNumber(Math.Abs(data.Climbed));
        _rosette?.Node.Active = data.Streak > 0;
        _rosette?.SetInfo(data.Streak);
        (_mostPlaces, _isNew) = (data.MostPlaces, true);
        World.Tweens.Kill(this);
        _medal.Node.Scale = _rankBadge.Scale = Vector2.One;
        _prize?.Node.Scale = Vector2.One;
        ShowRank(data.Rank);
        ShowPrize(data);
    }

    /// <summary>Shows the rank as a number, or as a medal for the first three.</summary>
    void ShowRank(int rank)
    {
        _rank = rank;
        (_medal.Node.Active, _rankBadge.Active) = (rank <= RankingRow.Medals, rank > RankingRow.Medals);
        if (rank <= RankingRow.Medals) _medal.Picture = Picture.Get($"rewards/medal_{rank}");
        else if (rank > _mostPlaces) _txtRanking.Value = $"{_mostPlaces}+";
        else _txtRanking.SetNumber(rank);
    }

    void ShowPrize(RankingRow place)
    {
        _place = place;
        if (_prize is not null) (_prize.Picture, _prize.Node.Active) = (place.Prize, place.Prize is not null);
    }

    /// <summary>Called when the row moves to another place: shows the rank and the prize of that place, with an animation.</summary>
    public void MoveTo(int rank, RankingRow place)
    {
        if (rank == _rank) return;
        ShowRank(rank);
        var (changes, isSeen) = (_prize is not null && place.Prize != _prize.Picture, !_isNew);
        _isNew = false;
        if (isSeen) Pop(rank <= RankingRow.Medals ? _medal.Node : _rankBadge);
        if (isSeen && changes && place.Prize is null) _prize!.Node.ScaleTo(0, PopSeconds).Ease(Ease.InBack).Id(this);
        else if (changes) ShowPrize(place);
        if (isSeen && changes && place.Prize is not null) Pop(_prize!.Node);
    }

    void Pop(Node node)
    {
        node.Scale = new(0.4f);
        node.ScaleTo(1, PopSeconds).Ease(Ease.OutBack).Id(this);
    }

    void OnBtnReward()
    {
        if (_place.Reward is { } reward) UIRewardTooltip.Show(reward, _prize!.Node, more: _place.More, victories: _place.Streak);
    }
}
